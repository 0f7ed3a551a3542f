// Interfaces through which a controller provides the elements of its table with data.
import type { Container } from 'pixi.js';
import type { SimpleSoundPlayer } from '../../assets/sound/SimpleSoundPlayer';
import type { IEventCaller } from '../../core/events/Interfaces';
import type { BoundsRect } from '../../controls/content/BoundsRect';
import type { TreeLayout } from '../../framework/layout/TreeLayout';
import type { LayoutPositions } from './LayoutPositions';
import type { ActionsStates, GameDetails, GameStatus } from './tableInfo';

/** The named elements of a table. "audioPlayer" is its sound player. */
export type TableElements = ReadonlyMap<string, unknown>;

/** Plays animations at the table, and raises "action" at their end. */
export interface IDistributor extends Pick<IEventCaller, 'addEvent' | 'removeEvent'> {
  distribute(type: string, data: unknown, instantly?: boolean): void;
  clear(): void;
}

export interface ITableLayout {
  readonly gameId: string;
  readonly positions: LayoutPositions;
  readonly layout: TreeLayout | undefined;
}

/** Container of the scene. `tableBounds` is the whole visible area, in scene units. */
export type ITableContent = Container & { readonly tableBounds: BoundsRect };

declare module '../../core/events/Interfaces' {
  interface Markers {
    ITableGame: Container;
    ITableContent: ITableContent;
    ITableLayout: ITableLayout;
    IDistributor: IDistributor;
    ISoundPlayerDependent: { setSoundPlayer(player: SimpleSoundPlayer): void };
    IGameInfoDependent: {
      setGameInfo(details: GameDetails, status: GameStatus, states: ActionsStates): void;
    };
    /** Called after the seats were rotated. */
    ISeatPositionDependent: { refreshPosition(): void };
    ILayoutDependent: { setTableLayout(layout: ITableLayout): void };
    ITableBoundsDependent: { setTableBounds(bounds: BoundsRect): void };
    IOrientationDependent: { setOrientation(orientation: string): void };
    ICardDistributorDependent: { setCardDistributor(distributor: IDistributor): void };
  }
}

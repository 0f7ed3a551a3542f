// What the elements of a table ask of their controller, which walks its tree and serves them.
import type { Container } from 'pixi.js';
import type { SimpleSoundPlayer } from '../../assets/sound/SimpleSoundPlayer';
import type { IEventCaller } from '../../core/events/Interfaces';
import type { BoundsRect } from '../../controls/content/BoundsRect';
import type { TreeLayout } from '../../framework/layout/TreeLayout';
import type { LayoutPositions } from './LayoutPositions';
import type { ActionsStates, GameDetails, GameStatus } from './tableInfo';

/** The named elements of a table, with its sound player under "audioPlayer". */
export type TableElements = ReadonlyMap<string, unknown>;

/** Plays what happens at the table, and raises "action" when it has played. */
export interface IDistributor extends Pick<IEventCaller, 'addEvent' | 'removeEvent'> {
  distribute(type: string, data: unknown, instantly?: boolean): void;
  clear(): void;
}

export interface ITableLayout {
  readonly gameId: string;
  readonly positions: LayoutPositions;
  readonly layout: TreeLayout | undefined;
}

/** The box in which the scene lies; the bounds are all that is visible, in the units of the scene. */
export type ITableContent = Container & { readonly tableBounds: BoundsRect };

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** The controller of a table. */
    ITableGame: Container;
    ITableContent: ITableContent;
    ITableLayout: ITableLayout;
    IDistributor: IDistributor;
    ISoundPlayerDependent: { setSoundPlayer(player: SimpleSoundPlayer): void };
    IGameInfoDependent: {
      setGameInfo(details: GameDetails, status: GameStatus, states: ActionsStates): void;
    };
    /** Hears that the seats have moved round the table. */
    ISeatPositionDependent: { refreshPosition(): void };
    ILayoutDependent: { setTableLayout(layout: ITableLayout): void };
    ITableBoundsDependent: { setTableBounds(bounds: BoundsRect): void };
    IOrientationDependent: { setOrientation(orientation: string): void };
    ICardDistributorDependent: { setCardDistributor(distributor: IDistributor): void };
  }
}

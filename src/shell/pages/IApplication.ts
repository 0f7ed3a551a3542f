import type { INotification } from '../notices/INotification';
import type { NoticePlace } from '../notices/NotificationNodeMobile';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { HubTable } from '../../sessions/hub/connections';
import type { Coming } from '../../sessions/hub/FrontTable';
import type { SwitchPageType } from './SwitchPageType';

/** What lies over every page, as large as the application. */
export interface ILayer extends InteractiveContainer {
  theme: string;
  invalidateComplexLabel(): void;
}

/** The side menu. Raises "switch", "action" and, when it opens or closes, "change". */
export interface ISystemScreen extends ILayer {
  application: IApplication;
  readonly opened: boolean;
  /** It is open, and no sub-screen lies beside its column. */
  readonly alone: boolean;
  /** It is open, and nothing is being written or paid there. */
  readonly idle: boolean;
  show(subScreen?: string, deep?: boolean, data?: unknown): void;
  hide(fade?: boolean, clear?: boolean): void;
  setDataRoot(root: string): void;
}

/**
 * The strip of mini tables. Raises "select", "change", "added", "removed", "action" and "resize", and "waiting" with a table
 * that was tapped without a line.
 */
export interface ITablesSelector extends ILayer {
  tableMode: boolean;
  selectable: boolean;
  selectedIndex: number;
  /** Between two indices while the tables are swiped. */
  positions: number;
  readonly size: number;
  readonly selectedTable: HubTable | undefined;
  /** To which side the selection went last. */
  readonly selectDiv: number;
  /** Where nothing of the strip stands, in its own units, and how much of the strip lies above. */
  readonly freeRoom: Readonly<Record<'x' | 'y' | 'width' | 'height' | 'above', number>>;
  select(network: HubTable, why?: Coming): void;
  /** As the player has just asked: at once, or when the table that is on its way has come. */
  selectSoon(network: HubTable): void;
  invalidateSize(): void;
}

interface IReveal {
  readonly isAnimationNow: boolean;
  /** It still fades, and shows nothing new. */
  readonly isClosing: boolean;
  playAnimation(data: unknown, runtimeOffset: number): void;
}

/** Where bonuses are revealed. Raises "action". */
export interface IAnimationLayer extends ILayer {
  readonly bonusesAnimation: IReveal;
  readonly randomBonusesAnimation: IReveal;
  clear(): void;
}

/** Crops the player's own picture. Raises "complete" with the result, or "cancel". */
export interface IAvatarEditor extends ILayer {
  style: string;
  reset(): void;
  cropImage(picture: string): Promise<void>;
}

/** The application's root, as pages, screens and layers know it. Raises "change" and "waiting". */
export interface IApplication extends InteractiveContainer {
  readonly theme: string;
  readonly system: ISystemScreen;
  readonly notification: INotification &
    ILayer & {
      lieAt(place: NoticePlace, isReached: (action: string) => boolean): string[];
    };
  readonly tablesSelector: ITablesSelector;
  readonly animationLayer: IAnimationLayer | undefined;
  readonly currentPageId: string;
  readonly switchToPageId: string;
  readonly switching: boolean;
  readonly waiting: boolean;
  readonly waitingToSwitch: boolean;
  /** The side menu, a bonus or a web page lies over the page, and over the strip. */
  readonly covered: boolean;
  /** Nothing but the menu covers it, and the player is not busy with something that would be lost with it. */
  readonly inMenu: boolean;
  /** Locks the input for a reason, or ends that reason; `waiter` shows the busy screen too. */
  setWaiting(id: string, lock: boolean, waiter: boolean, reason: string): void;
  processSwitching(type: SwitchPageType): void;
  refreshAppName(): void;
  invalidateComplexLabel(): void;
}

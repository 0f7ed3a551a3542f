import type { INotification } from '../notices/INotification';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { HubTable } from '../../sessions/hub/connections';
import type { SwitchPageType } from './SwitchPageType';

/** Layer over all pages, as large as the application. */
export interface ILayer extends InteractiveContainer {
  theme: string;
  invalidateComplexLabel(): void;
}

/** The side menu. Raises "switch" and "action". */
export interface ISystemScreen extends ILayer {
  application: IApplication;
  readonly opened: boolean;
  show(subScreen?: string, deep?: boolean, data?: unknown): void;
  hide(fade?: boolean, clear?: boolean): void;
  setDataRoot(root: string): void;
}

/** The strip of mini tables. Raises "select", "change", "added", "removed", "action" and "resize". */
export interface ITablesSelector extends ILayer {
  tableMode: boolean;
  selectable: boolean;
  selectedIndex: number;
  /** Has fractions while the player swipes between two tables. */
  positions: number;
  readonly size: number;
  readonly selectedTable: HubTable | undefined;
  select(network: HubTable): void;
  invalidateSize(): void;
}

interface IReveal {
  playAnimation(data: unknown, runtimeOffset: number): void;
}

/** Layer that shows how bonuses are revealed. Raises "action". */
export interface IAnimationLayer extends ILayer {
  readonly bonusesAnimation: IReveal & { readonly isAnimationNow: boolean };
  readonly randomBonusesAnimation: IReveal;
  clear(): void;
}

/** Editor that crops the player's own picture. Raises "complete" with the result, or "cancel". */
export interface IAvatarEditor extends ILayer {
  style: string;
  reset(): void;
  cropImage(picture: string): Promise<void>;
}

/** The application's root, as pages, screens and layers see it. Raises "change" and "waiting". */
export interface IApplication extends InteractiveContainer {
  readonly theme: string;
  readonly system: ISystemScreen;
  readonly notification: INotification & ILayer;
  readonly tablesSelector: ITablesSelector;
  readonly animationLayer: IAnimationLayer | undefined;
  readonly currentPageId: string;
  readonly switchToPageId: string;
  readonly switching: boolean;
  readonly covered: boolean;
  readonly waiting: boolean;
  readonly waitingToSwitch: boolean;
  /** Locks the input for a reason, or removes that reason. With `waiter`, also shows the busy screen. */
  setWaiting(id: string, lock: boolean, waiter: boolean, reason: string): void;
  processSwitching(type: SwitchPageType): void;
  refreshAppName(): void;
  invalidateComplexLabel(): void;
}

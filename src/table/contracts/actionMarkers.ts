// What the managers of a table's buttons expect of the elements that they drive.
import type { TButton } from '../../controls/buttons/TButton';
import type { ForbiddenList } from '../../controls/sliders/SliderUtils';
import type { IEventCaller } from '../../core/events/Interfaces';
import type { ActionsStates } from './tableInfo';

export interface IGameSlider {
  readonly opened: boolean;
  value: number;
  minimum: number;
  maximum: number;
  forbidden: ForbiddenList;
  snapInterval: string;
  tickInterval: number;
  /** The action that the amount belongs to. */
  betAction: string;
  totalPot: number;
  maxBet: number;
  myBet: number;
  balance: number;
  roundDigit: number;
  show(): void;
  hide(): void;
  /** Who bets right after tapping a fast bet means its amount, also while the dial still turns to it. */
  arrive(): void;
}

export interface IQuickActions extends Pick<IEventCaller, 'addEvent' | 'removeEvent'> {
  readonly elements: readonly TButton[];
  readonly selectedAction: string;
  clearSelected(): void;
}

export interface ITimeBank {
  active: boolean;
  setTimeLabel(seconds: number): void;
  startTimeBank(time: number, startTime: number, currentTime: number): void;
  stop(): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IGameSlider: IGameSlider;
    IQuickActions: IQuickActions;
    ITimeBank: ITimeBank;
    /** The menu of a table. */
    IGameSettings: { setActionsStates(states: ActionsStates): void };
    /** Can call for attention. */
    IFlashElement: { flash: boolean };
  }
}

// Interfaces of the elements that the managers of a table's buttons control.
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
  /** The action that uses the amount. */
  betAction: string;
  totalPot: number;
  maxBet: number;
  myBet: number;
  balance: number;
  roundDigit: number;
  show(): void;
  hide(): void;
  /** Sets the value of the last quick bet immediately, while the slider is still moving to it. */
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
    IGameSettings: { setActionsStates(states: ActionsStates): void };
    IFlashElement: { flash: boolean };
  }
}

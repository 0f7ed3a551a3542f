import { SimpleCall } from '../../../core/events/SimpleCall';
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { Delay } from '../../../core/time/Delay';
import { ObjectUtils } from '../../../core/utils/ObjectUtils';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { DataKeyCore } from '../../../net/vocabulary/keys/DataKeyCore';
import { DataKeyTable } from '../../../net/vocabulary/keys/DataKeyTable';
import { PokerProtocol as P } from '../../../net/vocabulary/protocol/PokerProtocol';
import { recordOf, type GameState } from '../state/records';
import { emptyItem } from '../TableDataQueue';
import { TableNetwork } from '../TableNetwork';
import type { HandHistory, RecordedChange } from './HandHistory';
import { HistoryManager } from './HistoryManager';
import type { HandInfo } from './historyRows';
import {
  changesUpTo,
  replayStates,
  STEPS_ACTIONS,
  stepsOf,
  stringIndex,
  type ReplayState,
} from './replaySteps';

const copyOf = (item: INode) => ObjectUtils.deepCloneObject(item);

/** A table without a server. It shows a stored hand after any step, or plays it at its original pace. */
export class HistoryNetwork extends TableNetwork {
  static readonly stringIndex = stringIndex;

  private _hand: HandHistory | undefined;
  private _hands: ArrayCollection<HandInfo> | undefined;
  private _states: ArrayCollection<ReplayState> | undefined;
  private _stepsCount = 0;
  private _step = 0;
  private _playing = false;
  private _pending: RecordedChange[] = [];
  private _wait: Delay | undefined;

  constructor() {
    super('', '', '');
    this.details.isHistory = true;
  }

  override get id(): string {
    return 'hands_history';
  }

  override get historyTableId(): string {
    return this._hand?.tableId ?? '';
  }

  override get connected(): boolean {
    return true;
  }

  get hand(): HandHistory | undefined {
    return this._hand;
  }

  get handId(): number {
    return this._hand?.handId ?? 0;
  }

  get states(): ArrayCollection<ReplayState> | undefined {
    return this._states;
  }

  get stepsCount(): number {
    return this._stepsCount;
  }

  get step(): number {
    return this._step;
  }

  get playing(): boolean {
    return this._playing;
  }

  /**
   * Loads the details of the hand's table. Call it before a view is bound, because the view needs them to build the
   * seats.
   */
  loadDetails(tableId: string, handId: number): void {
    const hand = HistoryManager.getHand(tableId, handId);
    if (!hand?.details) return;
    this.watchHands(HistoryManager.getHandsProvider(tableId));
    this.status.seatDiv = hand.seatDiv;
    this.initTableData(hand.details);
    const { mode, playMode, pocket } = this.details;
    this.assignData(DataKeyCore.CASH, { mode, pocket });
    this.assignData(DataKeyTable.PLAY_MODE, { mode: playMode, pocket });
  }

  /** Opens a hand at its end. */
  showHand(tableId: string, handId: number): void {
    this._log?.info(`[history] Show Hand ${tableId} ${handId}`, this);
    const hand = (this._hand = HistoryManager.getHand(tableId, handId));
    if (!hand) return;
    const states = replayStates(this.details.gameType, hand.changes, hand.mySeat);
    this._states = states && new ArrayCollection(states);
    this._stepsCount = stepsOf(hand.changes).length;
    this.actionsStates.historyStatesChanged();
    this.showStep(this._stepsCount, false);
  }

  /**
   * Shows the hand after a step. All changes up to the step are applied without being shown, and the view gets one
   * state. With `play`, it also gets the later changes, one by one.
   */
  showStep(step: number, play: boolean, stopBeforeStep = false): void {
    const hand = this._hand;
    if (!hand?.state) return;
    this._log?.info(`[history] Show Step. Step: ${step} of ${this._stepsCount}, play: ${play}`, this);
    this.stopFeeding();
    this._playing = play;
    this._step = 0;
    const start = copyOf(hand.state);
    const past = changesUpTo(hand.changes, step, stopBeforeStep);
    if (play) this._pending = hand.changes.slice(past.length);
    if (step > 0) recordOf<GameState>(start).inside = true;
    const rewound = [emptyItem(P.XML_START_REWIND), ...past.map(copyOf), emptyItem(P.XML_STOP_REWIND)];
    this._queue.append(step > 0 ? [start, ...rewound] : [start]);
    this.feed();
    this.elementsChanged();
  }

  showState(id: string): void {
    this._log?.info(`[history] Show State ${id}`, this);
    const entry = this._states?.toArray().find(({ state, enabled }) => state === id && enabled);
    if (!entry || !this._hand?.info) return;
    const steps = entry.sekaRounds ?? [entry.step ?? 0];
    const position = (entry.position ?? 0) % steps.length;
    entry.position = position + 1;
    this.showStep(steps[position]!, false, entry.stopBeforeStep);
  }

  /** Stops playing. The current change is still shown to its end. */
  queueClear(): void {
    this.stopFeeding();
    this._playing = false;
    this.elementsChanged();
  }

  override processQueue(instantly = false): void {
    super.processQueue(instantly);
    this.feed();
  }

  override toString(): string {
    return '[HistoryNetwork]';
  }

  override destructor(): void {
    super.destructor();
    this.stopFeeding();
    this.watchHands(undefined);
    this._states = this._hand = undefined;
  }

  // There is no server.

  override send(): boolean {
    return true;
  }

  override enter(): void {}
  override exit(): void {}
  override pause(): void {}
  override resume(): void {}
  override joinTable(): void {}
  protected override requestNotAnswered(): void {}

  /** Only logs the failure: it must not close the replay. */
  protected override failed(title: string, error: unknown): void {
    this._log?.error(`${title}: ${String(error)}`, this);
  }

  protected override synchDataEventHandler(item: INode, inside = false): void {
    const name = XPath.nodeName(item);
    const isStep = STEPS_ACTIONS.includes(name);
    if (isStep && ++this._step >= this._stepsCount) this._playing = false;
    if (name === P.XML_STOP_REWIND || (isStep && !this.rewinding)) this.elementsChanged();
    super.synchDataEventHandler(item, inside);
  }

  private feed(): void {
    if (this._queue.executed || this._wait?.running) return;
    const change = this._pending.shift();
    if (!change) return;
    const push = () => {
      this._log?.info(`[history] Push change ${change.name}, ${change.playInterval} ms`, this);
      this._queue.append([copyOf(change.data)]);
    };
    if (change.playInterval) this._wait = Delay.wait(change.playInterval, push);
    else push();
  }

  private stopFeeding(): void {
    this._wait?.destructor();
    this._pending = [];
    this._pausedQueue = [];
    this._queue.queueClear();
  }

  private watchHands(hands: ArrayCollection<HandInfo> | undefined): void {
    this._hands?.removeEvent(SimpleCall.CHANGE, this.elementsChanged, this);
    this._hands = hands;
    hands?.addEvent(SimpleCall.CHANGE, this.elementsChanged, this);
  }

  private elementsChanged(): void {
    this.actionsStates.historyElementsChanged();
  }
}

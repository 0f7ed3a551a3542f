import { EventCaller } from '../../../core/events/EventCaller';
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { QVLog } from '../../../core/log/QVLog';
import { QVTicker } from '../../../core/time/QVTicker';

type Field = Exclude<keyof GameStatus, keyof EventCaller | 'check' | 'save'>;

/**
 * The live facts of a table. Any code may write the fields. Once a frame, "change" is raised with the name of each
 * changed field, in the order of this class.
 */
export class GameStatus extends EventCaller {
  closed = false;
  dealer = -1;
  isHandInAction = false;
  waitingForBoostGame = false;
  waitingForOtherTables = false;
  /** True while the players of a tournament negotiate a deal. */
  dealing = false;
  /** The number of positions by which the view turns the seats. */
  seatDiv = 0;
  mySeat = -1;
  meInGame = false;
  meRanked = false;
  seatsInGame: number[] = [];
  meOut = false;
  /** Chips that the player gets with the next hand. */
  meWaitingRebuyAmount = 0;
  myMoneyInPlay = 0;
  /** True if the player had a seat when this hand began. */
  meInSession = false;
  rake = 0;
  jackpotFee = 0;
  lastHand = 0;
  /** 0 after a hand, -1 if the game state names none. */
  currentHand = 0;
  handBB = 0;
  myHandStrength = '';
  myHandLowStrength = '';
  /** The last dealt street. */
  dealingState = '';
  isSeka = false;
  historyId = '';
  firstBuyIn = 0;
  isTakingSeat = false;
  /** True if the player has left the waiting list. A seat offer that is still on its way must then be ignored. */
  hasLeftWaitingList = false;
  isTryingToJoinGame = false;
  pendingAddon = false;
  pendingRebuy = false;
  prizePoolWindfallDeterminate = false;
  rematchAccepted = false;
  showWinners = false;
  boards = 1;
  activeSeat = -1;
  activeSeats: number[] = [];

  // Open-face tables
  meDeadHandWarning = false;
  meInFantasy = false;
  gameNumber = 0;
  gamesCount = 0;
  totalHandRake = 0;
  autoNewRound = false;
  isTableEmpty = true;

  readonly #fields = Object.keys(this) as Field[];
  readonly #saved: unknown[] = [];

  constructor() {
    super();
    this.save();
    QVTicker.instance.addEvent(SimpleCall.FRAME, this.check, this);
  }

  check(): void {
    let changed: Field[] | undefined;
    for (let i = 0; i < this.#fields.length; i++) {
      const field = this.#fields[i]!;
      if (!same(this[field], this.#saved[i])) (changed ??= []).push(field);
    }
    if (!changed) return;
    this.save();
    for (const field of changed) this.callEvent(SimpleCall.CHANGE, field);
  }

  save(): void {
    this.#fields.forEach((field, index) => {
      const value: unknown = this[field];
      if (Number.isNaN(value)) {
        QVLog.error(`Invalid table status data: ${field} is NaN, replace to 0`, this);
        Object.assign(this, { [field]: 0 });
      } else if (Array.isArray(value)) this.#saved[index] = [...value];
      else if (typeof value !== 'object' || value === null) this.#saved[index] = value;
      else {
        const text = `Changing table status data in '${field}' is only available for simple types and arrays`;
        QVLog.error(text, this);
      }
    });
  }

  override destructor(): void {
    QVTicker.instance.removeEvent(SimpleCall.FRAME, this.check, this);
    super.destructor();
  }
}

Interfaces.mark(GameStatus, 'IComplexData');

function same(value: unknown, saved: unknown): boolean {
  if (!Array.isArray(value) || !Array.isArray(saved)) return value === saved;
  if (value.length !== saved.length) return false;
  for (let i = 0; i < value.length; i++) if (value[i] !== saved[i]) return false;
  return true;
}

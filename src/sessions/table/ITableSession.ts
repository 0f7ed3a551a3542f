import type { INode } from '../../core/xml/INode';
import type { DataNetwork } from '../../net/connection/DataNetwork';
import type { PlayerBalance } from '../balance/PlayerBalance';
import type { ActionTimer } from './ActionTimer';
import type { OpenOffers } from './OpenOffers';
import type { Orders } from './Orders';
import type { PokerQuickAction } from './PokerQuickAction';
import type { SessionOptions } from './SessionOptions';
import type { ActionsStates } from './state/ActionsStates';
import type { GameDetails } from './state/GameDetails';
import type { GameStatus } from './state/GameStatus';
import type { PokerBets } from './state/PokerBets';
import type { BuyInOffer, Change, GameState, Turn } from './state/records';
import type { TableRequests } from './TableRequests';

/** The session with one table, as its handlers, its chat log and its views know it. */
export interface ITableSession extends DataNetwork {
  /** With "@" and the entry, where the player has several. */
  readonly tableId: string;
  readonly entryId: string;
  /** What the table's hands are filed under. */
  readonly historyTableId: string;
  readonly uniqueTableId: string;
  sessionId: string;
  tournamentId: string;
  windfallId: string;
  clanId: string;
  uiReferrer: string;

  readonly loaded: boolean;
  readonly closed: boolean;
  /** A label template. */
  readonly closeReason: string;
  readonly joining: boolean;
  /** A backlog is being applied without being shown. */
  readonly rewinding: boolean;
  trySitInWhenTableOpened: boolean;
  passwordProtected: boolean;
  leaving: boolean;
  readonly reseating: boolean;
  /** Nobody has looked at the captcha yet. */
  readonly captchaIsWaiting: boolean;
  sessionLimitIsWaiting: boolean;
  /** The player's own place, until a view has shown it. */
  unseenResult: Change<'getTournamentPlayerRanked'> | undefined;
  /** What the operator said while no view was bound. */
  readonly unseenAlerts: string[];

  readonly details: GameDetails;
  readonly status: GameStatus;
  readonly actionsStates: ActionsStates;
  readonly gameBets: PokerBets;
  readonly quickAction: PokerQuickAction;
  readonly requests: TableRequests;
  readonly sessionOptions: SessionOptions;
  readonly actionTimer: ActionTimer;
  readonly balance: PlayerBalance;

  /** The held state itself, to read and not to keep. It includes the item that is being announced. */
  readonly gameState: GameState | undefined;

  /** The offer of the first chips, until they are there. Its `startTime` is on the local clock. */
  readonly buyIn: BuyInOffer | undefined;
  readonly orders: Orders;
  /**
   * Calls back once the open orders must have their results, or now if there are none. Then they end. An error names no request:
   * an order may still be under way. If the connection is lost first, only the next state ends them.
   */
  afterOrders(then: () => void): void;

  /** A copy of the state, packed as a "GameState" item. */
  getGameState(): INode | undefined;
  getWaitingList(): INode | undefined;
  getRakeStructure(): Change<'getRakeStructure'> | undefined;
  getDealInfo(): GameState['dealState'];
  getCaptchaState(): GameState['captchaState'];
  getPlaySameTournamentState(): Change<'getTournamentPlayerRanked'>['playSameSng'];

  /** The view is done with an announced item. Only the first call for the item that holds the queue counts. */
  release(item: INode): void;
  joinTable(): void;
  /** Brings a view that was just built up to date. */
  fastJoinTable(): void;
  reseat(tableId: string): void;
  close(soft?: boolean, reason?: string): void;
  setPassword(password: string): void;
  resetJoinState(): void;
  completeJoinState(): void;

  /** Whether the player can still answer what the server has offered. */
  readonly offers: OpenOffers;
  /** The player's turn, as long as it is neither answered nor over. */
  readonly openTurn: Turn | undefined;
  /** The changes of that name that have arrived but wait for the view. */
  pendingChanges(name: string): readonly INode[];
}

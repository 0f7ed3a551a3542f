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

/** The session with one table, as its handlers, chat log and views use it. */
export interface ITableSession extends DataNetwork {
  /** The table's id. If the player has several entries, "@" and the entry follow. */
  readonly tableId: string;
  readonly entryId: string;
  /** The id under which the table's hands are saved. */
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
  /** True while a backlog is applied without being shown. */
  readonly rewinding: boolean;
  trySitInWhenTableOpened: boolean;
  passwordProtected: boolean;
  leaving: boolean;
  readonly reseating: boolean;
  /** True if no view has shown the captcha yet. */
  readonly captchaIsWaiting: boolean;
  sessionLimitIsWaiting: boolean;
  /** The player's result in the tournament, until a view has shown it. */
  unseenResult: Change<'getTournamentPlayerRanked'> | undefined;
  /** Messages of the operator that arrived while no view was bound. */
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

  /** The kept state itself: read it, but don't store it. It includes the item that is being announced. */
  readonly gameState: GameState | undefined;

  /** The offer to buy the first chips, until the player has them. Its `startTime` is on the local clock. */
  readonly buyIn: BuyInOffer | undefined;
  readonly orders: Orders;
  /**
   * Ends the open orders and calls back once their results must have arrived, or immediately if there are
   * none. An error doesn't name its request, so an order may still be under way. If the connection is lost
   * first, only the next state ends the orders.
   */
  afterOrders(then: () => void): void;

  /** Returns a copy of the state, packed as a "GameState" item. */
  getGameState(): INode | undefined;
  getWaitingList(): INode | undefined;
  getRakeStructure(): Change<'getRakeStructure'> | undefined;
  getDealInfo(): GameState['dealState'];
  getCaptchaState(): GameState['captchaState'];
  getPlaySameTournamentState(): Change<'getTournamentPlayerRanked'>['playSameSng'];

  /**
   * Tells the session that the view has finished an announced item. Only the first call for the current item
   * counts.
   */
  release(item: INode): void;
  joinTable(): void;
  /** Sends the kept state to a new view. */
  fastJoinTable(): void;
  reseat(tableId: string): void;
  close(soft?: boolean, reason?: string): void;
  setPassword(password: string): void;
  resetJoinState(): void;
  completeJoinState(): void;

  readonly offers: OpenOffers;
  /** The player's turn, until it is answered or over. */
  readonly openTurn: Turn | undefined;
  /** Returns the changes with this name that have arrived, but still wait for the view. */
  pendingChanges(name: string): readonly INode[];
}

import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { UpdateTimer } from '../../../core/time/UpdateTimer';
import { Permissions } from '../../../data/Permissions';
import { FormatService } from '../../../format/FormatService';
import { NotificationPriority } from '../../../net/connection/NotificationPriority';
import { request } from '../../../net/connection/request';
import type {
  Contest,
  ContestDetails,
  LotteryPayout,
} from '../../../net/parsers/lobby/PromotionsDataParser.contests';
import { NetworkDataParser } from '../../../net/parsers/records/NetworkDataParser';
import { DataKeyLobby } from '../../../net/vocabulary/keys/DataKeyLobby';
import { FormatIds } from '../../../net/vocabulary/keys/FormatIds';
import { ContestRegStatus } from '../../../net/vocabulary/lobby/ContestRegStatus';
import { NotificationState } from '../../../net/vocabulary/views/NotificationState';
import { allowed, notify, readData, type Answers, type Lobby, type Subject } from '../Lobby';
import { ask } from '../replies';
import { ContestInfo, type LotteryTickets } from './ContestInfo';
import { contestRow, type ContestRow } from './contestRow';

const REFRESH_MS = 120_000;
const DETAILS_MS = 3000;

/** The list of contests, and the selected contest. */
export class LobbyContests implements Subject {
  readonly answers: Answers = {
    Contests: ({ contest }: { contest: Contest[] }) => this.responseContests(contest),
    ContestDetails: (details: ContestDetails) => {
      if (details.id !== this._asked.id) return;
      this._details = details;
      this._existence.stop();
      this.show();
    },
    MyLotteryTickets: (tickets: LotteryTickets) => {
      this._tickets = tickets;
      this.show();
    },
    RegisteredInContest: (answer: { id: string; registered: boolean }) =>
      this.responseRegisterInContest(answer),
    LotteryPayout: (payout: LotteryPayout) => {
      if (!allowed(Permissions.ORVANE_FEATURES_LOTTERIES)) return;
      const message = FormatService.format(
        FormatIds.LOTTERY_PAYOUT,
        NetworkDataParser.lotteryPayout(payout),
        'message',
      );
      notify(this._lobby, NotificationState.WIN, NotificationPriority.MEDIUM, message);
    },
  };

  info: ContestInfo | undefined;

  private _lastRequest = -Infinity;
  private _waitingForList = false;
  private _asked = { id: '', isLottery: false };
  /** Resolves the request for details that was made before the list had arrived. */
  private _postponed: ((details?: Promise<void>) => void) | undefined;
  private _details: ContestDetails | undefined;
  private _tickets: LotteryTickets | undefined;
  private readonly _updater = new UpdateTimer(REFRESH_MS, 0, () => this.refresh(true));
  /** Refreshes the list if a contest sends no details: it may be over. */
  private readonly _existence = new UpdateTimer(DETAILS_MS, 1, () => this.setRefreshing(true));

  constructor(private readonly _lobby: Lobby) {}

  /** The list that views show. If a new list is equal, the data tree keeps the old object. */
  get provider(): ArrayCollection<ContestRow> | undefined {
    return readData(this._lobby, DataKeyLobby.CONTESTS);
  }

  async refresh(force = false): Promise<void> {
    const { connected, requests } = this._lobby;
    const due = force || performance.now() - this._lastRequest >= REFRESH_MS;
    if (!allowed(Permissions.ARTIFICIAL_CONTESTS) || !connected || !due) return;
    this._lastRequest = performance.now();
    this._waitingForList = true;
    await requests.getContests().catch(() => (this._lastRequest = -Infinity));
    this._waitingForList = false;
    if (this._postponed) this._postponed(this.getDetails(this._asked.id, this._asked.isLottery));
  }

  setRefreshing(value: boolean): void {
    if (this._lobby.destroyed) return;
    if (value) {
      this._updater.reset();
      void this.refresh(true);
    } else this._updater.stop();
  }

  /** Requests the details of a contest. Rejects with a refusal. */
  async getDetails(id: string, isLottery = false): Promise<void> {
    const lobby = this._lobby;
    this._asked = { id, isLottery };
    if (this._waitingForList || !lobby.connected)
      return new Promise(resolve => (this._postponed = details => resolve(details)));
    this._postponed = undefined;
    if (!id) return undefined;
    this._details = this._tickets = undefined;
    if (this.info) this.info.myTicketsList = undefined;
    if (isLottery) lobby.send(request('GetMyLotteryTickets', { id }));
    this._existence.reset();
    await ask(lobby, request('GetContestDetails', { id }), 'ContestDetails', { dispatch: true });
  }

  disconnected(): void {
    this._existence.stop();
  }

  destructor(): void {
    this._updater.destructor();
    this._existence.destructor();
  }

  private responseContests(contests: readonly Contest[]): void {
    const lobby = this._lobby;
    const shown = contests.filter(({ visible }) => visible !== false);
    const rows = shown.map(contest => contestRow(contest, lobby.serverTime.runtimeOffset));
    lobby.assignData(DataKeyLobby.CONTESTS, new ArrayCollection(rows));
    lobby.assignData(DataKeyLobby.CONTESTS_COUNT, shown.length);
  }

  /** Shows the contest once details and tickets have arrived, in any order. */
  private show(): void {
    if (!this._details || (this._asked.isLottery && !this._tickets)) return;
    this.info = new ContestInfo(this._details, this._tickets, this._lobby.serverTime.runtimeOffset);
    this._lobby.assignData(DataKeyLobby.CONTEST_DETAILS, this._details);
  }

  private responseRegisterInContest(answer: { id: string; registered: boolean }): void {
    const row = this.provider?.source?.find(({ id }) => id === answer.id);
    if (row) {
      row.registrationAvailable = false;
      this.provider?.refresh();
    }
    if (this.info?.contestId === answer.id) {
      this.info.registrationAvailable = false;
      if (answer.registered) this.info.registrationStatus = ContestRegStatus.REGISTERED;
    }
    // Remove the key first, so that the same refusal is announced each time.
    this._lobby.removeData(DataKeyLobby.CONTEST_REGISTERED_IN_CONTEST);
    this._lobby.assignData(DataKeyLobby.CONTEST_REGISTERED_IN_CONTEST, answer);
  }
}

import type { IDelay } from '../../../core/time/DeferredCall';
import { Delay } from '../../../core/time/Delay';
import { DataService } from '../../../data/DataService';
import { NetworkCall } from '../../../net/connection/NetworkCall';
import type { Parsed } from '../../../net/parsers/fields';
import type {
  parseBonusBadge,
  parsePromocodeUsageResult,
} from '../../../net/parsers/lobby/PromotionsDataParser.bonuses';
import { NetworkDataParser } from '../../../net/parsers/records/NetworkDataParser';
import type {
  BonusBadge,
  BonusItem,
  BonusRecord,
  GameBonusRecord,
} from '../../../net/parsers/records/NetworkDataParser.bonuses';
import { DataKeyGlobal } from '../../../net/vocabulary/keys/DataKeyGlobal';
import { DataKeyLobby } from '../../../net/vocabulary/keys/DataKeyLobby';
import { discard, moneyCame, newList, refill, type Answers, type Lobby, type Subject } from '../Lobby';
import { LobbyNetworkCall as Call } from '../LobbyNetworkCall';

export interface RandomPrize {
  readonly id: string;
  readonly name: string;
}

const BADGE_MS = 3000;
const CODE_ACCEPTED = 1;
const STATUS_ORDER: readonly unknown[] = ['RELEASED', 'ACTIVE', 'QUEUED'];

function byStatus(a: { id: string; status?: string }, b: { id: string; status?: string }): number {
  const rank = (status: unknown) =>
    STATUS_ORDER.includes(status) ? STATUS_ORDER.indexOf(status) : STATUS_ORDER.length;
  return rank(a.status) - rank(b.status) || Number(a.id > b.id) - Number(a.id < b.id);
}

/** The player's bonuses, the badge of the bonus button, and the results of promo codes. */
export class LobbyBonuses implements Subject {
  readonly answers: Answers = {
    MyBonuses: (answer: { bonus: BonusRecord[] }) => {
      refill(this.locked, NetworkDataParser.parseBonuses(answer, this._lobby.serverTime));
      this.count();
    },
    WaitingRandomBonuses: ({ randomPrize }: { randomPrize: RandomPrize[] }) => {
      refill(this.randomPrizes, randomPrize);
      this.count();
    },
    GameBonuses: ({ gameBonus }: { gameBonus: GameBonusRecord[] }) => {
      refill(this.game, gameBonus.map(NetworkDataParser.parseGameBonus));
      this._lobby.refreshBalance();
      this.count();
    },
    BonusBadge: (answer: Parsed<typeof parseBonusBadge>) => this.responseBonusBadge(answer),
    PromocodeUsageResult: (answer: Parsed<typeof parsePromocodeUsageResult>) =>
      this.responsePromocode(answer),
    UnseenPromoUsages: (unseenPromoUsages: unknown) =>
      this._lobby.callEvent(Call.RECEIVE_UNSEEN_PROMO_USAGES, { unseenPromoUsages }),
    RandomBonusOptions: (randomBonusOptions: unknown) =>
      this._lobby.callEvent(Call.RANDOM_BONUS_OPTIONS, { randomBonusOptions }),
    UnsealedRandomBonus: (unsealedRandomBonus: unknown) => {
      moneyCame(this._lobby);
      this._lobby.callEvent(Call.UNSEALED_RANDOM_BONUS, { unsealedRandomBonus });
    },
    GameBonusReleased: () => {
      moneyCame(this._lobby);
      this._lobby.callEvent(Call.BONUS_RELEASED);
    },
  };

  readonly locked = newList<BonusItem>(DataKeyGlobal.MY_LOCKED_BONUSES);
  readonly game = newList<BonusItem>(DataKeyGlobal.MY_ACTIVE_BONUSES);
  readonly randomPrizes = newList<RandomPrize>(DataKeyGlobal.MY_WAITING_RANDOM_BONUSES);

  private readonly _delays: IDelay[] = [];

  constructor(private readonly _lobby: Lobby) {}

  destructor(): void {
    for (const delay of this._delays.splice(0)) delay.destructor();
    discard(this.locked, this.game, this.randomPrizes);
  }

  private count(): void {
    this._lobby.assignData(
      DataKeyLobby.MY_BONUSES_COUNT,
      this.locked.length + this.game.length + this.randomPrizes.length,
    );
  }

  private responseBonusBadge(answer: Parsed<typeof parseBonusBadge>): void {
    const lobby = this._lobby;
    const previous = DataService.getData(DataKeyGlobal.BONUS_BADGE) as BonusBadge | undefined;
    const badge = NetworkDataParser.parseBonusBadge(answer, previous?.bonusId ?? '');
    DataService.setData(DataKeyGlobal.BONUS_BADGE, badge);
    lobby.callEvent(Call.RECEIVE_BONUS_BADGE, badge);
    lobby.requests.getMyBonuses(true);
    lobby.requests.getGameBonuses(true);
    lobby.requests.getWaitingRandomBonuses(true);
    if (!badge.animation || badge.animation.unseenCounter) return;
    // The server sends one event at a time. Request the next one after this one has been shown.
    const askAgain = () => lobby.connected && lobby.opened && lobby.requests.getBonusBadge();
    this._delays.push(Delay.wait(BADGE_MS, askAgain, null, null, this._delays));
  }

  private responsePromocode(answer: Parsed<typeof parsePromocodeUsageResult>): void {
    const lobby = this._lobby;
    moneyCame(lobby);
    if (answer.statusCode === CODE_ACCEPTED) lobby.requests.getCurrentPlayerLevelInfo();
    lobby.callEvent(NetworkCall.DIALOG_DATA, {
      id: 'DialogPromoCode',
      code: answer.code,
      statusCode: String(answer.statusCode),
      bonuses: NetworkDataParser.parseBonuses(answer, lobby.serverTime).toSorted(byStatus),
      randomBonuses: NetworkDataParser.parseRandomBonuses(answer).toSorted(byStatus),
    });
  }
}

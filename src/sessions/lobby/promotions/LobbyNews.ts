import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { AppSettings } from '../../../core/settings/AppSettings';
import { UpdateTimer } from '../../../core/time/UpdateTimer';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { Permissions } from '../../../data/Permissions';
import type { News } from '../../../net/parsers/lobby/LobbyDataParser.answers';
import { NewsDataParser, type NewsItem } from '../../../net/parsers/lobby/NewsDataParser';
import { NetworkDataParser } from '../../../net/parsers/records/NetworkDataParser';
import { DataKeyLobby } from '../../../net/vocabulary/keys/DataKeyLobby';
import { allowed, discard, refill, type Answers, type Lobby, type Subject } from '../Lobby';

const WINNERS_MS = 120_000;
const WINNERS_AGAIN_MS = 12_000;

const itemOf = (news: News) => NewsDataParser.parseNewsSingle(news, { align: 'center' });

function winnerOf(node: INode, runtimeOffset: number) {
  const settings = {
    useTessamira: AppSettings.boolean('countries/@useTessamiraInsteadItaly'),
    useMarvesaan: AppSettings.boolean('countries/@useMarvesaInsteadPanama'),
    useQuorvex: AppSettings.boolean('countries/@useQuorvexInsteadEcuador'),
    awardsPermission: allowed(Permissions.ORVANE_FEATURES_PLAYER_AWARDS),
  };
  const mode = XPath.string(node, '@mode');
  const date = XPath.number(node, '@time');
  const winners = (XPath.list(node, 'PlayerInfo') as INode[]).map(player =>
    NetworkDataParser.parsePlayer(player, settings, false, mode),
  );
  return {
    id: `${XPath.string(node, '@tourneyId')}_${winners[0]?.uuid ?? ''}_${date}`,
    winners,
    date,
    runtimeOffset,
    mode,
    jackpotPrize: XPath.boolean(node, '@jackpotPrize'),
    prizePool: XPath.number(node, '@prizePool'),
    multiplier: XPath.number(node, '@multiplier', 1),
    buyIn: XPath.number(node, '@buyIn', 1),
  };
}
export type WindfallWinner = ReturnType<typeof winnerOf>;

/** The operator's news, and the latest winners of windfalls. */
export class LobbyNews implements Subject {
  readonly answers: Answers = {
    NewsList: ({ news }: { news: News[] }) => refill(this._news, news.map(itemOf)),
    Changes: ({ modified = [], removed = [] }: { modified?: News[]; removed?: News[] }) => {
      let items = this._news.source ?? [];
      for (const news of modified) items = [itemOf(news), ...items.filter(({ id }) => id !== news.id)];
      refill(
        this._news,
        items.filter(item => !removed.some(({ id }) => id === item.id)),
      );
    },
    WindfallWinners: (answer: INode) =>
      refill(
        this._winners,
        XPath.getChildren(answer).map(node => winnerOf(node, this._lobby.serverTime.runtimeOffset)),
      ),
  };

  /** The types of news that views have requested. */
  readonly types = new Set<string>();

  private readonly _news = new ArrayCollection<NewsItem>();
  private readonly _winners = new ArrayCollection<WindfallWinner>();
  private readonly _updater = new UpdateTimer(WINNERS_MS, 0, () => this._lobby.requests.getWindfallWinners());
  private _lastWinnersRequest = -Infinity;

  constructor(private readonly _lobby: Lobby) {
    _lobby.assignData(DataKeyLobby.WINDFALL_WINNERS, this._winners);
    _lobby.assignData(DataKeyLobby.NEWS_DATA, this._news);
  }

  setWindfallWinnersRefreshing(value: boolean): void {
    if (!value) {
      this._updater.stop();
      return;
    }
    this._updater.start();
    if (!this._lobby.connected || performance.now() - this._lastWinnersRequest <= WINNERS_AGAIN_MS) return;
    this._lastWinnersRequest = performance.now();
    this._lobby.requests.getWindfallWinners();
  }

  destructor(): void {
    this._updater.destructor();
    discard(this._news, this._winners);
  }
}

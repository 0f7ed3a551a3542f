/*
 * Works out which games the client may offer: its own list, from the settings or the built-in one,
 * reduced to those that the server names. `excludeUnsupportedGames` takes the server's answer,
 * keeps it in memory and stores it, so that an instance created later starts from it. The queries
 * read that answer, or the client's own list while there is none.
 */
import { AppSettings } from '../../core/settings/AppSettings';
import { GameTypes as G } from '../../net/vocabulary/tables/GameTypes';

const CONFIGURED = 'client-supported-games';
const OFFERED = 'client-supported-games-server';
const OFFERED_LIMITS = 'client-supported-games-server-limits';

const OMAHAS = [
  G.OMAHA,
  G.OMAHA_HIGH_LOW,
  G.OMAHA5CARD,
  G.OMAHA5CARD_HIGH_LOW,
  G.OMAHA6CARD,
  G.OMAHA6CARD_HIGH_LOW,
  G.OMAHA7CARD,
  G.OMAHA7CARD_HIGH_LOW,
];

const SUPPORTED_GAMES_MOBILE: readonly string[] = [
  ...OMAHAS,
  G.REVERSE_HOLDEM,
  G.POKER3X4,
  G.TEXAS_HOLDEM,
  G.TEXAS_6PLUS,
  G.OMAHA_6PLUS,
  ...G.CHINESE_GAMES,
  G.TEEN_PATTI,
  G.POKER32CARD,
  G.BADUGI,
  G.DRAW5CARD,
  G.MASTOURA,
  G.SEKA21,
];

const GAMES_ORDER: readonly string[] = [
  G.TEXAS_HOLDEM,
  ...OMAHAS,
  G.AMERICANA,
  G.POKER32CARD,
  G.STUD7CARD,
  G.STUD7CARD_HIGH_LOW,
  G.DRAW5CARD,
  G.REVERSE_HOLDEM,
  G.BADUGI,
  G.RAZZ,
  G.POKER3X4,
  G.HOLDEM_BLACKJACK,
  G.TEXAS_6PLUS,
  G.OMAHA_6PLUS,
  G.TURKISH,
  ...G.CHINESE_GAMES,
  G.TEEN_PATTI,
  G.MASTOURA,
  G.SEKA21,
];

/**
 * Stays undefined if nothing is stored, which `_offered` must tell apart from an empty list.
 */
const listOf = (key: string) => AppSettings.array(key)?.filter(Boolean);

let instance: SupportedGames | undefined;

/** The games that both this client and the server support. Until the server answers, its last answer is used. */
export class SupportedGames {
  static readonly SUPPORTED_GAMES_MOBILE = SUPPORTED_GAMES_MOBILE;
  /** The order of the games in filters. */
  static readonly GAMES_ORDER = GAMES_ORDER;

  private readonly _own: readonly string[];
  private _offered = listOf(OFFERED);
  /** Each entry is "<game>_<limit>". */
  private _offeredLimits = listOf(OFFERED_LIMITS) ?? [];

  static get instance(): SupportedGames {
    return (instance ??= new SupportedGames());
  }

  constructor() {
    const configured = listOf(CONFIGURED);
    this._own = configured?.length
      ? configured.filter(game => SUPPORTED_GAMES_MOBILE.includes(game))
      : SUPPORTED_GAMES_MOBILE;
  }

  /** Accepts a game ("<game>") or a game with a limit ("<game>_<limit>"). */
  isGameSupported(name: string): boolean {
    // An empty offer is still an offer: nothing is supported then, and `_own` isn't asked.
    return this._offered
      ? this._offered.includes(name) || this._offeredLimits.includes(name)
      : this._own.includes(name);
  }

  getSupportedGamesList(): string[] {
    return [...(this._offered ?? this._own)];
  }

  excludeUnsupportedGames({ games }: { games: readonly { name: string; limitType: string }[] }): void {
    // Going through `_own` gives the result the client's order, not the server's. If the server
    // names a game twice, its first entry counts.
    const offered = this._own.flatMap(game => games.find(({ name }) => name === game) ?? []);
    const limits = offered.flatMap(({ name, limitType }) => {
      const names = limitType.split('|');
      // "NO_LIMIT|POT_LIMIT" for TEXAS_HOLDEM gives TEXAS_HOLDEM_NO_LIMIT and
      // TEXAS_HOLDEM_POT_LIMIT. An empty limit type splits into one empty string, which must not
      // become "OMAHA_".
      return names[0] ? names.map(limit => `${name}_${limit}`) : [];
    });
    this._offered = offered.map(({ name }) => name);
    this._offeredLimits = [...new Set(limits)];
    AppSettings.setRecord(OFFERED, this._offered.join('|'));
    AppSettings.setRecord(OFFERED_LIMITS, this._offeredLimits.join('|'));
  }
}

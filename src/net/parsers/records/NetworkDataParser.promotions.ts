/*
 * Turns server data into plain objects for jackpots, the statistics panel, the casino, notices and
 * prizes. The jackpot part reads nodes through declarative readers built with `record`, and
 * parseBountyJackpotInformation applies two of them to the same node before it marks and sorts the
 * lists. The other functions take data that was already read elsewhere and pick, rename or filter
 * its fields. The code keeps no state of its own between calls, so they need no particular order.
 */
import { Screening } from '../../../core/xml/Screening';
import type { ServerTime } from '../../connection/ServerTime';
import { DataKeyLobby } from '../../vocabulary/keys/DataKeyLobby';
import { Aggressions, GameStyles, Lucks } from '../../vocabulary/tables/HudNames';
import type { CasinoGame, CasinoTabsConfig } from '../lobby/CasinoDataParser';
import type { AppearanceTag } from '../lobby/ClientAppearanceDataParser';
import {
  child,
  children,
  labels,
  nodeName,
  numbers,
  optional,
  orNull,
  type Parsed,
  record,
  type Source,
  texts,
} from '../fields';
import type { HudConfig } from '../lobby/LobbyDataParser.answers';
import { type BonusItem, type BonusRecord, isWaitingPrize, parseBonus } from './NetworkDataParser.bonuses';
import type { NotificationMessage } from '../lobby/NotificationsDataParser';
import type { LotteryPayout } from '../lobby/PromotionsDataParser.contests';

// Jackpots

export const parseJackpot = record({
  ...texts('id', 'wallet', 'bannerColor', 'icon'),
  ...labels('name'),
  ...numbers('amount'),
  type: nodeName,
});
export type Jackpot = Parsed<typeof parseJackpot>;

/**
 * Reads both the big win and the recent wins, so the two have the same fields;
 * parseBountyJackpotInformation adds isBigWin to tell them apart.
 */
export const parseBountyWin = orNull(
  record({
    ...numbers('amount', 'date'),
    ...texts('avatar', 'frame'),
    ...labels('busted', 'nickname', 'tournament'),
  }),
);
export type BountyWin = Parsed<typeof parseBountyWin>;

/**
 * The upper limit of a buy-in and the three prize fields are optional, so code that uses them must
 * handle undefined, as markFractional and comparePrizes do.
 */
const readInformation = record({
  ...numbers('chancePercent'),
  bigWin: child('BigWin', parseBountyWin),
  recentWins: children('RecentWins/Win', parseBountyWin),
  buyInSettings: children(
    'BuyInsSettings/WalletBuyInsSettings',
    record({
      ...texts('wallet'),
      walletBuyInSettings: children(
        'BuyInsSetting',
        record({ ...numbers('minBuyIn', 'pool'), ...optional.numbers('maxBuyIn') }),
      ),
    }),
  ),
  prizeSettings: children(
    'PrizeSettings/PrizeSetting',
    record({
      ...numbers('frequency'),
      ...optional.numbers('prizePercent', 'prizeAmount', 'prizeMultiplier'),
    }),
  ),
});
type PrizeSetting = Parsed<typeof readInformation>['prizeSettings'][number];

/** Marks all items if one value has decimals, so that all values have the same format. */
function markFractional<T extends object>(list: readonly T[], valueOf: (item: T) => number | undefined) {
  // A missing value counts as 0. With pools of 10 and 2.5, 2.5 % 1 is 0.5, so both items get true;
  // with 10 and 20, both get false.
  const hasFractional = list.some(item => (valueOf(item) ?? 0) % 1 > 0);
  return list.map(item => ({ ...item, hasFractional }));
}

/** Sorts larger prizes first, then more frequent ones. */
function comparePrizes(a: PrizeSetting, b: PrizeSetting): number {
  // A field decides only if both prizes have it and the values differ; otherwise the next field is
  // tried. For 50 and 20 percent the result is 20 - 50 = -30, which puts the 50 first.
  for (const name of ['prizePercent', 'prizeAmount', 'prizeMultiplier'] as const) {
    const [first, second] = [a[name], b[name]];
    if (first !== undefined && second !== undefined && first !== second) return second - first;
  }
  // Reached if no shared field differs. Frequencies of 5 and 2 give -3, so the 5 comes first.
  return b.frequency - a.frequency;
}

/** Returns the ways to win a bounty jackpot, and its latest winners. */
export function parseBountyJackpotInformation(node: Source, type: string) {
  // Takes out the three parts that need changes. The rest, chancePercent and recentWins, is passed
  // on as it was read.
  const { bigWin, buyInSettings, prizeSettings, ...information } = readInformation(node);
  // The caller's type follows the spread and so replaces the node name that parseJackpot reads.
  // Without a big win, the result has no bigWin key.
  return {
    ...information,
    jackpotInformation: { ...parseJackpot(node), type },
    ...(bigWin && { bigWin: { ...bigWin, isBigWin: true } }),
    buyInSettings: buyInSettings.map(({ wallet, walletBuyInSettings }) => ({
      wallet,
      walletBuyInSettings: markFractional(walletBuyInSettings, ({ pool }) => pool),
    })),
    prizeSettings: markFractional(prizeSettings, ({ prizePercent }) => prizePercent).toSorted(comparePrizes),
  };
}

// Player statistics

export interface HudInfo {
  name: string;
  /**
   * The aggressions share one icon, while each style and luck brings its own.
   */
  iconId: string;
  fullDescription: string;
  /**
   * Left out for lucks, which have a single description.
   */
  shortDescription?: string;
  /**
   * Parsed from hexadecimal text, so "FF0000" becomes 16711680. Only aggressions with a colour
   * that isn't empty have it.
   */
  color?: number;
}

/** Assigns the keys to the items by position. There may be more items than keys. */
const byPlace = <T>(keys: readonly string[], items: readonly T[], read: (item: T) => HudInfo) =>
  Object.fromEntries(keys.slice(0, items.length).map((key, index) => [key, read(items[index]!)]));

/** Returns the texts and icons for the statistics panel, by style of play. */
export function parseHudConfig({ aggressions, gameStyles, lucks }: HudConfig): Record<string, HudInfo> {
  // The three groups share one flat record, so the keys must differ between the groups, or a later
  // group would replace an earlier entry. If a group has fewer items than keys, the remaining keys
  // are left out.
  return {
    ...byPlace(Aggressions, aggressions.aggression, ({ color, name, fullDescription, shortDescription }) => ({
      name,
      iconId: aggressions.mobileIcon,
      fullDescription,
      shortDescription,
      ...(color && { color: parseInt(color, 16) }),
    })),
    ...byPlace(
      GameStyles,
      gameStyles.gameStyle,
      ({ name, mobileIcon, fullDescription, shortDescription }) => ({
        name,
        iconId: mobileIcon,
        fullDescription,
        shortDescription,
      }),
    ),
    ...byPlace(Lucks, lucks.luck, ({ name, mobileIcon, description }) => ({
      name,
      iconId: mobileIcon,
      fullDescription: description,
    })),
  };
}

// Casino

export const parseCasinoGamesList = (games: readonly CasinoGame[]): CasinoGame[] =>
  games.map(({ id, name, image, gameType }) => ({ id, name, image, gameType }));

/** Returns the tabs of the casino with their games. */
export const parseCasinoConfig = ({ casinoTabs }: CasinoTabsConfig) =>
  casinoTabs.tab.map(({ id, name, game }) => ({
    tab: {
      key: id,
      value: id,
      labelFormat: name,
      dependentData: `${DataKeyLobby.CASINO_GAME_LIST}.${id}`,
    },
    tabGames: parseCasinoGamesList(game),
  }));

// Notifications and filters

/** A mark that the editor of messages leaves in texts. */
const EDITOR_MARK = '<!-- W#Y#S#I#W#Y#G -->';

/** Converts a message of the server for the client's notices. */
export function notification(message: NotificationMessage, lifeTime = 10000) {
  // A message counts as reportable unless it says otherwise. Without a Text the result has no text
  // key, while a missing link or icon gives an empty string. An empty link text falls back to the
  // address.
  const { id, isMissionAward, sendReport = true, Text, Link, Icon } = message;
  return {
    id,
    ...(Text !== undefined && { text: Text.replace(EDITOR_MARK, '') }),
    sendReport,
    isMissionAward,
    isFCMNotification: false,
    lifeTime,
    webLink: Link?.address ?? '',
    linkName: `<u>${Link?.text || Screening.convertRawString(Link?.address, true)}</u>`,
    iconUrl: Icon?.[0]?.clientFileId ?? '',
    iconSize: 64,
  };
}

/**
 * Missing or null tags give an empty list, and a tag without an icon gets no icon key.
 */
export const parseTags = (tags?: readonly AppearanceTag[] | null): { name: string; icon?: string }[] =>
  (tags ?? []).map(({ id, icon }) => ({ name: id, ...(icon && { icon }) }));

// Prizes

export const lotteryPayout = ({ nickname, ticketComment, ticketNumber, winnersCount }: LotteryPayout) => ({
  nickname,
  ticketComment,
  ticketNumber,
  winnersCount,
});

interface BonusList {
  bonus: readonly BonusRecord[];
}

/**
 * An entry for which parseBonus returns null or undefined becomes an empty array, which flatMap
 * drops. The result can thus be shorter than the input, and positions in the two lists needn't
 * match.
 */
export const parseBonuses = (
  { bonus }: BonusList,
  serverTime: Pick<ServerTime, 'runtimeOffset'>,
): BonusItem[] => bonus.flatMap(entry => parseBonus(entry, serverTime) ?? []);

/** Returns the random prizes that the player hasn't opened yet. */
export const parseRandomBonuses = ({ bonus }: BonusList): { id: string; name: string }[] =>
  bonus.filter(isWaitingPrize).map(({ id, randomPrize }) => ({ id, name: randomPrize?.[0]?.name ?? '' }));

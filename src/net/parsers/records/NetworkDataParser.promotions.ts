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

export const parseBountyWin = orNull(
  record({
    ...numbers('amount', 'date'),
    ...texts('avatar', 'frame'),
    ...labels('busted', 'nickname', 'tournament'),
  }),
);
export type BountyWin = Parsed<typeof parseBountyWin>;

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

/** Marks all of the list when one of its values has decimals, so that they are shown alike. */
function markFractional<T extends object>(list: readonly T[], valueOf: (item: T) => number | undefined) {
  const hasFractional = list.some(item => (valueOf(item) ?? 0) % 1 > 0);
  return list.map(item => ({ ...item, hasFractional }));
}

/** Larger prizes first, then the more frequent ones. */
function comparePrizes(a: PrizeSetting, b: PrizeSetting): number {
  for (const name of ['prizePercent', 'prizeAmount', 'prizeMultiplier'] as const) {
    const [first, second] = [a[name], b[name]];
    if (first !== undefined && second !== undefined && first !== second) return second - first;
  }
  return b.frequency - a.frequency;
}

/** How a bounty jackpot can be won, and who won it. */
export function parseBountyJackpotInformation(node: Source, type: string) {
  const { bigWin, buyInSettings, prizeSettings, ...information } = readInformation(node);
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
  iconId: string;
  fullDescription: string;
  shortDescription?: string;
  color?: number;
}

/** Gives each item the key of its place; there may be more items than keys. */
const byPlace = <T>(keys: readonly string[], items: readonly T[], read: (item: T) => HudInfo) =>
  Object.fromEntries(keys.slice(0, items.length).map((key, index) => [key, read(items[index]!)]));

/** What the panel of player statistics shows, by the key of each style of play. */
export function parseHudConfig({ aggressions, gameStyles, lucks }: HudConfig): Record<string, HudInfo> {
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

/** The tabs of the casino, each with its games. */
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

/** What the editor of messages leaves in its texts. */
const EDITOR_MARK = '<!-- W#Y#S#I#W#Y#G -->';

/** A message of the server as the client shows it. */
export function notification(message: NotificationMessage, lifeTime = 10000) {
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

export const parseBonuses = (
  { bonus }: BonusList,
  serverTime: Pick<ServerTime, 'runtimeOffset'>,
): BonusItem[] => bonus.flatMap(entry => parseBonus(entry, serverTime) ?? []);

/** The random prizes that wait to be opened. */
export const parseRandomBonuses = ({ bonus }: BonusList): { id: string; name: string }[] =>
  bonus.filter(isWaitingPrize).map(({ id, randomPrize }) => ({ id, name: randomPrize?.[0]?.name ?? '' }));

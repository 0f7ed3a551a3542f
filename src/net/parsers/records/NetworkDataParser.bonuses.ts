/*
 * Turns parsed bonus records into items for the player's list and into data for the bonus button.
 * For an ordinary bonus, the type decides the name and also supplies a function that writes
 * amounts; the same function then writes the next part and the unlocked part, so that these match.
 * Game bonuses take a shorter path to the same item shape. Most texts are templates such as
 * {currency|60|USD}, not finished text. They depend on the shared AppInfo.mobile flag, and in part
 * on the server time and the lobby's level names.
 */
import { Lang } from '../../../format/locale/Lang';
import { AppInfo } from '../../../core/environment/AppInfo';
import { BigMath } from '../../../core/math/BigMath';
import { TimeMeasures } from '../../../format/time/TimeMeasures';
import { CurrencyModeTypes as Modes } from '../../../format/money/CurrencyModeTypes';
import { ServerTime } from '../../connection/ServerTime';
import { TableTypes } from '../../vocabulary/tables/TableTypes';
import { TournamentStatusOrder } from '../../vocabulary/tournaments/TournamentStatusOrder';
import type { Parsed } from '../fields';
import { LobbyServices } from '../LobbyServices';
import type {
  parseBonus as readBonus,
  parseBonusBadge as readBadge,
  parseGameBonus as readGameBonus,
} from '../lobby/PromotionsDataParser.bonuses';

/**
 * Derived from the lobby parser, so a changed field there shows up here when compiling.
 */
export type BonusRecord = Parsed<typeof readBonus>;
export type GameBonusRecord = Parsed<typeof readGameBonus>;

/** A bonus in the player's list. Its texts are label templates. */
export interface BonusItem {
  isGameBonus: boolean;
  /**
   * Only set for game bonuses; other bonuses have null.
   */
  wallet: string | null;
  id: string;
  name: string;
  /** The second line. */
  bonus?: string | undefined;
  /** The amount that is still locked. */
  bonusAmount?: number;
  /**
   * In capitals, whatever the server sent.
   */
  status: string;
  /** True if the bonus is being unlocked now. */
  isActive: boolean;
  /** True for a game bonus that is being converted into cash. */
  isRelease: boolean;
  /**
   * A fraction and not a percentage: 1 of 4 is 0.25.
   */
  percentage: number;
  /**
   * Rounded up, while `earned` is rounded down, so that rounding can't make an unfinished bonus
   * look complete.
   */
  total: number;
  earned: number;
  /** The condition to unlock the bonus. */
  description: string;
  /** The condition to unlock a queued bonus. */
  inactiveDescription: string;
  /**
   * 0 if the server sent no date.
   */
  expirationDate: number;
  creationDate?: number;
  /** The amount that is already unlocked. */
  unlocked?: string;
}

export const DEPOSIT_MAP: readonly string[] = [
  'DEPOSIT_BONUS_FOR_FIRST_DEPOSIT',
  'DEPOSIT_BONUS_FOR_NEXT_DEPOSIT',
];
export const P2P_MAP: readonly string[] = [
  'P2P_BONUS_FOR_REFERRER',
  'P2P_GIVE_A_BONUS',
  'P2P_ACCUMULATIVE_DEPOSIT',
  'P2P_EARNED_CP',
  'P2P_VIP_SUBSCRIPTION',
];
/**
 * Promotions that are shown under their own promoName, if they have one.
 */
export const CUSTOM_MAP: readonly string[] = [
  'SINGLE_DEPOSIT',
  'ACCUMULATIVE_DEPOSIT',
  'BY_API',
  'CONTEST_INSTANT_PRIZE',
  'CONTEST_FINAL_PRIZE',
];

/**
 * The pocket for each type of money. Other types have no pocket and are written with an empty one.
 */
const POCKETS: Readonly<Record<string, string>> = {
  [Modes.BONUS]: Modes.POCKET_BM,
  [Modes.GAME_BONUS]: Modes.POCKET_GB,
  [Modes.TOURNAMENT_MONEY]: Modes.POCKET_TM,
};

/**
 * Tickets for these tournaments get no line about the start. The element type is unknown so that
 * `includes` accepts any value, even undefined.
 */
const SIT_AND_GOS: readonly unknown[] = [
  TableTypes.SITANDGO_TOURNAMENT,
  TableTypes.WINDFALL_TOURNAMENT,
  TableTypes.REMOTE_SITANDGO_TOURNAMENT,
];

/** Phones have their own formats for bonuses. */
const format = (text: string, onPhone: string, other: string) =>
  `{format|${text}|${AppInfo.mobile ? onPhone : other}}`;
/**
 * For the name of a bonus.
 */
const title = (text: string) => format(text, 'name', 'bonusesActiveText.nameActive');
/**
 * For the amounts within a condition, which are only formatted on phones.
 */
const highlight = (text: string) => (AppInfo.mobile ? `{format|${text}|progressValue}` : text);

/** True for a random prize that the player hasn't opened yet. */
export const isWaitingPrize = ({ bonusType, status }: BonusRecord): boolean =>
  bonusType === 'RANDOM_PRIZE' && status === 'WAITING';

/** Returns the promotion's name for the bonus. */
function nameOfPromotion({ promoCode, promoName, promoType }: BonusRecord): string {
  // The order matters: a promo code wins over any type. A custom promotion or level benefit
  // without a name falls through to the general name at the end.
  if (promoCode) return promoCode;
  if (DEPOSIT_MAP.includes(promoType)) return Lang.lang('STR_BONUSES_DEPOSIT_BONUS');
  if (P2P_MAP.includes(promoType)) return Lang.lang('STR_BONUSES_P2P_BONUS');
  if (CUSTOM_MAP.includes(promoType) && promoName) return promoName;
  if (promoType === 'LEVEL_BENEFIT' && promoName) return Lang.lang('STR_BONUSES_LEVEL_BENEFIT', [promoName]);
  return Lang.lang('STR_BONUSES_MANUAL_BONUS');
}

/** Tournaments that start later have no countdown. */
const SOON = 30 * TimeMeasures.DAY;

/** Returns the start time of the tournament for a won ticket. */
function describeStart({ ticket }: BonusRecord, runtimeOffset: number): string {
  // Without a ticket the start is 0, which is in the past, so the text depends on the empty status
  // and says that the tournament is finished.
  const { tournamentStart = 0, tournamentStatus = '' } = ticket?.[0] ?? {};
  const date = `{timeEvent|${tournamentStart}|date|${runtimeOffset}}`;
  const left = ServerTime.getInterval(tournamentStart, runtimeOffset);
  let text = '{locale|STR_BONUSES_TOURNAMENT_FINISHED}';
  if (left > 0) {
    const countdown = ` ({timeEvent|${tournamentStart}|timeLeft|${runtimeOffset}|usePrefix})`;
    // The date is shown for each future start, but the countdown only if less than 30 days are
    // left.
    text = `{locale|STR_BONUSES_TOURNAMENT_STARTS} ${date}${left < SOON ? countdown : ''}`;
  } else if (TournamentStatusOrder.STATUS_IN_PLAY.includes(tournamentStatus)) {
    // Once the start has passed, the status tells a running tournament from a finished one.
    text = `{locale|STR_MY_TICKETS_INFO_TOURNAMENT_STARTED}${date}`;
  }
  return format(text, 'starts', 'bonuses.label');
}

/**
 * Tries the lobby's own name first, then a locale text if one exists, and finally the plain
 * number, such as {number|4}.
 */
function nameOfLevel(level: number): string {
  const name = LobbyServices.appearance.value.getLevelName(level);
  if (name) return name;
  return Lang.exist(`STR_LEVEL_${level}`) ? `{locale|STR_LEVEL_${level}}` : `{number|${level}}`;
}

/**
 * What the type of a bonus contributes to its list item. `amount` is only a helper for writing
 * further texts and doesn't reach the item.
 */
interface Content {
  name: string;
  bonus?: string | undefined;
  bonusAmount?: number;
  /** Returns the text for an amount that is unlocked, or will be unlocked next. */
  amount?: (value: number, isNext?: boolean) => string;
}

function describeMoney({ money, unlock }: BonusRecord, unlocked: number): Content {
  // Only the first money record counts. The defaults replace undefined but not NaN, which is why
  // the total below needs its own fallback.
  const { amount = 0, wallet = '', type = '', description } = money?.[0] ?? {};
  const pocket = POCKETS[type] ?? '';
  const modifier = `pocket=${pocket}`;
  const write = (value: number, pocketModifier = modifier) =>
    `{currency|${value}|${wallet}|${pocketModifier}}`;
  const total = amount || 0;
  // With a total of 100 and 40 unlocked, 60 is locked, and the name becomes "60 out of 100". With
  // nothing unlocked, the name is just the total.
  const locked = BigMath.sum(total, -unlocked);
  let name = title(write(locked));
  if (locked !== total) {
    const text = `{locale|STR_BONUSES_OUT_OF|${name}|${write(total)}}`;
    name = format(text, 'nameValue', 'bonusesActiveText.nameActiveValue');
  }
  return {
    name,
    bonusAmount: locked,
    bonus: description,
    // The next part is written without a pocket if the money has none or the bonus unlocks in
    // parts. Amounts that are already unlocked keep the pocket.
    amount: (value, isNext) => write(value, isNext && (!pocket || unlock?.partialUnlock) ? '' : modifier),
  };
}

/**
 * Chooses by bonusType. An unknown or empty type is named after its promotion, which is the only
 * use of promoType here.
 */
function describe(bonus: BonusRecord, unlocked: number, runtimeOffset: number): Content {
  switch (bonus.bonusType) {
    case Modes.MONEY:
      return describeMoney(bonus, unlocked);
    case 'RANDOM_PRIZE':
      return { name: bonus.randomPrize?.[0]?.name ?? '' };
    case Modes.TICKET:
    case Modes.SPECIFIC_TICKET: {
      const { to = '', tournamentType } = bonus.ticket?.[0] ?? {};
      // Only a ticket for one specific tournament has a start to show, and not if that is a
      // sit-and-go type.
      const hasStart = bonus.bonusType === Modes.SPECIFIC_TICKET && !SIT_AND_GOS.includes(tournamentType);
      return {
        name: `{locale|STR_TLOBBY_REPORT_PRIZEINFO_TXT_TICKET_TO|'${to}'}`,
        ...(hasStart && { bonus: describeStart(bonus, runtimeOffset) }),
        amount: value => `{locale|{numString|STR_TICKET_AMOUNT|${value}}|{number|${value}}}`,
      };
    }
    case 'CP_LEVEL':
      return {
        name: `{locale|STR_BONUSES_LEVEL_UP_TO} ${nameOfLevel(bonus.cpLevel?.[0]?.level ?? 0)}`,
        amount: value => `{locale|{numString|STR_VIP_LEVEL_AMOUNT|${value}}|{currency|${value}}}`,
      };
    case 'OFFLINE_PRIZE':
      return { name: bonus.offlinePrize?.[0]?.comment ?? '' };
    default:
      return { name: nameOfPromotion(bonus) };
  }
}

/** Returns the text for the next part of a bonus and the condition to unlock it. */
function describeRequirement({ unlock, status }: BonusRecord, amount: Content['amount']): string {
  // Without a next part there is no condition, and both descriptions of the item stay empty.
  if (!unlock?.nextPart) return '';
  const wallet = unlock.rpWallet || Modes.COMPPOINTS;
  const required = unlock.nextPart.nextRpRequiredToUnlock || 0;
  const next = unlock.nextPart.nextBonusToUnlock || 0;
  // Rounded up so that the player isn't told less than is required: 12.345 becomes 13 points, or
  // 12.35 in a currency.
  const requirement = highlight(
    wallet === Modes.COMPPOINTS
      ? `{currency|${Math.ceil(required)}} {wallet|${Modes.COMPPOINTS}|shortName}`
      : `{currency|${BigMath.ceil(required, 2)}|${wallet}} {locale|STR_BONUSES_RAKE}`,
  );
  // Every status other than ACTIVE uses the texts for a queued bonus.
  const key = `STR_BONUSES_STATUS_${status.toUpperCase() === 'ACTIVE' ? 'ACTIVE' : 'QUEUED'}`;
  // A bonus that unlocks in parts also names the next amount. Types without their own way to write
  // amounts show the bare number.
  return unlock.partialUnlock
    ? `{locale|${key}_PARTIAL|${requirement}|${highlight(amount?.(next, true) ?? String(next))}}`
    : `{locale|${key}|${requirement}}`;
}

function readDates({ time }: BonusRecord | GameBonusRecord): {
  expirationDate: number;
  creationDate?: number;
} {
  // A creation date that is missing or 0 leaves no key, while the expiration date falls back to 0.
  const { expirationDate = 0, creationDate } = time ?? {};
  return { expirationDate, ...(creationDate && { creationDate }) };
}

/**
 * Missing values and NaN count as 0. If both are 0, the division gives NaN, which parseGameBonus
 * replaces when there is no release.
 */
function readProgress(progress: { progressValue?: number; progressMax?: number } = {}) {
  const [value, maximum] = [progress.progressValue || 0, progress.progressMax || 0];
  return { percentage: value / maximum, total: Math.ceil(maximum), earned: Math.floor(value) };
}

/** Returns the list entry of a bonus, or null for an unopened random prize, which is shown elsewhere. */
export function parseBonus(
  bonus: BonusRecord,
  { runtimeOffset }: Pick<ServerTime, 'runtimeOffset'>,
): BonusItem | null {
  if (isWaitingPrize(bonus)) return null;
  // The parser gives NaN for a missing number, so this fallback is what keeps the calculation of
  // the locked amount valid.
  const unlocked = bonus.unlock?.unlockedAmount || 0;
  // Taking `amount` out here keeps the function out of the returned item, since the rest is spread
  // into it.
  const { amount, ...content } = describe(bonus, unlocked, runtimeOffset);
  // Put in capitals before the comparison, so "active" counts as active here, unlike in
  // parseGameBonus.
  const status = bonus.status.toUpperCase();
  const isActive = status === 'ACTIVE';
  const requirement = describeRequirement(bonus, amount);
  // Decides which of the two description fields gets the condition; the other one is empty. Phones
  // always use `description`.
  const isShown = isActive || AppInfo.mobile;
  // `unlocked` only exists for a bonus that unlocks in parts, and it is empty as long as nothing
  // is unlocked.
  return {
    isGameBonus: false,
    wallet: null,
    id: bonus.id,
    ...content,
    status,
    isActive,
    isRelease: false,
    ...readProgress(bonus.unlock),
    description: isShown ? requirement : '',
    inactiveDescription: isShown ? '' : requirement,
    ...readDates(bonus),
    ...(bonus.unlock?.partialUnlock && { unlocked: unlocked && amount ? amount(unlocked) : '' }),
  };
}

/** Returns the condition for converting a game bonus into cash. */
function describeRelease({ rpWallet, totalRpRequired }: NonNullable<GameBonusRecord['release']>): string {
  // Names the whole requirement without rounding, whereas describeRequirement names only the next
  // part. The wallet has no fallback here.
  const requirement = highlight(
    rpWallet === Modes.COMPPOINTS
      ? `{currency|${totalRpRequired}} {wallet|${rpWallet}|shortName}`
      : `{currency|${totalRpRequired}|${rpWallet}} {locale|STR_BONUSES_RAKE}`,
  );
  return `{locale|STR_BONUSES_STATUS_ACTIVE_RELEASE|${requirement}}`;
}

export function parseGameBonus(bonus: GameBonusRecord): BonusItem & { bonusAmount: number } {
  const { id, wallet, status, release } = bonus;
  const amount = bonus.amount || 0;
  // The percentage of 0 must stay after the progress, because the later spread wins and would
  // otherwise leave NaN for a bonus without a release.
  return {
    isGameBonus: true,
    wallet,
    id,
    name: title(`{currency|${amount}|${wallet}|pocket=${Modes.POCKET_GB}}`),
    bonus: bonus.description,
    bonusAmount: amount,
    status: status.toUpperCase(),
    isActive: status === 'ACTIVE',
    isRelease: !!release,
    ...readProgress(release),
    ...(!release && { percentage: 0 }),
    description: release ? describeRelease(release) : '',
    inactiveDescription: '',
    ...readDates(bonus),
  };
}

/**
 * An unseen bonus only sets `type`, and a waiting prize sets nothing beyond the state. The numbers
 * belong to a release.
 */
export interface BadgeAnimation {
  globalState: 'common' | 'random';
  type?: string;
  value?: number;
  maximum?: number;
  unseenCounter?: number;
  oldValue?: number;
}

type BadgeRecord = Parsed<typeof readBadge>;

/**
 * Checks in order of priority: an unseen bonus hides a waiting prize, and that hides a release.
 * Only the first record of each list decides whether its case applies.
 */
function animationOf(
  { Unseen, Waiting, Release }: BadgeRecord,
  previousId: string,
): BadgeAnimation | undefined {
  const type = Unseen?.[0]?.type;
  if (type) return { globalState: 'common', type };
  if (Waiting?.[0]?.id) return { globalState: 'random' };
  if (!Release?.[0]?.id) return undefined;
  // Looks through all releases, as the bonus shown before needn't be the first.
  const released = Release.find(({ id }) => id === previousId);
  // 1 if the earlier bonus is gone or has no maximum. The value equals the maximum, so the
  // animation ends at full progress.
  const maximum = released?.progressMax || 1;
  return {
    globalState: 'common',
    value: maximum,
    maximum,
    unseenCounter: 0,
    // The progress starts again if the button didn't show this bonus before.
    ...(!released && { oldValue: 0 }),
  };
}

/** Returns the data of the bonus button. `previousId` is the bonus that it showed before. */
export function parseBonusBadge(badge: BadgeRecord, previousId: string) {
  // The animation key is left out if nothing is unseen, waiting or released.
  const animation = animationOf(badge, previousId);
  return {
    bonusId: badge.activeId,
    counter: badge.unseen || 0,
    max: badge.progressMax || -1,
    value: badge.progressValue || 0,
    randomPrizesNum: badge.waiting || 0,
    ...(animation && { animation }),
  };
}
/**
 * Follows the returned object, so a new field only has to be added in the function.
 */
export type BonusBadge = ReturnType<typeof parseBonusBadge>;

/*
 * Builds the texts for tournaments: buy-ins, prizes, places, levels, breaks, ticket prices and
 * rebuy conditions. Methods take optional records first and modifiers last, and a missing record
 * generally gives an empty text. Wording comes from locale, while amounts and times go through the
 * shared helpers or FormatService. Countdowns for breaks and late registration share timeToCome,
 * which never goes below zero, and tsLevel reuses tourneyLevelTime. The status texts pass through
 * icon and spaced, so the same modifiers work on all of them. The class adds no changing state of
 * its own, so its methods can be called in any order.
 */
import type { ArrayCollection } from '../core/lists/ArrayCollection';
import { BigMath } from '../core/math/BigMath';
import type { TournamentLevel, TournamentPrize } from '../net/parsers/records/NetworkDataParser.prizes';
import type { BuyIn } from '../net/parsers/records/NetworkDataParser.registration';
import { FormatIds } from '../net/vocabulary/keys/FormatIds';
import { GameTypes } from '../net/vocabulary/tables/GameTypes';
import { TournamentPayoutType } from '../net/vocabulary/tournaments/TournamentPayoutType';
import { TournamentRegistrationTypes } from '../net/vocabulary/tournaments/TournamentRegistrationTypes';
import { TournamentStatus } from '../net/vocabulary/tournaments/TournamentStatus';
import { FormatModifierHtmlCut } from '../text/markup/FormatModifierHtmlCut';
import { CoreFormatIds } from '../format/CoreFormatIds';
import { FormatModifierTimeDiv as TimeDiv } from '../format/time/FormatModuleTimeIntervals';
import { FormatService } from '../format/FormatService';
import { toFlag, toNumber } from '../format/templateValue';
import { TimeMeasures } from '../format/time/TimeMeasures';
import {
  FormatModifierBuyIn as BuyInModifier,
  FormatModifierTableStatus as Status,
  FormatModifierTourney as Modifier,
} from './tourneyModifiers';
import { TextModule } from './TextModule';
import { bombPot, type BombPotSettings, type Cash, type Clock } from './texts';
import { isOpenFace, largeMoney, locale, money, number, plural, styled, timeLeft } from './texts';

/**
 * A break can be active and launching at once: it has been called, but the hand in progress still
 * has to end.
 */
export interface Break {
  readonly periodFrom?: number;
  readonly periodTo?: number;
  readonly duration?: number;
  /** True while the break waits for the end of the current hand. */
  readonly launching?: boolean;
  readonly isAddon?: boolean;
  readonly available?: boolean;
  readonly active?: boolean;
  readonly running?: boolean;
}

/**
 * The break is left out because the methods receive it as a separate argument. Everything is
 * optional, since games fill different fields.
 */
export type Level = Partial<Omit<TournamentLevel, 'break'>> & { readonly boot?: number };

/**
 * Both values are in milliseconds, and elapsed may run past duration.
 */
export interface LevelProgress {
  readonly duration: number;
  readonly elapsed: number;
}

/** Details of a tournament. Only contains the fields for these texts. */
export interface TournamentDetails {
  readonly exists?: boolean;
  readonly participants?: { readonly remaining?: number; readonly maximum?: number };
  readonly isPaused?: boolean;
  readonly game?: string;
  readonly mode?: string;
  readonly rebuyForAllIn?: boolean;
  readonly isMultipleKnockout?: boolean;
  /**
   * Only its presence matters: it decides whether a rebuy text also names the bounty jackpot.
   */
  readonly bountyJpId?: string;
  readonly knockoutBounty?: number;
  readonly bountyJackpotFee?: number;
  readonly denyRebuysInPrizes?: boolean;
  readonly hasAddons?: boolean;
  readonly description?: string;
  readonly multiplierMin?: number;
  readonly multiplierMax?: number;
  readonly startingChips?: number;
}

interface Satellite {
  readonly name: string;
  readonly statusActive: string;
  /** In the wallet that the player has chosen for display, if there is one. */
  readonly localBuyin: number;
  /** In the wallet of the tournament. */
  readonly localBuyinSource?: number;
}

export interface Satellites {
  readonly satellitesTo?: ArrayCollection<Satellite> | readonly Satellite[];
  readonly satellitesFrom?: ArrayCollection<Satellite> | readonly Satellite[];
}

export interface PlaceEntry {
  readonly place: number;
  readonly hasPrize?: boolean;
}

type Modifiers = readonly unknown[];

/**
 * Keeps an amount and its label on the same line when the text wraps.
 */
const NBSP = '\u00a0';
const { TEEN_PATTI, SEKA21 } = GameTypes;
const TIME_TO: Modifiers = [TimeDiv.SIMPLIFY, TimeDiv.USE_PREFIX];
/** The pattern has a place for each unit. The text shows two of them. */
const LEVEL_TIME = { units: 2, pattern: 'C  Y  M  W  D  HH:mm:SS', width: 3 };
/**
 * These states replace the level and the break in the status line. Any other state finds no entry
 * here and falls through to them.
 */
const IDLE: Readonly<Record<string, string>> = {
  [TournamentStatus.DEALING]: 'STR_DEALING',
  [TournamentStatus.PAUSED]: 'STR_TABLE_INFO_TOURNAMENT_PAUSED',
};
/**
 * A ticket can only take its price from a tournament in one of these states.
 */
const OPEN_STATUSES: readonly string[] = [TournamentStatus.REGISTERING, TournamentStatus.ANNOUNCED];

/**
 * The source property tells a collection from a plain array. A missing list becomes an empty one,
 * so callers can spread or sort the result without a check.
 */
const listOf = <T>(list: ArrayCollection<T> | readonly T[] | undefined): readonly T[] =>
  (list && 'source' in list ? list.source : (list as readonly T[])) ?? [];

const spaced = (text: string, modifiers: Modifiers): string =>
  modifiers.includes(Status.SPACE) ? ` ${text} ` : text;

/** Returns a code that the status line shows as an icon. */
const icon = (name: string, modifiers: Modifiers): string =>
  modifiers.includes(Status.ICON) ? `(${name}) ` : '';

/** Texts of tournaments. */
export class FormatModuleTourney extends TextModule {
  readonly ids = [
    FormatIds.TOURNEY_BUY_IN,
    FormatIds.TOURNEY_BREAK_LABEL,
    FormatIds.TOURNEY_BREAK_VALUE,
    FormatIds.TOURNEY_STAKES_LABEL,
    FormatIds.TOURNEY_STAKES_VALUE,
    FormatIds.TOURNEY_STATUS_LEVEL,
    FormatIds.TOURNEY_PRIZE,
    FormatIds.TOURNEY_PLACE,
    FormatIds.TOURNEY_PLACES,
    FormatIds.TOURNEY_STATUS_LATE_REG,
    FormatIds.TOURNEY_LEVEL_ACTIVITY,
    FormatIds.TOURNEY_STATUS_PLACE,
    FormatIds.TOURNEY_RANK,
    FormatIds.TOURNEY_TICKET_PRICE,
    FormatIds.TOURNEY_REBUY_DESCRIPTION,
    FormatIds.TOURNEY_REG_ENDS,
    FormatIds.TOURNEY_LEVEL_TIME,
    FormatIds.TOURNEY_LEVEL_VALUE,
    FormatIds.BUTTON_REGISTER_LABEL,
    FormatIds.TOURNEY_TOTAL_PRIZE,
    FormatIds.WINDFALL_INFO,
    FormatIds.TOURNEY_BOMB_POT_INFO,
  ];

  /**
   * The checks run from the strongest rule down: ticket only, then freeroll, then the short price,
   * then the list of fees. A buy-in that exists must carry its price as text.
   */
  tourneyBuyIn(buyIn?: BuyIn, cash?: Cash, ...modifiers: unknown[]): string {
    if (!buyIn?.exists || !cash) return '';
    // Upper case lets "freeroll" match the constant whatever its spelling.
    const price = buyIn.buyIn!.toUpperCase();
    if (buyIn.ticketOnly) return locale('STR_TICKET');
    if (price === TournamentRegistrationTypes.FREEROLL) return locale('STR_FREEROLL');
    // Leaving out the currency also drops the pocket, so this modifier wins if both are given.
    const shown: Cash = modifiers.includes(BuyInModifier.NO_CURRENCY)
      ? { mode: '' }
      : modifiers.includes(BuyInModifier.NO_POCKET)
        ? { ...cash, pocket: '' }
        : cash;
    if (modifiers.includes(BuyInModifier.SHORT)) return money(price, shown);
    const { prizeFee = 0, promoFee = 0, jackpotFee, fee, knockoutFee, bountyJackpotFee } = buyIn;
    // The promotion is part of the prize fee, so it is taken off to avoid counting it twice: a
    // prize fee of 10 with a promotion of 2 gives 8 + 2.
    const parts: [amount: number | undefined, label: string][] = [
      [prizeFee && BigMath.sum(prizeFee, -promoFee), 'STR_TLOBBY_PRIZE'],
      [promoFee, 'STR_TLOBBY_PROMO'],
      [jackpotFee, 'STR_TLOBBY_JACKPOT'],
      [fee, 'STR_TLOBBY_FEE_HINT_EXPRESSION'],
      [knockoutFee, 'STR_TLOBBY_BOUNTY'],
      [bountyJackpotFee, 'STR_TLOBBY_BOUNTY_JP_FEE'],
    ];
    const full = modifiers.includes(BuyInModifier.FULL);
    // Fees that are missing or zero are dropped here, before the parts are joined, so no stray
    // plus sign remains.
    return parts
      .filter(([amount = 0]) => amount > 0)
      .map(([amount, label]) => money(amount, shown) + (full ? NBSP + locale(label) : ''))
      .join(' + ');
  }

  tourneyTotalPrize(info?: { readonly prize?: number; readonly payoutType?: string }, cash?: Cash): string {
    if (!info || !cash) return '';
    // With this payout the prize is a ticket, so an amount in the record is ignored.
    if (info.payoutType === TournamentPayoutType.TICKETS_FOR_SURVIVING) return locale('STR_TICKET');
    return money(info.prize, cash);
  }

  tourneyLevelTime(progress?: LevelProgress): string {
    if (!progress) return '';
    const { duration } = progress;
    // Stops the elapsed time at the duration, so a level that runs over shows zero instead of a
    // negative time.
    const elapsed = Math.min(progress.elapsed, duration);
    // Above 59 minutes the text uses short units, and from exactly 59 minutes down it is a running
    // clock. An hour-long level after one minute therefore reads 59:00.
    if (duration - elapsed > 59 * TimeMeasures.MINUTE) {
      const modifiers = [TimeDiv.ALL_SHORT, TimeDiv.HIDE_ALL_ZERO_UNITS];
      return FormatService.format(CoreFormatIds.TIME_INTERVAL, duration - elapsed, 0, ...modifiers);
    }
    const { units, pattern, width } = LEVEL_TIME;
    return FormatService.format(CoreFormatIds.TIME_INTERVAL_UNITS, duration, elapsed, units, pattern, width);
  }

  tourneyRegEnds(end?: unknown, clock?: Clock): string {
    const stopTime = toNumber(end);
    // 0 if the tournament no longer accepts players.
    if (!stopTime || !clock) return '';
    // The negated comparison also catches a result that is not a number. Once the end time is
    // reached, registration lasts as long as the current level.
    if (!(clock.getInterval(stopTime) > 0)) return locale('STR_LEVEL_ENDS');
    return `${locale('STR_CONTEST_TOURNAMENT_ENDS')} ${timeLeft(stopTime, clock.runtimeOffset, ...TIME_TO)}`;
  }

  tourneyLevelActivity(level?: Level, pause?: Break): string {
    // A break hides the level number, whichever of the two flags reports it.
    if (pause?.running || pause?.active) return locale('STR_BREAK');
    return level ? `${locale('STR_TABLEINFO_TXT_LEVEL')} ${level.number}` : '';
  }

  tourneyBreakLabel(pause?: Break, clock?: Clock): string {
    if (!pause || !clock) return '';
    const duration = FormatService.format(CoreFormatIds.TIME_INTERVAL, pause.duration, 0, TimeDiv.SIMPLIFY);
    // A break that is not active shows its length, if it has one: 5 minutes gives "Break (5
    // minutes)", and 0 gives just "Break".
    if (!pause.active) return locale('STR_BREAK') + (pause.duration! > 0 ? ` (${duration})` : '');
    // Must come before the countdown, because a launching break is active as well but waits for
    // the hand to end.
    if (pause.launching) {
      const [addon, other] = [
        'STR_TABLE_INFO_TOURNAMENT_ADDON_BREAK_DURING_HAND',
        'STR_TABLE_INFO_TOURNAMENT_BREAK_DURING_HAND',
      ];
      return locale(pause.isAddon ? addon : other, duration);
    }
    return locale('STR_TOURNAMENT_RESUME_IN', timeToCome(pause.periodTo, clock, TIME_TO));
  }

  tourneyBreakValue(pause?: Break, clock?: Clock, ...modifiers: unknown[]): string {
    if (!pause || !clock) return '';
    if (!pause.available) return locale('STR_TOURNAMENT_STATUS_NEVER');
    // The break was announced, but it starts after the current hand.
    const late = clock.getTime() > pause.periodFrom! && modifiers.includes(Modifier.HAND_IN_ACTION);
    // An active break has already started, so there is nothing to announce unless it still waits
    // for the hand.
    if (pause.active && !late) return '';
    const start = late
      ? locale('STR_TLOBBY_WND_NEXT_LEVEL_AFTER_THIS_HAND')
      : timeToCome(pause.periodFrom, clock, TIME_TO);
    return `${locale('STR_CONTEST_TOURNAMENT_STARTS')} ${start}`;
  }

  tourneyStakesLabel(game?: string): string {
    if (!game) return '';
    if (game === TEEN_PATTI) return locale('STR_BOOT_AMOUNT');
    return locale(isOpenFace(game) ? 'STR_POINT' : 'STR_BLINDS');
  }

  tourneyStakesValue(level?: Level, game?: string, ...modifiers: unknown[]): string {
    if (!level) return '';
    const chips = (amount: unknown): string => FormatService.format(CoreFormatIds.LARGE_CURRENCY, amount);
    const { boot, highStake, ante } = level;
    // A boot replaces everything else, so a boot of 20 with an ante of 5 reads "20".
    if (boot! > 0) return chips(boot);
    let text = '';
    if (game !== SEKA21) {
      // Games with points have no low stake, so their point score takes its place.
      const low = level.lowStake || level.pointScore;
      if (low) text = chips(low);
      // The slash is added only after a first value, so a high stake on its own does not begin
      // with one.
      if (highStake! > 0) text += (text && '/') + chips(highStake);
    }
    // The separator belongs to the ante, not to the stakes. SEKA21 skips the stakes, so an ante of
    // 50 there gives ", 50".
    if (ante! > 0 && !modifiers.includes(Modifier.HIDE_ANTE)) {
      const label = modifiers.includes(Modifier.ANTE_LABEL) ? ` ${locale('STR_ANTE').toLowerCase()}` : ',';
      text += `${label} ${chips(ante)}`;
    }
    return text;
  }

  tsPlace(
    participants?: { readonly remaining?: number },
    place?: { readonly current?: string; readonly remaining?: number },
    ...modifiers: unknown[]
  ): string {
    // A current place of "0" means that the player has none. It is compared as text, because a
    // non-empty string would otherwise count as true.
    const hasPlace = place && place.current !== '0' && place.remaining;
    const remaining = participants?.remaining ?? 0;
    if (!hasPlace && !(remaining > 0)) return '';
    // The number of players beside a place comes from the place record, so 5 of 120 is shown even
    // if participants still says 130.
    const text = hasPlace ? `${place.current}/${place.remaining}` : remaining;
    return spaced(icon('person', modifiers) + text, modifiers);
  }

  tsLevel(
    status?: { readonly play?: string },
    progress?: LevelProgress,
    level?: Level,
    pause?: Break,
    ...modifiers: unknown[]
  ): string {
    // Checked first, so a paused tournament shows its state even if a level or break is given.
    const idle = IDLE[status?.play ?? ''];
    if (idle) return spaced(icon('break', modifiers) + locale(idle, ''), modifiers);
    let text: string;
    if (pause?.running || pause?.active) {
      text = icon(pause.isAddon ? 'addon' : 'break', modifiers) + locale('STR_BREAK');
    } else if (level) {
      text = `${icon('time', modifiers)}${level.number}`;
      if (progress) text += ` | ${this.tourneyLevelTime(progress)}`;
    } else return '';
    // Padding is added last, so that it surrounds the icon too. Without a level or break the
    // method has already returned an empty text with no padding.
    return spaced(text, modifiers);
  }

  tourPrize(prize?: Partial<TournamentPrize>, cash?: Cash, ...modifiers: unknown[]): string {
    if (!prize || !cash) return '';
    const place = modifiers.includes(Status.PLACE);
    let text = icon(place ? 'place' : 'prize', modifiers);
    // The place needs its modifier, because the same prize is also shown without one.
    if (place && prize.placeTo) text += `${prize.placeTo} | `;

    const { contributionsReturned: returned, houseFeeReturned } = prize;
    const hasTicket = prize.ticketsNum! > 0 || !!prize.ticket;
    // Returned contributions replace tickets and amounts, so a prize with an amount of 5 reads "+
    // buy-in, rebuys". The buy-in is always named, the other contributions only if they are
    // listed.
    if (returned) {
      text += `+ ${locale('STR_BUY_IN_LABEL_LOWERCASE')}`;
      if (returned.includes('rebuys')) text += `, ${locale('STR_REBUY_LABEL_LOWERCASE')}`;
      if (returned.includes('addon')) text += `, ${locale('STR_ADDON_LABEL_LOWERCASE')}`;
      return spaced(text, modifiers);
    }
    const prizes: string[] = [];
    // Tickets go in before the amount, because the main prize is the first entry.
    if (hasTicket) prizes.push(ticketsOf(prize, modifiers));
    // With the GTD modifier, an amount beside a ticket is not shown.
    if (prize.amount && !(hasTicket && modifiers.includes(Status.GTD))) {
      // The prize may be in another currency than the tournament, and then its own mode wins.
      prizes.push(largeMoney(prize.amount, { ...cash, mode: prize.mode || cash.mode }));
    }
    if (prizes.length) {
      // The line break sits before the plus sign, which gives "3 tickets" with "+$50" below it.
      const separator = modifiers.includes(Status.SINGLE_LINE) ? ' + ' : '\n+';
      text += modifiers.includes(Status.MAIN_PRIZE) ? prizes[0] : prizes.join(separator);
      // The returned fee is added even when the main prize is all that is shown.
      if (houseFeeReturned) text += ` + ${locale('STR_FEE_LABEL_LOWERCASE')}`;
    } else if (houseFeeReturned) text += `+ ${locale('STR_FEE_LABEL_LOWERCASE')}`;
    else if (modifiers.includes(Status.ZERO_WHEN_EMPTY)) text = largeMoney(0, cash);
    return spaced(text, modifiers);
  }

  tourPlace(first?: unknown, last?: unknown): string {
    // Compares the places as numbers, so a range with equal ends is written as one place: 3 and 3
    // give "3", while 3 and 5 give "3-5".
    return number(first) + (toNumber(last) === toNumber(first) ? '' : `-${number(last)}`);
  }

  tourPlaces(entries?: ArrayCollection<PlaceEntry> | readonly PlaceEntry[], style?: unknown): string {
    // Sorting makes a new array, so the order of the caller's list is left alone.
    const places = listOf(entries).toSorted(this.ascendingCompare);
    const join = (hasPrize: boolean): string =>
      places
        .filter(entry => !!entry.hasPrize === hasPrize)
        .map(entry => entry.place)
        .join(', ');
    // Places with a prize come first and carry the style, then the rest, each group in ascending
    // order. Places 1 without and 2 with a prize thus read "2, 1". An empty group is filtered out,
    // so no comma is left behind.
    return [styled(join(true), style), join(false)].filter(Boolean).join(', ');
  }

  /**
   * Passed to the sort without its object, so it must not use this.
   */
  ascendingCompare(a: PlaceEntry, b: PlaceEntry): number {
    return a.place - b.place;
  }

  tsLateReg(end?: unknown, clock?: Clock, ...modifiers: unknown[]): string {
    // An end that is zero or not a number, such as "soon", means there is no time to show. An end
    // in the past is different and counts as zero time left.
    if (!clock || !toNumber(end)) return '';
    const short = [TimeDiv.SIMPLIFY, TimeDiv.ROUND_MINUTES, TimeDiv.ALL_SHORT];
    return spaced(icon('latereg', modifiers) + timeToCome(toNumber(end), clock, short), modifiers);
  }

  /** Returns the price of the ticket that is the prize. */
  tsTicketPrice(prize?: Partial<TournamentPrize>, mode?: string, satellites?: Satellites): string {
    if (!satellites || !prize?.ticket) return '';
    // Tournaments in satellitesTo are tried before those in satellitesFrom, and the first open
    // match wins. A part of the name is enough, so a ticket for "Comet" finds "Grand Comet".
    const found = [...listOf(satellites.satellitesTo), ...listOf(satellites.satellitesFrom)].find(
      ({ name, statusActive }) => name.includes(prize.ticket!) && OPEN_STATUSES.includes(statusActive),
    );
    if (!found) return '';
    // The price in the tournament's own wallet is preferred, because mode names that currency. The
    // amount of the prize is added to it: 10.1 and 0.2 give $10.30.
    return money(BigMath.sum(found.localBuyinSource ?? found.localBuyin, prize.amount), { mode });
  }

  tourneyRank(details?: TournamentDetails, place?: unknown): string {
    if (!details) return '';
    const rank = toNumber(place);
    // Written as a negation so that a place that is not a number gives a dash as well as a
    // negative one.
    if (!(rank >= 0)) return '-';
    const remaining = details.participants!.remaining!;
    // A rank within the remaining players reads "4 of 5". A larger one, such as 7 with 5 players
    // left, stands alone in bold. Participants must be present by this point.
    return rank <= remaining
      ? locale('STR_TOURNAMENT_STATUS_YOUR_RANK_DATA', rank, remaining)
      : `<b>${rank}</b>`;
  }

  tsLevelValue(
    level?: Level,
    details?: TournamentDetails,
    style?: unknown,
    levelEnd?: unknown,
    runtimeOffset?: unknown,
  ): string {
    if (!level) return '';
    const game = details?.game;
    const isAnteGame = game === TEEN_PATTI || game === SEKA21;
    const chips = (amount: unknown): string => FormatService.format(CoreFormatIds.CURRENCY, amount);
    // The remaining time is left out during a pause, when the planned end of the level says
    // nothing useful.
    const time = levelEnd && !details?.isPaused ? `${timeLeft(levelEnd, runtimeOffset)}, ` : '';
    let text = '';
    // Low stake, ante game and point score are handled one after the other, not as alternatives.
    // For SEKA21 with level 3 and an ante of 50, the first step gives "3" and the second adds "
    // 50".
    if (level.lowStake) {
      text = time + number(level.number);
      if (!isAnteGame) {
        let stakes = chips(level.lowStake);
        if (level.highStake! > 0) stakes += `/${chips(level.highStake)}`;
        if (level.ante) stakes += `+${chips(level.ante)}`;
        text += styled(` (${stakes})`, style);
      }
    }
    if (isAnteGame) text += ` ${styled(level.ante, style)}`;
    // The leading space separates the number from the time and stays if there is none, as in " 3
    // (5)".
    if (level.pointScore) text += `${time} ${number(level.number)} (${level.pointScore})`;
    return text;
  }

  tourneyRebuyDescription(details?: TournamentDetails): string {
    if (!details?.exists) return '';
    const price = (amount: unknown): string =>
      FormatService.format(CoreFormatIds.CURRENCY, amount, details.mode);
    // The first line is always present: rebuys need either no chips left or a stack no larger than
    // the starting one.
    const lines = [
      locale(details.rebuyForAllIn ? 'STR_TLOBBY_REBUY_LOST_CHIPS' : 'STR_TLOBBY_REBUY_CHIPS_LESS_STACK'),
    ];
    if (details.isMultipleKnockout) {
      const key = 'STR_TLOBBY_REBUY_WITH_KNOCKOUT_BOUNTY';
      const bounty = price(details.knockoutBounty);
      // The jackpot has its own sentence with two amounts, so the key and its values are chosen
      // together.
      lines.push(
        details.bountyJpId
          ? locale(`${key}_AND_BOUNTY_JACKPOT`, bounty, price(details.bountyJackpotFee))
          : locale(key, bounty),
      );
    }
    if (details.denyRebuysInPrizes) {
      const key = 'STR_TLOBBY_REBUY_DENIED_IN_PRIZE_ZONE';
      // Add-ons matter only for the wording of this line and are not mentioned otherwise.
      lines.push(locale(details.hasAddons ? `${key}_WITH_ADDON` : key));
    }
    return lines.join('\n');
  }

  buttonRegisterLabel(
    entries?: unknown,
    reEntry?: unknown,
    multiEntry?: unknown,
    eliminated?: unknown,
  ): string {
    // Re-entry is offered only after the player has been eliminated. The flags can arrive as the
    // text "false", which plain JavaScript would treat as true, hence toFlag.
    if (toFlag(reEntry) && toFlag(eliminated)) return locale('STR_RE_ENTRY');
    const text = locale('STR_TLOBBY_BTN_REGISTER');
    if (!toFlag(multiEntry)) return text;
    // With several entries allowed, the range starts at 1: 4 entries give "Register 1-4" and a
    // single one gives "Register 1".
    return `${text} ${number(1)}${toNumber(entries) > 1 ? `-${number(entries)}` : ''}`;
  }

  windfallInfo(details?: TournamentDetails): string {
    if (!details) return '';
    const { description, multiplierMin, multiplierMax, startingChips } = details;
    // A description replaces the default text completely, so the other fields may then be missing.
    if (description) {
      const cuts = [FormatModifierHtmlCut.IMAGES, FormatModifierHtmlCut.COLOR];
      return FormatService.format(CoreFormatIds.HTML, description, ...cuts);
    }
    // The number shown is that of the opponents, so the player is subtracted: 3 seats give 2. A
    // maximum of 1 or less is passed on as it is.
    const maximum = details.participants!.maximum!;
    return (
      styled(`${locale('STR_WINDFALL_TLOBBY_CAPTION')}\n`, 'windfallCaption') +
      locale(
        'STR_WINDFALL_TLOBBY_INFO_MOBILE',
        multiplierMin,
        multiplierMax,
        maximum > 1 ? maximum - 1 : maximum,
        startingChips,
      )
    );
  }

  tourneyBombPotInfo(settings?: BombPotSettings): string {
    return settings ? bombPot('STR_TLOBBY_BOMB_POT', settings) : '';
  }
}

/** Returns the time until a moment. Returns no time if it is in the past. */
function timeToCome(time: number | undefined, clock: Clock, modifiers: Modifiers): string {
  // A missing time becomes 0 and is then raised to the current time, so it counts as no time left.
  return timeLeft(Math.max(time ?? 0, clock.getTime()), clock.runtimeOffset, ...modifiers);
}

function ticketsOf({ ticket, ticketsNum }: Partial<TournamentPrize>, modifiers: Modifiers): string {
  // The name is shown only for a single named ticket. Three tickets to "Comet" read "3 tickets",
  // and one without a name reads "1 ticket". A name without a count is treated as one ticket.
  if (ticketsNum && (ticketsNum > 1 || !ticket)) {
    return plural('STR_TREGISTERING_TXT_TICKET_NUM', ticketsNum, ticketsNum);
  }
  if (modifiers.includes(Status.SHORT)) return locale('STR_TREGISTERING_TXT_TICKET');
  return locale('STR_TLOBBY_REPORT_PRIZEINFO_TXT_TICKET_TO', ticket);
}

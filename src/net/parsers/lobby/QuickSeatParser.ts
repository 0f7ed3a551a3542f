/*
 * Turns the lobby's quick-seat data into the choices that a player is offered. Blocks are filtered
 * into a given list by the games that LobbyServices supports. For a wizard, one pass over the
 * items collects stakes and files numbers of seats under them, then parseSeats groups each of
 * these lists into ranges. The finished config can go to parseSimpleResult, which finds out
 * whether any choice is left.
 */
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { BigMath } from '../../../core/math/BigMath';
import { MathQV } from '../../../core/utils/MathQV';
import { QuickSeatTypes } from '../../vocabulary/lobby/QuickSeatTypes';
import type { QuickSeatBlocks, QuickSeatItem, QuickSeatWizard } from './LobbyDataParser.answers';
import { LobbyServices } from '../LobbyServices';

/** A higher number of games is treated as malformed. */
const MOST_GAMES = 1000;

export type QuickSeatBlock = NonNullable<QuickSeatBlocks['block']>[number];

export interface SeatOption {
  labelFormat: string | number;
  /** The numbers of seats, joined with "|". */
  value: string;
  /**
   * The position in SEAT_RANGES, from 0 for two seats to 3 for seven to ten.
   */
  rangeIndex: number;
}

export interface BuyInOption {
  labelFormat: string;
  /** The stake, or the buy-in of a tournament. */
  value: number;
  /**
   * The stake times the multiplier, rounded to 4 decimals. `value` stays unmultiplied because it
   * is the key for `seats` and `maxPrizes`.
   */
  amount: number;
}

/** The player's choices. A list is only set if it offers something. */
export interface WizardOptions {
  limit?: { value: string }[];
  game?: { value: string }[];
  buyIn?: BuyInOption[];
  maxGames?: { label: number; value: number }[];
  /** By stake, or under "SIMPLE" if the player can't choose a stake. */
  seats: Record<string, ArrayCollection<SeatOption>>;
  /**
   * By stake, without an entry if no prize was found for it.
   */
  maxPrizes: Record<string, number>;
}

export interface WizardConfig {
  id: string;
  walletType: string;
  /**
   * 1 if the wizard has no valid multiplier.
   */
  buyinMultiplier: number;
  choose: string[];
  isTournaments: boolean;
  /** Set if the games are open-face games. */
  chinese?: true;
  options: WizardOptions;
  source: QuickSeatWizard;
}

/** Fills the list with the blocks that the player can use. */
function parseQuickSeatBlocks(
  { block: blocks = [] }: Pick<QuickSeatBlocks, 'block'>,
  serverUrl: string,
  provider: ArrayCollection<QuickSeatBlock>,
): void {
  const games = LobbyServices.games.value;
  // The list stays locked until it is refilled, so leave the loop with continue and not with
  // return.
  provider.lock();
  provider.removeAll();
  for (const source of blocks) {
    // The copy keeps the changes to the game and the banner out of the source record.
    const block = { ...source };
    if (block.game) {
      const supported = block.game.split('|').filter(game => games.isGameSupported(game));
      block.game = supported.join('|');
    }
    // A block whose games were all filtered out now has an empty text and is dropped here, unless
    // it is a link.
    if (!block.bannerUrl || (!block.game && block.type !== QuickSeatTypes.LINK)) continue;
    if (block.bannerUrl.startsWith('/')) block.bannerUrl = serverUrl + block.bannerUrl;
    provider.addItem(block);
  }
  provider.unlock();
}

/**
 * Numbers outside 2 to 10 belong to no range and are ignored.
 */
const SEAT_RANGES = [[2], [3, 4, 5], [6], [7, 8, 9, 10]] as const;
const LAST_RANGE = SEAT_RANGES.length - 1;

function labelOfSeats(counts: readonly number[], rangeIndex: number): string | number {
  const [smallest] = counts;
  if (rangeIndex === LAST_RANGE) return smallest === 10 ? '10' : `${smallest}+`;
  // [4, 5] gives "4-5", and [3, 5] gives "3-5" although 4 isn't offered; the option's value keeps
  // the exact numbers. The list must not be empty.
  return counts.length > 1 ? `${smallest}-${counts.at(-1)}` : smallest!;
}

/** Groups numbers of seats into ranges. */
function parseSeats(seats: readonly string[]): ArrayCollection<SeatOption> {
  // Text that isn't a number becomes NaN, which matches no count.
  const offered = seats.map(Number);
  const options = SEAT_RANGES.flatMap((range, rangeIndex) => {
    const counts = range.filter(count => offered.includes(count));
    return counts.length
      ? { labelFormat: labelOfSeats(counts, rangeIndex), value: counts.join('|'), rangeIndex }
      : [];
  });
  return new ArrayCollection(options);
}

const ANY_STAKE = 'SIMPLE';
/** With these choices, the seats depend on the stake. */
const STAKE_CHOICES = ['STAKES', 'TOURNAMENT_BUY_IN_COST'];
const STAKES = ['highStake', 'buyIn', 'pointScore'] as const;

/**
 * Without maxPlayers, the part after the slash counts: "1/9" gives "9". Text without a slash gives
 * undefined, and the item then adds no seats.
 */
const seatsOf = ({ maxPlayers, seats }: QuickSeatItem): string | undefined =>
  Number.isNaN(maxPlayers) ? seats.split('/')[1] : String(maxPlayers);

/**
 * Keeps the order of first appearance and drops empty and missing texts.
 */
const distinct = (texts: readonly (string | undefined)[]): { value: string }[] =>
  [...new Set(texts)].flatMap(value => (value ? { value } : []));

function parseQuickSeatWizardConfig(wizard: QuickSeatWizard): WizardConfig {
  const { id, walletType, maxGames } = wizard;
  const buyinMultiplier = Number.isNaN(wizard.buyinMultiplier) ? 1 : wizard.buyinMultiplier;
  const choose = wizard.choose.split('|');
  const items = wizard.singleTables ?? wizard.tournaments ?? [];
  const dependsOnStake = STAKE_CHOICES.some(choice => choose.includes(choice));
  const buyIns: BuyInOption[] = [];
  const maxPrizes: Record<string, number> = {};
  const seats: Record<string, string[]> = { [ANY_STAKE]: [] };
  const seen = new Set<string>();
  let chinese = false;

  for (const item of items) {
    for (const kind of STAKES) {
      const stake = item[kind];
      // The kind is part of the key, so a highStake of 2 and a buyIn of 2 are separate options,
      // though they share the seats under 2.
      if (stake === undefined || seen.has(`${kind} ${stake}`)) continue;
      seen.add(`${kind} ${stake}`);
      chinese ||= kind === 'pointScore';
      const amount = BigMath.round(BigMath.multiply(stake, buyinMultiplier), 4);
      // Points are shown as they are, since the multiplier only applies to the amount.
      const shown = kind === 'pointScore' ? stake : amount;
      buyIns.push({ labelFormat: `{currency|${shown}|${walletType}}`, value: stake, amount });
      // Another kind may have created this list already, and a new one would lose its seats.
      seats[stake] ??= [];
      if (item.maxPrize !== undefined) maxPrizes[stake] ||= item.maxPrize;
    }
    const count = seatsOf(item);
    if (!count) continue;
    // A missing stake turns into the key "undefined", which has no list and is passed over. The
    // number then goes to the first list that doesn't have it yet.
    const keys = dependsOnStake ? [item.pointScore, item.highStake, item.buyIn] : [ANY_STAKE];
    const lists = keys.map(key => seats[String(key)]);
    lists.find(list => list && !list.includes(count))?.push(count);
  }

  const limits = distinct(items.map(({ limit }) => limit));
  const games = distinct(items.map(({ game }) => game));
  // The end is exclusive, so a limit of 2 gives 1 and 2, and 0 gives an empty list. NaN fails the
  // comparison and counts as 1.
  const counts = MathQV.arrayFromTo(1, (maxGames <= MOST_GAMES ? maxGames : 1) + 1);
  return {
    id,
    walletType,
    buyinMultiplier,
    choose,
    isTournaments: !!wizard.tournaments,
    ...(chinese && { chinese }),
    options: {
      ...(limits.length && { limit: limits }),
      ...(games.length && { game: games }),
      ...(buyIns.length && { buyIn: buyIns.toSorted((a, b) => a.value - b.value) }),
      ...(counts.length && { maxGames: counts.map(value => ({ label: value, value })) }),
      seats: Object.fromEntries(Object.entries(seats).map(([stake, list]) => [stake, parseSeats(list)])),
      maxPrizes,
    },
    source: wizard,
  };
}

/** Returns the id if there is nothing to choose, so that the game can be opened immediately. */
function parseSimpleResult({ id, options }: WizardConfig): { id: string } | null {
  // Lists only exist if they have entries, so even a list with one entry is a choice. `seats`
  // always has its SIMPLE entry, hence the comparison with 1.
  const hasChoice = Object.values(options).some(
    option => Array.isArray(option) || Object.keys(option as object).length > 1,
  );
  return hasChoice ? null : { id };
}

/** Prepares the lobby's quick seats. */
export const QuickSeatParser = {
  parseQuickSeatBlocks,
  parseQuickSeatWizardConfig,
  parseSeats,
  parseSimpleResult,
};

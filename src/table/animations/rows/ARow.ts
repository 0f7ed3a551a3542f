import { gsap } from 'gsap';
import { CardConstants } from '../../../controls/cards/CardConstants';
import { CardsPool } from '../../../controls/cards/CardsPool';
import type { MobileCard } from '../../../controls/cards/MobileCard';
import { EventCaller } from '../../../core/events/EventCaller';
import { Interfaces } from '../../../core/events/Interfaces';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { Resolution } from '../../../display/stage/Resolution';
import type { CardRecord } from '../../../net/parsers/table/GameStateDataParser.actions';
import { isInstant } from '../../contracts/animationTable';
import type { PokerCardStack } from '../../pieces/PokerCardStack';
import type { RowPlay } from '../../seats/PokerSeatCardStack';

export const isAmong = (card: MobileCard, records: readonly CardRecord[]): boolean =>
  records.some(({ value }) => value.toLowerCase() === card.value);

export const findCard = (row: PokerCardStack, record: CardRecord): MobileCard | undefined =>
  row.cards.findLast(card => isAmong(card, [record]));

/** Returns the x position of a slot. It is different for open cards and card backs. */
export const slotX = (
  row: PokerCardStack,
  card: MobileCard,
  slot: number,
  length: number,
  step = 0,
): number =>
  card.value === CardConstants.BACK ? row.getBackPaddingX(slot, length) : row.getPaddingX(slot, length, step);

/** Adds a card at the end of a row, without moving the others. */
export function appendCard(row: PokerCardStack, value: string, state = ''): MobileCard {
  const card = Object.assign(CardsPool.create(row.theme), { value, state, size: row.cardSize });
  card.fastRender();
  row.cards.push(card);
  return row.addChild(card);
}

export function removeCard(row: PokerCardStack, card: MobileCard | undefined): void {
  if (!card || !row.cards.includes(card)) return;
  row.cards.splice(row.cards.indexOf(card), 1);
  CardsPool.destruct(card);
}

/** Base class for animations of a seat's card row. Each has one timeline at a time. */
export abstract class ARow extends EventCaller {
  private timeline: gsap.core.Timeline | undefined;

  abstract play(data: RowPlay): void;

  override destructor(): void {
    this.timeline?.kill();
    super.destructor();
  }

  stop(): void {
    this.timeline?.kill();
    this.timeline = undefined;
  }

  protected get instant(): boolean {
    return isInstant(PokerSettings.PERFORMANCE_CARDS_PLAYER_ANIMATION);
  }

  /** Starts a new timeline and stops the previous one. */
  protected startTimeline(vars: gsap.TimelineVars = {}): gsap.core.Timeline {
    this.timeline?.kill();
    this.timeline = gsap.timeline(vars);
    Resolution.registerAnimation(this.timeline);
    return this.timeline;
  }
}

Interfaces.mark(ARow, 'ISeatAnimation');

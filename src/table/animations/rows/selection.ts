// Common functions for raising and lowering a row.
import { gsap } from 'gsap';
import { MobileCard } from '../../../controls/cards/MobileCard';
import { CardSetting } from '../../../core/settings/CardSetting';
import { HitArea } from '../../../display/objects/HitArea';
import { Resolution } from '../../../display/stage/Resolution';
import type { PokerCardStack } from '../../pieces/PokerCardStack';

/** Distance between raised cards. */
export const CARD_GAP = 4;

/**
 * Returns a zero size if none is known. For an unknown new size, AShowSelectCards then falls back
 * to a scale of 1.
 */
export const sizeOf = (row: PokerCardStack, size: string) =>
  MobileCard.getDefaultCardSize(size, CardSetting.face(row.theme)) ?? { width: 0, height: 0 };

/**
 * Kills the card's running tweens first, so that a raise and a lowering don't both change its
 * position.
 */
export function moveCard(card: MobileCard, vars: gsap.TweenVars): void {
  gsap.killTweensOf(card);
  Resolution.registerAnimation(gsap.to(card, vars));
}

/**
 * The coordinates are local to the row, so y is negative for raised cards. `clickable` is read
 * once, at the time of the call.
 */
export function setHitArea(row: PokerCardStack, x: number, y: number, width: number, height: number): void {
  row.hitArea = Object.assign(new HitArea(x, y, width, height), { interactive: row.clickable });
}

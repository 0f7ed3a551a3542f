// What an open-face seat and the animations of its cards tell each other.
import type { MobileCard } from '../controls/cards/MobileCard';
import type { LaidCard, Row } from './placement/CardGrid';

/** The place of a card, in the units of its seat. */
export interface Spot {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface CardsRequest {
  readonly seatIndex: number;
  /** Five rows each, of the same shape. */
  readonly cards: readonly Row<MobileCard>[];
  readonly positions: readonly (readonly Spot[])[];
  /** The move is a short one. */
  readonly simpleSwap?: boolean;
  /** The spot of the card under the finger, which stays where it is. */
  readonly over?: Spot | undefined;
  readonly isCardSwitch?: boolean;
}

export interface DealRequest extends CardsRequest {
  readonly numberCards: number;
  readonly fantasy: boolean;
  readonly otherFantasy: boolean;
}

export interface RowSortRequest extends CardsRequest {
  readonly label: string | undefined;
  readonly board: number;
  readonly royalty: number;
}

export interface SwitchRequest {
  readonly seatIndex: number;
  readonly card: MobileCard;
  readonly position: Spot;
}

export interface LayoutRequest extends CardsRequest {
  readonly moveCards: readonly LaidCard<MobileCard>[];
  readonly removeCards: readonly { readonly card: MobileCard }[];
}

/** What an animation raises, for each card and at its end. */
export interface CardsReport extends Partial<Pick<RowSortRequest, 'label' | 'board' | 'royalty'>> {
  readonly action: string;
  readonly seatIndex?: number;
  readonly card?: MobileCard;
  readonly value?: string;
}

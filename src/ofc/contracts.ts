// Data that an open-face seat and its card animations exchange.
import type { MobileCard } from '../controls/cards/MobileCard';
import type { LaidCard, Row } from './placement/CardGrid';

/** Position and size of a card, in the coordinates of its seat. */
export interface Spot {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface CardsRequest {
  readonly seatIndex: number;
  /** Cards and their positions, in the same five rows. */
  readonly cards: readonly Row<MobileCard>[];
  readonly positions: readonly (readonly Spot[])[];
  /** True for a short animation. */
  readonly simpleSwap?: boolean;
  /** Position of the dragged card, which the animation must not move. */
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

/** Event of an animation, for each card and at the end. */
export interface CardsReport extends Partial<Pick<RowSortRequest, 'label' | 'board' | 'royalty'>> {
  readonly action: string;
  readonly seatIndex?: number;
  readonly card?: MobileCard;
  readonly value?: string;
}

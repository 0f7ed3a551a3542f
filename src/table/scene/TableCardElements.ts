/*
 * Collects the table elements for card animations under typed names, so that animations don't look
 * them up by string. The references are taken once, in the constructor, so the elements must be
 * registered before that. The casts check nothing at runtime.
 */
import type { Container } from 'pixi.js';
import type { SimpleSoundPlayer } from '../../assets/sound/SimpleSoundPlayer';
import { AppConfig } from '../../core/settings/AppConfig';
import type { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { TableElements } from '../contracts/markers';
import type { GameDetails } from '../contracts/tableInfo';
import type { BoardCardStack } from '../pieces/BoardCardStack';
import type { PokerCardStack } from '../pieces/PokerCardStack';
import type { PokerSeatMobile } from '../seats/PokerSeatMobile';
import type { TableSeatMobile } from '../seats/TableSeatMobile';
import type { PokerSeatsBuilder } from './PokerSeatsBuilder';

/** The elements of the table that card animations use. They belong to the table. */
export class TableCardElements<Seat extends TableSeatMobile = PokerSeatMobile> {
  readonly seats: readonly Seat[];
  readonly shuffler: Container;
  /**
   * Optional, so animations have to handle a table without it.
   */
  readonly foldCards: PokerCardStack | undefined;
  readonly dealerCards: BoardCardStack;
  readonly audioPlayer: SimpleSoundPlayer;
  readonly theme: string;

  /** `container` is the distributor. Moving cards are its children, and its size determines their speed. */
  constructor(
    readonly container: ComplexQVComponent,
    elements: TableElements,
    public gameDetails: GameDetails | undefined,
  ) {
    // Takes the array itself and not a copy. The builder changes it in place when the table is
    // rebuilt, so the animations see the current seats without new elements.
    this.seats = (elements.get('seatsBuilder') as PokerSeatsBuilder<Seat>).active;
    this.shuffler = elements.get('shuffler') as Container;
    this.foldCards = elements.get('foldCards') as PokerCardStack | undefined;
    this.dealerCards = elements.get('dealerCards') as BoardCardStack;
    this.audioPlayer = elements.get('audioPlayer') as SimpleSoundPlayer;
    this.theme = container.theme;
  }

  get foldPosition(): Container {
    return this.shuffler;
  }

  /**
   * Looked up at each access instead of being stored.
   */
  get config(): AppConfig | undefined {
    return AppConfig.instance(this.theme);
  }
}

/*
 * Extends the elements for cards with the chip stacks and the targets of chip movements. The pots
 * are expected on the table, while the other additions may be undefined and have to be checked by
 * the animations. The status of the game is public and writable because the distributor replaces
 * it when new information arrives.
 */
import type { Container } from 'pixi.js';
import type { IEventCaller } from '../../core/events/Interfaces';
import type { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { ITableContent, TableElements } from '../contracts/markers';
import type { GameDetails, GameStatus } from '../contracts/tableInfo';
import type { ChipStack } from '../pieces/ChipStack';
import type { PokerPotsBuilder } from './PokerPotsBuilder';
import { TableCardElements } from './TableCardElements';

/** The panel with the button to which the rake moves. */
export interface RakeTarget extends Pick<IEventCaller, 'addEvent' | 'removeEvent'> {
  readonly buttonOpen: Container | undefined;
  rakeAnimation(amount: number): void;
}

/** The elements of the table that chip animations use: those for cards, and the chip stacks. */
export class TableChipElements extends TableCardElements {
  readonly tableContent: ITableContent | undefined;
  readonly pots: PokerPotsBuilder;
  readonly rakeChips: ChipStack | undefined;
  readonly jpFeeChips: ChipStack | undefined;
  readonly interaction: Container | undefined;
  readonly buttonRakeStructure: Container | undefined;
  readonly gameSettingsPanelMobile: RakeTarget | undefined;

  constructor(
    container: ComplexQVComponent,
    elements: TableElements,
    gameDetails: GameDetails | undefined,
    public gameStatus: GameStatus | undefined,
  ) {
    super(container, elements, gameDetails);
    // The type parameter only names the expected type. An element of another class would not be
    // noticed here, only when it is used.
    const optional = <T>(name: string) => elements.get(name) as T | undefined;
    this.tableContent = optional('tableContent');
    this.pots = elements.get('pots') as PokerPotsBuilder;
    this.rakeChips = optional('dealerChipsStack');
    // Without a separate stack for the jackpot fee, this is the same object as `rakeChips`, so
    // clearing or moving one affects the other. If both are missing, it is undefined.
    this.jpFeeChips = optional('jackpotChipsStack') ?? this.rakeChips;
    this.interaction = optional('interaction');
    this.buttonRakeStructure = optional('buttonRakeStructure');
    this.gameSettingsPanelMobile = optional('gameSettings');
  }
}

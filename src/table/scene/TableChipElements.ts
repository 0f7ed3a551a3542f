import type { Container } from 'pixi.js';
import type { IEventCaller } from '../../core/events/Interfaces';
import type { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { ITableContent, TableElements } from '../contracts/markers';
import type { GameDetails, GameStatus } from '../contracts/tableInfo';
import type { ChipStack } from '../pieces/ChipStack';
import type { PokerPotsBuilder } from './PokerPotsBuilder';
import { TableCardElements } from './TableCardElements';

/** The panel whose button the rake flies to. */
export interface RakeTarget extends Pick<IEventCaller, 'addEvent' | 'removeEvent'> {
  readonly buttonOpen: Container | undefined;
  rakeAnimation(amount: number): void;
}

/** What chip animations work on: the same as those of cards, and the piles. */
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
    const optional = <T>(name: string) => elements.get(name) as T | undefined;
    this.tableContent = optional('tableContent');
    this.pots = elements.get('pots') as PokerPotsBuilder;
    this.rakeChips = optional('dealerChipsStack');
    this.jpFeeChips = optional('jackpotChipsStack') ?? this.rakeChips;
    this.interaction = optional('interaction');
    this.buttonRakeStructure = optional('buttonRakeStructure');
    this.gameSettingsPanelMobile = optional('gameSettings');
  }
}

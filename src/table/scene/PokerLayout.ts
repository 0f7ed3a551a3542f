/*
 * Adds the community board and the pots to the general table layout. Card size and padding of the
 * board depend on the orientation, the game and the number of boards, so they are fitted again
 * whenever one of the layout passes runs or the pots report another number of boards.
 */
import { XPath } from '../../core/xml/XPath';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Resolution } from '../../display/stage/Resolution';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { BoardCardStack } from '../pieces/BoardCardStack';
import { PokerPotsBuilder } from './PokerPotsBuilder';
import { TableLayout } from './TableLayout';

/** Layout of a poker table. Unlike an open-face table, it has a board. */
export class PokerLayout extends TableLayout {
  getLayoutId(): string {
    return 'PokerTable';
  }

  override create(): void {
    const { board } = this;
    if (board) board.stackLength = this.owner.net?.details.gameType === 'POKER3X4' ? 4 : 5;
    super.create();
    // The pots send this event when their number of boards changes. The destructor removes it with
    // the same method and context.
    this.pots?.addEvent(SimpleCall.ENABLER, this.fitBoard, this);
  }

  override destructor(): void {
    this.pots?.removeEvent(SimpleCall.ENABLER, this.fitBoard, this);
    super.destructor();
  }

  override updateTableLayout(): void {
    super.updateTableLayout();
    // Must follow the base method, which works out the `gameId` that is part of the rectangle's
    // path.
    this.fitBoard();
  }

  override updateTreeLayout(): void {
    // Runs before the new tree is created, so the tree starts with the fitted board.
    this.fitBoard();
    super.updateTreeLayout();
  }

  private get board(): BoardCardStack | undefined {
    return this.owner.element('dealerCards', BoardCardStack);
  }

  private get pots(): PokerPotsBuilder | undefined {
    return this.owner.element('pots', PokerPotsBuilder);
  }

  /**
   * Uses smaller cards on the board if the layout requires it, for example with many seats or three boards.
   */
  private fitBoard(): void {
    // A portrait table with the id OMAHA_6 reads "PORTRAIT_OMAHA_6.board". With three boards it
    // tries "PORTRAIT_OMAHA_6.boards3" first and falls back to the plain name.
    const path = `${Resolution.orientation.toUpperCase()}_${this.gameId}.board`;
    const [board, source] = [this.board, TreeLayout.getSource(this.owner.theme)];
    const rect = source?.getRect(path + (this.pots?.boards === 3 ? 's3' : '')) ?? source?.getRect(path);
    if (!board || !rect) return;
    board.cardSize = XPath.string(rect, '@cardSize', board.cardSize);
    board.paddingRight = XPath.number(rect, '@padding', board.paddingRight);
  }
}

import { CardConstants } from '../../controls/cards/CardConstants';
import type { MobileCard } from '../../controls/cards/MobileCard';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { INode } from '../../core/xml/INode';
import type { ClickData } from '../../display/objects/ClickData';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import type { CardRecord } from '../../net/parsers/table/GameStateDataParser.actions';
import { CardStackAnimationType } from '../contracts/CardStackAnimationType';
import { SeatConstants } from '../contracts/SeatConstants';
import { PokerSeatCardStack } from './PokerSeatCardStack';

const { STATE_SELECTED_SHADOW: SELECTED, STATE_ENABLE: NOT_SELECTED } = CardConstants;

/**
 * The player's cards in games where some are changed or burned. The row rises, the player selects cards, and
 * "cards" reports them.
 */
export class PokerSelectionCardStack extends PokerSeatCardStack {
  isChangeCardMode = false;
  /** True if the player selects one card to burn. */
  isBurnCards = false;
  /** Maximum number of selected cards if none is burned. */
  countDiscardCard = 0;
  /** Called when the row rises or goes down. */
  onRaised: (raised: boolean) => void = () => {};
  private _raised = false;
  private readonly selecting = new Subscriptions(this);

  constructor(animationTable?: INode) {
    super(animationTable);
    this.addEvent(MouseCall.CLICK, this.eventListenerRow, this);
  }

  override destructor(): void {
    this.selecting.clear();
    super.destructor();
  }

  private get raised(): boolean {
    return this._raised;
  }

  private set raised(value: boolean) {
    if (value === this._raised) return;
    this._raised = value;
    this.onRaised(value);
  }

  show(): void {
    if (this.raised) return;
    this.raised = this.clickable = true;
    this.selecting.on(Resolution.stage, { [MouseCall.CLICK]: this.eventListenerStage });
    for (const card of this.cards) this.selecting.on(card, { [MouseCall.CLICK]: this.eventListenerCard });
    this.playAnimation(CardStackAnimationType.A_SHOW_SELECT_CARDS);
  }

  hide(clearSelection = false): void {
    // The row may already be down, and still have a selection.
    if (clearSelection) this.disableSelectCardsEvents();
    if (!this.raised) return;
    this.raised = false;
    this.selecting.clear();
    this.playAnimation(CardStackAnimationType.A_HIDE_SELECT_CARDS);
  }

  disableSelectCardsEvents(): void {
    this.selecting.clear();
    for (const card of this.cards) card.state = '';
  }

  override clear(): void {
    this.raised = false;
    this.selecting.clear();
    super.clear();
  }

  getMineSelectedCards(): CardRecord[] {
    return this.cards.flatMap(({ state, value }, id) => (state === SELECTED ? [{ id, value }] : []));
  }

  getNumSelectedCards(): number {
    return this.getMineSelectedCards().length;
  }

  removeAllSelectionStates(): void {
    for (const card of this.cards) card.state = NOT_SELECTED;
  }

  override drawLayout(): void {
    super.drawLayout();
    if (this.raised) this.playAnimation(CardStackAnimationType.A_SHOW_SELECT_CARDS, { instantly: true });
  }

  private eventListenerRow(): void {
    if (this.isChangeCardMode) this.show();
  }

  private eventListenerStage(_type: string, _target: unknown, { currentTarget }: ClickData): void {
    if (!this.isChangeCardMode || DisplayUtils.objectContained(currentTarget, this)) return;
    this.hide();
    // The player must burn a card. The report allows a message if they press the button too early.
    if (this.isBurnCards && !this.getNumSelectedCards()) this.reportSelection();
  }

  private eventListenerCard(_type: string, card: MobileCard): void {
    const wasSelected = card.state === SELECTED;
    if (this.isBurnCards) this.removeAllSelectionStates();
    if (wasSelected) card.state = NOT_SELECTED;
    else if (this.isBurnCards || this.getNumSelectedCards() < this.countDiscardCard) card.state = SELECTED;
    this.reportSelection();
  }

  private reportSelection(): void {
    this.callEvent(SeatConstants.ACTION_CARDS, this.getMineSelectedCards());
  }
}

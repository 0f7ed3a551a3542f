/*
 * Shows a payment method for one purchase, with its price taken directly from the option. The base
 * class positions the price and calls placeTexts, which stacks the two remaining texts.
 */
import { hasEnough, type PaymentOption } from '../../table/dialogs/payments';
import { middle } from '../widgetParts';
import { amountText, availableText, PaymentCell, titleText, type PaymentTexts } from './PaymentCell';

/** Payment method for a rebuy or an add-on. The available amount is below its name. */
export class RebuyCell extends PaymentCell {
  protected isPayable(option: PaymentOption): boolean {
    return hasEnough(option, 1);
  }

  protected textsOf(option: PaymentOption): PaymentTexts {
    return {
      title: titleText(option),
      available: availableText(option),
      cost: amountText(option, option.value),
    };
  }

  protected get formats(): PaymentTexts {
    // Disabled wins over selected, so a selected row that can't be paid for still looks disabled.
    const suffix = !this.enabled ? 'Disabled' : this.selected ? 'Selected' : '';
    return { title: `title${suffix}`, available: `available${suffix}`, cost: `rebuyCost${suffix}` };
  }

  protected placeTexts(x: number, room: number, gap: number): void {
    const { _title: title, _available: available } = this;
    for (const field of [title, available]) {
      field.maxWidth = room;
      field.redraw();
    }
    // Both texts and the gap are centred as one block: heights 20 and 16 with a gap of 4 count as
    // 40.
    const top = middle(this.height, title.height + gap + available.height);
    title.setPosition(x, top);
    available.setPosition(x, top + title.height + gap);
  }
}

/*
 * Joins the shared picker button to an emoji panel and places the panel and its backdrop.
 */
import { EmojisPanel } from './EmojisPanel';
import { PickerButton } from './PickerButton';

/** Button that opens the emoji picker. */
export class EmojisButton extends PickerButton<EmojisPanel> {
  constructor() {
    super(new EmojisPanel(), 'emojisItemsPanelBg');
  }

  protected arrange(width: number, height: number, backdropHeight: number): [number, number] {
    // Must come first, because the panel's height below depends on the row length.
    this.panel.setEmojisInRow(width);
    // Both tops are measured from the bottom edge: height 600 and backdrop 150 give 450.
    return [height - this.panel.getPanelHeight() - this.pixels('bottomOffset'), height - backdropHeight];
  }
}

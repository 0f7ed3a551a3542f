/*
 * Adapts a dialog to a text with a row of buttons. `prepareButtons` turns records into rows with a
 * skin, and the hotkey handler and `drawLayout` read such rows back from `params.buttons`. The
 * skin decides where a button stands, while `positive` decides which action the main key raises.
 * Opening the dialog scrolls the text back to the top and plays a sound.
 */
import { AudioPlayer } from '../../assets/sound/AudioPlayer';
import { PokerSounds } from '../../assets/sound/PokerSounds';
import { CompositeCollection } from '../../composite/component/CompositeCollection';
import { CompositeText } from '../../composite/component/CompositeText';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { EventsUtils } from '../../display/input/EventsUtils';
import { HotkeyCoreAction } from '../../display/input/HotkeyCore';
import type { HotkeyData } from '../../display/input/Hotkeys';
import type { ActionData } from '../../display/objects/ActionSupport';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { CompositeDialog } from './CompositeDialog';
import { ScrolledText } from './ScrolledText';

interface ButtonRecord {
  readonly labelFormat: string;
  readonly action: string;
  readonly positive?: boolean | undefined;
  readonly negative?: boolean;
}

interface ButtonRow extends ButtonRecord {
  readonly specialSkin: string;
}

const BUTTON_SKIN = 'buttonDialog';
const POSITIVE_BUTTON_SKIN = 'buttonDialogAccept';
const NEGATIVE_BUTTON_SKIN = 'buttonDialogRemove';
/** Order from left to right, with the main button at the end. */
const SKIN_ORDER = [BUTTON_SKIN, NEGATIVE_BUTTON_SKIN, POSITIVE_BUTTON_SKIN];

/** Dialog for messages, warnings, errors and questions. Every action contains the id of its question. */
export class CompositeDialogMessage extends CompositeDialog {
  static readonly BUTTON_SKIN = BUTTON_SKIN;
  static readonly POSITIVE_BUTTON_SKIN = POSITIVE_BUTTON_SKIN;
  static readonly NEGATIVE_BUTTON_SKIN = NEGATIVE_BUTTON_SKIN;

  override build(): void {
    super.build();
    const text = this.element('message', CompositeText);
    if (text) this.element('messageView', ScrolledText)?.hold(text);
  }

  override prepareForOpen(): void {
    super.prepareForOpen();
    const view = this.element('messageView', ScrolledText);
    if (view) view.vPosition = 0;
    AudioPlayer.play(PokerSounds.SOUND_SYSTEM_MESSAGE);
  }

  override eventListenerHotkey(type: string, target: unknown, data: HotkeyData): void {
    super.eventListenerHotkey(type, target, data);
    // The base handler has run by now and may have stopped the event. Checking this afterwards
    // keeps one key press from raising a second action.
    if (data.action !== HotkeyCoreAction.MAIN_ACTION || EventsUtils.propagationStopped(data)) return;
    // The dialog may belong to a table that is not visible.
    if (!DisplayUtils.isOnVisible(this)) return;
    // With several positive rows the last one wins, which `drawLayout` also places at the far
    // right.
    this.raiseByHotkey(this.rows.findLast(row => row.positive)?.action, data);
  }

  override prepareActionData(data: ActionData): ActionData {
    return Object.assign(super.prepareActionData(data), { question: this.params.question });
  }

  prepareButtons(records?: readonly ButtonRecord[]): ArrayCollection<ButtonRow> {
    const rows = records?.map(({ labelFormat, action, positive, negative }) => {
      // `positive` wins if a record sets both flags.
      const specialSkin = positive ? POSITIVE_BUTTON_SKIN : negative ? NEGATIVE_BUTTON_SKIN : BUTTON_SKIN;
      return { specialSkin, action, positive, labelFormat };
    });
    return new ArrayCollection<ButtonRow>(rows);
  }

  /** Adds "event:" to links, so that listeners can handle them before their addresses are opened. */
  prepareMessage(text?: string): string {
    // The optional group consumes an existing prefix, so a text that is prepared twice doesn't end
    // up with "event:event:".
    return text?.replace(/<a\s+href="(?:event:)?/gi, '<a href="event:') ?? '';
  }

  /** Divides the area of the element "buttonRow" evenly between the buttons. */
  override drawLayout(): void {
    super.drawLayout();
    const place = this.view('buttonRow');
    const buttons = this.element('buttons', CompositeCollection)?.items;
    if (!place || !buttons) return;
    const gap = this.getStyle<number>('buttonGap') ?? 0;
    const { rows } = this;
    const rank = (index: number) => SKIN_ORDER.indexOf(rows[index]!.specialSkin);
    // There is one gap fewer than there are buttons, so a gap is added before dividing. With a
    // width of 620, a gap of 20 and two rows, the step is 320 and the buttons are 300 wide, at
    // offsets 0 and 320.
    const step = (place.width + gap) / rows.length;
    // Sorts indexes and not rows, because `buttons[index]` must still belong to `rows[index]`. The
    // sort is stable, so equal skins keep their order. Accept, plain and remove give the indexes
    // 1, 2, 0.
    for (const [column, index] of [...rows.keys()].toSorted((a, b) => rank(a) - rank(b)).entries()) {
      buttons[index]?.setSize(Math.round(step - gap), place.height);
      buttons[index]?.setPosition(place.x + Math.round(column * step), place.y);
    }
  }

  private get rows(): ButtonRow[] {
    const { buttons } = this.params;
    return buttons instanceof ArrayCollection ? buttons.toArray() : [];
  }
}

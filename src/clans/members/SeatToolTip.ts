/*
 * Draws a tooltip with a row of buttons above the info and an optional note. The owner sets the
 * skin, style and minimum width before configuration, then calls prepare() for each player. That
 * sets which parts are visible, and drawLayout() stacks just those parts from top to bottom and
 * derives the tooltip's size from them. A pressed button or the back button raises an event, and
 * closing is left to the owner.
 */
import { LabelButton } from '../../controls/buttons/LabelButton';
import { EmoticonTextField } from '../../controls/symbols/EmoticonTextField';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Pixel } from '../../core/geometry/Pixel';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import type { BackTarget } from '../../display/input/BackList';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { QVTextField } from '../../text/field/QVTextField';

const MOST_BUTTONS = 3;
const NOTE_MAX_HEIGHT = 100;

/**
 * Button texts by action. An action that is missing here gets an empty text.
 */
const LOCALES: Partial<Record<string, string>> = {
  playerNote: '{locale|STR_PLAYER_CONTEXT_MENU_NOTES_SHORT}',
  addBuddies: '{locale|STR_PLAYER_CONTEXT_MENU_ADD_BUDDY}',
  removeBuddies: '{locale|STR_PLAYER_CONTEXT_MENU_REMOVE_BUDDY}',
  mutePlayer: '{locale|STR_PLAYER_CONTEXT_MENU_MUTE_PLAYER_MOBILE}',
  unmutePlayer: '{locale|STR_PLAYER_CONTEXT_MENU_UNMUTE_PLAYER_MOBILE}',
  memberAdd: '{locale|STR_CLANS_ACTION_ADD}',
  memberRemove: '{locale|STR_CLANS_ACTION_REMOVE}',
  memberKick: '{locale|STR_CLANS_ACTION_KICK}',
  memberSetRole: '{locale|STR_CLANS_ACTION_SET_ROLE}',
  memberLeave: '{locale|STR_CLANS_ACTION_LEAVE}',
};

/**
 * Tooltip about one player, with up to three buttons, the player's data and the viewer's note. Raises the
 * buttons' "action", and "cancel" for the back button.
 */
export class SeatToolTip extends ComplexQVComponent implements BackTarget {
  /** First part of its skins' names. */
  skin = '';
  /** Minimum width. */
  size = 0;
  focused = false;

  private readonly _background = new Background();
  private readonly _infoSeparator = new Background();
  private readonly _noteSeparator = new Background();
  private readonly _note = Object.assign(new QVTextField(), { format: 'toolTipNote.note' });
  private readonly _info = Object.assign(new EmoticonTextField(), {
    format: 'toolTipNote.info',
    useEmoticons: true,
    useCards: true,
    useServiceIcons: true,
  });
  /**
   * Created once and reused: prepare() gives them new actions and hides the spare ones.
   */
  private readonly _buttons = Array.from({ length: MOST_BUTTONS }, () => new LabelButton());

  constructor() {
    super();
    this.visible = false;
  }

  get temporary(): boolean {
    return true;
  }

  back(): void {
    this.callEvent(SimpleCall.CANCEL);
  }

  override configurate(): void {
    super.configurate();
    // The skin is a prefix, so it must be set by now. With "toolTip" the parts use "toolTipMain",
    // "toolTipSeparator" and "toolTipButton".
    const { skin, style } = this;
    Object.assign(this._background, { style, skin: `${skin}Main`, clickable: true });
    this.addElement(this._background);
    for (const separator of [this._infoSeparator, this._noteSeparator]) {
      this.addElement(Object.assign(separator, { skin: `${skin}Separator`, clickable: true }));
    }
    for (const field of [this._note, this._info]) {
      this.addElement(Object.assign(field, { isAutoSize: true, clickable: false }));
    }
    for (const button of this._buttons) {
      // The icon and the blank text are placeholders until prepare() sets those of a real action.
      Object.assign(button, { style, skin: `${skin}Button`, icon: `${skin}_playerNote`, labelFormat: ' ' });
      button.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
      this.addElement(button);
    }
  }

  /** The note and the info are label templates. */
  prepare(note: string, info: string, actions: readonly string[]): void {
    // There is no button for a fourth action, so it throws before anything is changed.
    if (actions.length > MOST_BUTTONS) throw new Error('Max 3 buttons!');
    Object.assign(this._note, { labelFormat: note, visible: !!note });
    Object.assign(this._info, { labelFormat: info, visible: !!info });
    // Button n shows action n. With two actions the third button finds undefined and is hidden.
    this._buttons.forEach((button, at) => {
      const action = actions[at];
      button.visible = !!action;
      if (action)
        Object.assign(button, { action, icon: `${this.skin}_${action}`, labelFormat: LOCALES[action] ?? '' });
    });
    // This line divides the buttons from the info, so it isn't needed without buttons.
    this._infoSeparator.visible = actions.length > 0;
    this._noteSeparator.visible = !!note;
    this.drawLayout();
  }

  getOutsidePadding(): PixelPadding | undefined {
    return this._configurator?.padding('outsidePadding', PixelPadding.ZERO);
  }

  setPopoutDirection(): void {}

  /**
   * Does nothing until there is a configurator to read the sizes from. Relies on the visible flags
   * that prepare() sets.
   */
  override drawLayout(): void {
    const style = this._configurator;
    if (!style) return;
    const around = this.paddingOf('paddingButtons');
    const info = this.paddingOf('paddingInfo');
    const note = this.paddingOf('paddingNote');
    const [buttonWidth, buttonHeight] = this.sizeOf('sizeButtons');
    const separatorHeight = this.conv(style.pixel('separatorHeight', new Pixel('0')));
    const buttons = this._buttons.filter(button => button.visible);
    // Width of all buttons with gaps between them, but none after the last. Three buttons of 70
    // with a gap of 10 take 3 * 80 - 10 = 230.
    const span = buttons.length * (buttonWidth + around.gap) - around.gap;
    // With paddings of 10, those 230 need 250. Fewer buttons need less, and the minimum width
    // takes over.
    const width = Math.max(this.size, span + around.left + around.right);

    buttons.forEach((button, at) => {
      // Centres the row. In a width of 250, three such buttons start at 10, 90 and 170, and a
      // single one at 90.
      button.setPosition(Math.round((width - span) / 2 + at * (buttonWidth + around.gap)), around.top);
      button.setSize(buttonWidth, buttonHeight);
    });
    // The top edge of the next part. The two helpers below draw at y and then move it down, so the
    // order of their calls is the order on screen.
    let y = buttons.length ? around.top + buttonHeight + around.bottom : 0;
    const rule = (separator: Background) => {
      separator.setSize(width, separatorHeight);
      separator.setPosition(0, y);
      y += separatorHeight;
    };
    const write = (field: QVTextField, { top, left, right }: typeof info) => {
      field.minWidth = field.maxWidth = width - left - right;
      field.setPosition(left, y + top);
      // The field sizes itself to its text, so it is redrawn at the new width before its height is
      // read.
      field.forceRedraw(true);
      y += top + field.height;
    };
    if (this._infoSeparator.visible) rule(this._infoSeparator);
    write(this._info, info);
    if (this._note.visible) {
      y += info.gap;
      rule(this._noteSeparator);
      // Limits a long note, so that it can't stretch the tooltip without end.
      this._note.maxHeight = NOTE_MAX_HEIGHT;
      write(this._note, note);
    }
    // Closes the layout below the last text, be it the info or the note.
    y += info.bottom;
    this._background.setSize(Math.floor(width), Math.floor(y));
    this.renderSize(width, y);
  }

  private eventListenerAction(type: string, button: LabelButton, data: ActionData): void {
    // Passes the event on under the same type, so the owner listens to the tooltip and not to its
    // buttons.
    this.callEvent(type, ActionSupport.recallAction(data, button));
  }
}

// TypeScript's interfaces don't exist at run time, so the class is marked with their names.
Interfaces.mark(SeatToolTip, 'IFocused', 'IPopoutComponent');

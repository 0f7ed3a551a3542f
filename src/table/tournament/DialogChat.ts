/*
 * Builds a chat from a log, an input and three buttons, and switches it between a closed and an
 * opened state. The surrounding layout sets one rectangle for each state, and a change to either
 * places the content again in the current one. Messages enter through the log, while the player's
 * text leaves as an action event that carries a function to put it back. While the chat is open, a
 * listener on the stage closes it at a press outside. Skin, format, theme and style must be set
 * before `configurate`, which hands them to the parts.
 */
import type { Container } from 'pixi.js';
import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { LayoutRect } from '../../dialogs/window/LayoutRect';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { ChatMessagesList } from '../chat/ChatMessagesList';

export interface DialogChatLine {
  readonly level: string;
  /** Already escaped. */
  readonly simpleText: string;
  readonly me: boolean;
}

const MAX_CHARS = 500;

/**
 * Reports changes of position. The dialog's layout moves these bounds without changing the size of the chat.
 */
class Bounds extends LayoutRect {
  /**
   * `changed` runs after the new values are stored, because it reads them again from this object.
   */
  constructor(private readonly changed: () => void) {
    super();
  }

  override setSize(width: number, height: number): void {
    super.setSize(width, height);
    this.changed();
  }

  override setPosition(x: number, y: number): void {
    super.setPosition(x, y);
    this.changed();
  }
}

/**
 * Chat in a dialog that covers the table. Opens upwards to show more messages, and raises "action" with the
 * player's input.
 */
export class DialogChat extends ComplexQVComponent {
  static readonly LAYOUT = 'DialogChat';

  /**
   * Prefix for the skins of the parts: "chat" leads to "chatBg", "chatInput", "chatButtonSend" and
   * so on.
   */
  skin = '';
  format = '';
  /**
   * Both rectangles can change at any time, but just the one for the current state has an effect.
   */
  readonly openedBounds: LayoutRect = new Bounds(() => this.drawLayout());
  readonly closedBounds: LayoutRect = new Bounds(() => this.drawLayout());
  readonly background = new Background();
  readonly log = new ChatMessagesList();
  readonly input = new TextInput();
  readonly buttonOpen = new TButton();
  readonly buttonSend = new TButton();
  readonly buttonClose = new TButton();

  /**
   * Moved to the current rectangle in place of the component itself, which keeps its own position.
   */
  private readonly content = new Content();
  private _opened = false;

  get opened(): boolean {
    return this._opened;
  }

  get action(): string {
    return PokerActions.CHAT;
  }

  /**
   * Ignores the value. With a getter alone, an assignment would throw an error.
   */
  set action(_value: string) {}

  get enabled(): boolean {
    return true;
  }

  /**
   * Accepts and ignores assignments too, so the chat can't be disabled this way.
   */
  set enabled(_value: boolean) {}

  set lockToBottom(value: boolean) {
    this.log.lockToBottom = value;
  }

  override destructor(): void {
    // The stage outlives the chat and would go on calling it if it were destroyed while open.
    Resolution.stage?.removeEvent(MouseCall.DOWN, this.eventListenerPress, this);
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { skin, format, theme, style, content, input } = this;
    const add = <T extends Container>(part: T, name: string, values: Partial<T>) =>
      content.addChild(Object.assign(part, { name, theme }, values));
    // The values come last, so a button can override the shared ones.
    const addButton = (button: TButton, name: string, values: Partial<TButton>, act: () => void) =>
      add(button, name, { style, hideLabel: true, ...values }).addEvent(SimpleCall.ACTION, act);
    add(this.background, 'background', { skin: `${skin}Bg`, clickable: true });
    add(this.log, 'log', { style, cellSkin: `${skin}Cell`, clickable: false, stickToBottom: true });
    add(input, 'input', {
      skin: `${skin}Input`,
      format,
      maxChars: MAX_CHARS,
      emptyLabel: '{locale|STR_DIALOG_CHAT_HINT}',
    });
    const switching = { skin: `${skin}Button`, action: 'switch' };
    addButton(this.buttonOpen, 'buttonOpen', switching, () => this.show());
    const sending = { skin: `${skin}ButtonSend`, icon: `${skin}IconSend`, action: 'send' };
    addButton(this.buttonSend, 'buttonSend', sending, () => this.send());
    addButton(
      this.buttonClose,
      'buttonClose',
      { ...switching, icon: `${skin}IconClose`, visible: false },
      () => this.hide(),
    );
    input.addEvent(SimpleCall.COMPLETE, this.send, this);
    // Typing takes place in the closed state, so focusing the input closes an opened log.
    input.addEvent(SimpleCall.FOCUS, this.hide, this);
    this.addChild(content);
    // Created when all parts are in place. The call after it applies bounds that were set earlier,
    // when there was no layout to resize.
    this._layout = new TreeLayout(DialogChat.LAYOUT, this, theme);
    this.drawLayout();
  }

  show(): void {
    this.setOpened(true);
  }

  hide(): void {
    this.setOpened(false);
  }

  /**
   * Empties the chat for a new use, including a message that hasn't been sent.
   */
  renew(): void {
    this.hide();
    this.input.text = '';
    this.log.clear();
  }

  addMessages(lines: readonly DialogChatLine[]): void {
    for (const line of lines) this.log.addMessage(line);
    // Once for the whole batch, not for each line.
    this.invalidateProperties();
  }

  /**
   * Lets every message through.
   */
  messagesFilterFunction(): boolean {
    return true;
  }

  /** Does nothing, because the table shows the reason for a refused message. */
  inputError(): void {}

  updateSettings(): void {}

  override drawLayout(): void {
    const { x, y, width, height } = this._opened ? this.openedBounds : this.closedBounds;
    this.content.setPosition(x, y);
    // Bounds may change before `configurate` has created the layout.
    this._layout?.setSize(width, height);
  }

  private setOpened(opened: boolean): void {
    // Hiding is requested on each focus and each outside press, often when already closed.
    // Returning here avoids needless changes to the listener and layout.
    if (opened === this._opened) return;
    // The log takes clicks only while open. The open and close buttons replace each other.
    this._opened = this.log.opened = this.log.clickable = this.buttonClose.visible = opened;
    this.buttonOpen.visible = !opened;
    Resolution.stage[opened ? 'addEvent' : 'removeEvent'](MouseCall.DOWN, this.eventListenerPress, this);
    this.drawLayout();
  }

  private eventListenerPress(_type: string, _stage: unknown, { subTargets }: ClickData): void {
    // A press on any part of the chat has the chat among its targets and leaves it open.
    if (!subTargets.includes(this)) this.hide();
  }

  /** Sends the text unchanged. The request will escape it. */
  private send(): void {
    const message = this.input.text.trim();
    // Cleared before the event, so that a receiver can restore the text during the call. Input of
    // nothing but spaces is cleared too, but not sent.
    this.input.text = '';
    if (!message) return;
    // The dialog passes on a copy of the data. Therefore the receiver needs this function to restore the
    // text.
    const takeBack = () => void (this.input.text ||= message);
    // `takeBack` fills the input only if it is empty, so a message refused late doesn't overwrite
    // what the player has typed since.
    this.callEvent(SimpleCall.ACTION, { action: this.action, message, takeBack });
  }
}

Interfaces.mark(DialogChat, 'ITableChat', 'IActionElement', 'IEnableElement');

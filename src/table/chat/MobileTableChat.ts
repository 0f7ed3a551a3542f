/*
 * Shows the messages of a table log in a panel that a button opens and closes. Changes of the log
 * reach eventWatcherData, which puts the new lines in a queue. In an open chat, a timer or the end
 * of a scroll moves the queue to the list. In a closed chat, the lines only update the badge, and
 * show loads the newest ones from the log again. The last viewed id decides which lines are
 * unread. It is stored in the data service, so it doesn't depend on this object.
 */
import { gsap } from 'gsap';
import { KeyboardTButton } from '../../controls/inputs/KeyboardTButton';
import { StatusButton } from '../../controls/inputs/StatusButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { ScrollBarCall } from '../../controls/scrolling/ScrollBar';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { Delay } from '../../core/time/Delay';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { RootIdentifiers } from '../../data/dataRoots';
import { DataService } from '../../data/DataService';
import { Permissions } from '../../data/Permissions';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import type { LayoutNode } from '../../framework/layout/LayoutNode';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { DataKeyTable } from '../../net/vocabulary/keys/DataKeyTable';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { ChatMessageLevel, type ChatLine } from '../../sessions/table/chatlog/chatTexts';
import type { TableChatMessages } from '../../sessions/table/chatlog/TableChatMessages';
import type { ChatPanel } from '../game/elements';
import { ChatMessagesList } from './ChatMessagesList';
import { ChatSupport, type LevelFilter } from './ChatSupport';

/** Levels that count as unread, in ascending priority. */
const WARNINGS_LEVELS: readonly string[] = [ChatMessageLevel.PLAYER, ChatMessageLevel.ADMIN];
/**
 * Same order as WARNINGS_LEVELS, because _warningLevel is the index for both.
 */
const WARNING_ICONS = ['iconMenuChatPlayer', 'iconMenuChatAdmin'];
const ICON_NORMAL = 'iconMenuChatNormal';
/** The badge shows all higher numbers like this one. */
const MANY = 10;
const INPUT_NAME = 'chatInput';
const MAX_CHARS = 500;
/**
 * Counted from the latest change of the log, so a burst of messages is added together after it
 * ends.
 */
const QUEUE_MS = 200;
/**
 * In seconds, as gsap expects.
 */
const FADE_TIME = 0.08;

/**
 * Chat of a table, with a button that shows the number of unread messages. Raises "action" with the player's
 * message.
 */
export class MobileTableChat extends ComplexQVComponent implements ChatPanel {
  readonly temporary = true;
  // The layout uses these names.
  readonly background = new Background();
  readonly chatMessagesList = new ChatMessagesList();
  readonly buttonOpen = new StatusButton();
  /** Undefined if the player is not allowed to write. */
  input: TextInput | undefined;
  buttonSend: KeyboardTButton | undefined;
  skin = '';
  format = '';
  focused = false;

  private readonly _active = new Content();
  /**
   * These listeners stay until the chat is destroyed. Those in _whileOpen are removed each time
   * the chat closes.
   */
  private readonly _listening = new Subscriptions(this);
  private readonly _whileOpen = new Subscriptions(this);
  private _log: TableChatMessages | undefined;
  /** Messages from the log that are not yet in the list. */
  private _queue: ChatLine[] = [];
  private _queueTimer: Delay | undefined;
  private _filter: LevelFilter = {};
  /**
   * Index of the highest unread level, or -1 if nothing is unread.
   */
  private _warningLevel = -1;
  private _warningCount = 0;
  private _opened = false;

  override destructor(): void {
    if (this.destroyed) return;
    this._whileOpen.clear();
    this._listening.clear();
    this._queueTimer?.destructor();
    // Otherwise the fade would continue to change the panel after it was destroyed.
    gsap.killTweensOf(this._active);
    this._log = undefined;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { skin, style, chatMessagesList: list, buttonOpen, _active: active } = this;
    Object.assign(active, { visible: false, alpha: 0 });
    Object.assign(this.background, { skin: `${skin}Bg`, style, clickable: true });
    Object.assign(list, { name: 'chatLines', style, cellSkin: `${skin}Cell`, stickToBottom: true });
    Object.assign(buttonOpen, {
      name: 'buttonChat',
      style,
      skin: 'buttonMenu',
      statusSkin: 'buttonMenuCount',
    });
    list.action = 'restoreMessages';
    buttonOpen.action = SimpleCall.SWITCH;
    this.drawWarnings();
    this.addChild(active, buttonOpen);
    active.addChild(this.background, list);
    if (ClientPermissions.checkPermission(Permissions.USER_PERMISSION_WRITE_TO_GAME_CHAT)) this.createInput();
    this._listening.on(buttonOpen, { [SimpleCall.ACTION]: () => (this._opened ? this.hide() : this.show()) });
    // Messages that waited for the end of a drag are added at once, without another pause.
    this._listening.on(list, { [ScrollBarCall.STOP_SCROLLING]: this.flushQueue });
    // Must come before the log is read. The initial filter is empty, and would let messages of all
    // levels pass.
    this.updateSettings();
    this._layout ??= new TreeLayout('TableChat', this, this.theme);
    this.enableActiveNode();
    this.startDataWatcher(DataKeyTable.CHAT_MESSAGES, RootIdentifiers.NETWORK)?.release(true);
    // Reads a log that already exists. If there is none yet, this does nothing, and a later change
    // calls the method again.
    this.eventWatcherData();
  }

  get opened(): boolean {
    return this._opened;
  }

  get enabled(): boolean {
    return true;
  }

  set enabled(_value: boolean) {}

  set lockToBottom(value: boolean) {
    this.chatMessagesList.lockToBottom = value;
  }

  inputError(_message: string | undefined): void {}

  /** Updates the filter. Doesn't change messages that are already in the list. */
  updateSettings(): void {
    this._filter = ChatSupport.getMessageSettings();
  }

  /**
   * The log receives this object together with each request for messages. A level without an entry
   * in the filter is visible.
   */
  messagesFilterFunction({ level }: ChatLine): boolean {
    return this._filter[level] ?? true;
  }

  /**
   * A node without the attribute is used in both states. A node with openedState "true" is used
   * only while the chat is open.
   */
  override isLayoutEnabled(node?: LayoutNode): boolean {
    const data = node?.data;
    return (
      !data || !XPath.exists(data, '@openedState') || XPath.boolean(data, '@openedState') === this._opened
    );
  }

  // ---------------------------------------------------------------- messages

  override eventWatcherData(): void {
    const list = this.chatMessagesList;
    const log: TableChatMessages | undefined = this.getServiceData(DataKeyTable.CHAT_MESSAGES);
    if (!log) return;
    // After the log was cleared, its ids start at 0 again.
    const emptied =
      log.messageCount <= Math.max(log === this._log ? this.lastKnownId : -1, this.lastViewedId);
    // Five messages have the ids 0 to 4, so a count of 4 or less with a viewed id of 4 means that
    // the log was cleared. A log that is merely new to this object keeps the viewed id, so that
    // read messages don't count again.
    if (emptied || log !== this._log) {
      this._log = log;
      // Must come before the list is cleared. Clearing stops the scrolling, which calls
      // flushQueue, and the old lines would get into the empty list.
      this._queue = [];
      list.clear();
      // Must come after clear, which can leave the lock at "none". The list would then not follow
      // the new messages.
      list.lockToBottom = true;
      this.forgetWarnings();
      if (emptied) this.lastViewedId = -1;
    }
    // Waiting lines count as known, so they are not read from the log a second time.
    this.addMessages(log.getLastMessages(this.lastKnownId, list.messagesLimit, this));
  }

  addMessages(lines: readonly ChatLine[]): void {
    this._queue.push(...lines.map(ChatSupport.plain));
    if (this._opened) return this.startQueueTimer();
    // The list would remove older messages immediately.
    this._queue.splice(0, this._queue.length - this.chatMessagesList.messagesLimit - 1);
    // After the chat was closed, the list is empty and the log returns viewed messages again.
    // Their ids are not higher than this one, so they don't count.
    const viewed = this.lastViewedId;
    for (const { id, level } of lines) {
      const warning = id > viewed ? WARNINGS_LEVELS.indexOf(level) : -1;
      // A later message of a player doesn't replace the icon of an unread message from the
      // administrator.
      this._warningLevel = Math.max(this._warningLevel, warning);
      if (warning >= 0) this._warningCount++;
    }
    this.drawWarnings();
  }

  private get lastKnownId(): number {
    return this._queue.at(-1)?.id ?? this.chatMessagesList.lastMessageId;
  }

  private get lastViewedId(): number {
    return this.getServiceData(DataKeyTable.MOBILE_LAST_VIEWED_MESSAGE_ID) ?? -1;
  }

  private set lastViewedId(id: number) {
    DataService.setData(DataService.join(this.getDataRoot(), DataKeyTable.MOBILE_LAST_VIEWED_MESSAGE_ID), id);
  }

  /**
   * Replaces a running timer. With an empty queue it only stops it.
   */
  private startQueueTimer(): void {
    this._queueTimer?.destructor();
    if (this._queue.length) this._queueTimer = Delay.wait(QUEUE_MS, () => this.flushQueue());
  }

  private flushQueue(): void {
    const { chatMessagesList: list, _queue: lines } = this;
    const last = lines.at(-1);
    // The lines stay in the queue during a drag or a request for older messages, and the timer
    // tries again later.
    if (!last || list.restoring || list.isScrollingNow()) return this.startQueueTimer();
    this._queueTimer?.destructor();
    // Clear the queue first: adding a message stops the scrolling, which calls this method again.
    this._queue = [];
    this.lastViewedId = last.id;
    for (const line of lines) list.addMessage(line);
  }

  /**
   * Fills an empty list with the newest messages, and otherwise adds those before the first one.
   * An empty result must be passed on too, because it ends the request of the list.
   */
  private restoreOlder(): void {
    const list = this.chatMessagesList;
    const lines = this._log?.restoreMessages(list.firstMessageId, list.restoringMessagesCount, this) ?? [];
    list.restoreMessages(lines.map(ChatSupport.plain));
    // With no lines, the list may be empty. Its id -1 would then mark old messages as unread
    // again.
    if (lines.length) this.lastViewedId = list.lastMessageId;
  }

  private forgetWarnings(): void {
    this._warningLevel = -1;
    this._warningCount = 0;
    this.drawWarnings();
  }

  /**
   * Example: 13 unread messages give the status 10. The level -1 has no icon in the list, so the
   * normal one is used.
   */
  private drawWarnings(): void {
    this.buttonOpen.icon = WARNING_ICONS[this._warningLevel] ?? ICON_NORMAL;
    this.buttonOpen.status = Math.min(this._warningCount, MANY);
  }

  // ---------------------------------------------------------------- writing

  private createInput(): void {
    const { skin, style } = this;
    this.input = Object.assign(new TextInput(), {
      name: INPUT_NAME,
      style,
      skin: `${skin}Input`,
      maxChars: MAX_CHARS,
    });
    this.buttonSend = Object.assign(new KeyboardTButton(), {
      name: 'buttonSend',
      style,
      skin: `${skin}ButtonSend`,
      icon: `${skin}IconSend`,
      action: 'send',
      inputs: INPUT_NAME,
    });
    this._active.addChild(this.input, this.buttonSend);
  }

  /** Sends the text unchanged. The request will escape it. */
  private send(): void {
    if (!this.input?.text) return;
    // The listener sets `unsent` if the message could not be sent.
    const data = { action: PokerActions.CHAT_SEND, message: this.input.text.trim(), unsent: false };
    // The listener must set `unsent` during this call, because the next line reads it. A text of
    // spaces only is not sent, but is removed from the input. An unsent text comes back without
    // the spaces around it.
    if (data.message) this.callEvent(SimpleCall.ACTION, data);
    this.input.text = data.unsent ? data.message : '';
  }

  // ---------------------------------------------------------------- opening and closing

  show(): void {
    if (this._opened || !this._configured) return;
    const { chatMessagesList: list, _whileOpen: whileOpen } = this;
    if (list.lastMessageId < 0) {
      // The log contains these lines too, and restoreOlder reads them from there. If they stayed
      // in the queue, clearing the list would add them first.
      this._queue = [];
      list.clear();
      this.restoreOlder();
    }
    Resolution.back.add(this);
    // Runs when hide or the destructor clears the subscriptions, so the chat doesn't stay
    // registered for the back action.
    whileOpen.add(() => Resolution.back.remove(this));
    whileOpen.on(Resolution.stage, { [MouseCall.DOWN]: this.eventListenerStageDown });
    whileOpen.on(this.buttonSend, { [SimpleCall.ACTION]: this.send });
    whileOpen.on(this.input, { [SimpleCall.COMPLETE]: this.send });
    whileOpen.on(list, { [SimpleCall.ACTION]: this.restoreOlder });
    this.callEvent(SimpleCall.FOCUS);
    this.forgetWarnings();
    this.setOpened(true);
  }

  hide(): void {
    if (!this._opened) return;
    // This adds the waiting messages, so it must come before `clear`. Otherwise the list would not be empty,
    // and `show` would not load the older messages.
    this.chatMessagesList.interruptScrolling();
    this.chatMessagesList.clear();
    this._whileOpen.clear();
    this.input?.unfocus();
    this.callEvent(SimpleCall.UNFOCUS);
    this.callEvent(SimpleCall.MOVE, 0);
    this.setOpened(false);
  }

  back(): void {
    this.hide();
  }

  /**
   * The panel is visible during both fades, and is hidden only at the end of the closing one.
   */
  private setOpened(opened: boolean): void {
    const { chatMessagesList: list, _active: active } = this;
    this._opened = this.buttonOpen.selected = opened;
    active.visible = true;
    // Must come after _opened is set, because the node and isLayoutEnabled depend on it.
    this.enableActiveNode();
    list.opened = list.clickable = opened;
    this.callEvent(SimpleCall.SWITCH);
    this.callEvent(SimpleCall.ENABLER);
    // If the chat is opened again during the closing fade, the end of the old fade would hide the
    // open panel.
    gsap.killTweensOf(active);
    const fade = { alpha: Number(opened), duration: FADE_TIME, ease: 'none' };
    Resolution.registerAnimation(
      gsap.to(active, { ...fade, onComplete: () => void (active.visible = opened) }),
    );
  }

  private enableActiveNode(): void {
    const node = this._layout?.getLayoutNode('active');
    if (node) node.enabled = this._opened;
    this.drawLayout();
  }

  private eventListenerStageDown(_type: string, _stage: unknown, { subTargets }: ClickData): void {
    // Elements outside the chat also keep it open if they name its input, as a button for this
    // input does.
    const keeps = (target: unknown) =>
      target === this || Interfaces.cast(target, 'IInputFocusHolder')?.inputs?.includes(INPUT_NAME);
    if (!subTargets.some(keeps)) this.hide();
  }
}

/**
 * Makes the name known to the type checker. The call below sets the mark at runtime.
 */
declare module '../../core/events/Interfaces' {
  interface Markers {
    ITableChat: ChatPanel;
  }
}

Interfaces.mark(MobileTableChat, 'IFocused', 'ITableChat', 'IEnableElement', 'IBackTarget');

/*
 * Performs single acts of a player on the client's pages, such as tapping, swiping, using the menu
 * or answering questions, and holds a weighted table of them for random play. The getters read the
 * page, the table in front and the open questions anew at each access, so nothing about the screen
 * is stored here. An act first checks that it is possible, then touches the screen, which lets
 * time pass, and only then triggers its effect. Because the client can change during that touch,
 * several acts check their target again before the last step.
 */
import type { Random } from '../../practice/Random';
import { PokerSettings } from '../../src/core/settings/PokerSettings';
import { AppSettings } from '../../src/core/settings/AppSettings';
import { letsTapPass } from '../../src/display/input/letTapPass';
import type { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { MouseCall } from '../../src/display/objects/MouseCall';
import { Resolution } from '../../src/display/stage/Resolution';
import { InteractionIds } from '../../src/net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../src/net/vocabulary/views/PokerActions';
import { NetworkServices } from '../../src/services/NetworkServices';
import type { HubTable } from '../../src/sessions/hub/connections';
import { TablesPage } from '../../src/app/tables/TablesPage';
import { TableList } from './bareScreens';
import type { BlindClient } from './BlindClient';
import type { DrawnTable } from './DrawnTable';
import { way } from './hallEvents';
import type { Question, Questions } from './Questions';

/**
 * The time a finger stays down in a tap, and the wait between the move and the release of a swipe.
 */
const TAP_MS = 100;
/**
 * The wait between the press and the move of a swipe.
 */
const SWIPE_MS = 200;

/** A player who sees the client's pages and uses them. Each action returns false if it is not possible now. */
export class Wanderer {
  /** True after a page that needs a login has appeared, until the player logs out. */
  isIn = false;
  /** Tournaments whose table the player has closed. Their entries continue without them. */
  readonly left = new Set<string>();

  constructor(
    private readonly client: BlindClient,
    private readonly random: Random,
  ) {}

  /**
   * Read anew each time, because a page switch can happen during any wait.
   */
  get page() {
    return this.client.application.currentPage;
  }

  get tables(): TablesPage | undefined {
    return this.page instanceof TablesPage ? this.page : undefined;
  }

  /** The table that the tables page shows. */
  get shown(): HubTable | undefined {
    return this.tables?.['_deck']?.shown?.network;
  }

  /** The game in front, if it accepts touches. */
  get game(): DrawnTable | undefined {
    // Four things must hold at once: the application accepts touches, nothing covers it, and the
    // game is both visible and clickable. Otherwise there is no game to play, even if a table is
    // shown.
    const { application } = this.client;
    const game = this.tables?.['_deck']?.shown?.game as unknown as DrawnTable | undefined;
    return this.isFree && !application.covered && game?.visible && game.clickable ? game : undefined;
  }

  /**
   * True if the table in front reacts to a tap now. Not directly after it has appeared, or after something
   * above it has closed.
   */
  get isAtHand(): boolean {
    let part: object | null | undefined = this.game;
    // Climbs from the game through its parents and stops at the first part that holds taps back.
    // If all let the tap pass, the climb runs past the top and leaves `part` empty.
    while (part && !letsTapPass(part)) ({ parent: part } = part as Partial<Record<'parent', object>>);
    // The game is checked as well, because without one the loop ends at once with an empty `part`,
    // which would look like success.
    return !!this.game && !part;
  }

  /** True if the application accepts touches. */
  get isFree(): boolean {
    return this.client.application.clickable;
  }

  /**
   * Pairs each open question with the layer that holds it, since an answer must go to that same
   * layer. Questions of the page come first, then those of the game in front.
   */
  get questions(): [Questions, Question][] {
    const { page } = this;
    const deck = this.tables?.['_deck'];
    const layers = [page?.interaction, deck?.shown?.game.interaction] as (Questions | undefined)[];
    return layers.flatMap(layer =>
      (layer?.open ?? []).map((question): [Questions, Question] => [layer!, question]),
    );
  }

  async logIn(): Promise<boolean> {
    // A second login must not start while one is running.
    if (NetworkServices.session.loggedIn || NetworkServices.session.working) return false;
    // Nothing in this class sets this back to true.
    this.isIn = false;
    void NetworkServices.session.login({ username: 'player', password: 'secret' });
    return true;
  }

  /**
   * Presses and releases at one fixed point of the stage, and then clicks the target, if there is
   * one. Time passes between press and release, so a caller can't rely on what it checked before
   * the call.
   */
  async touch(target?: InteractiveContainer): Promise<boolean> {
    const data = { stageX: 300, stageY: 300, subTargets: target ? [target] : [] };
    Resolution.stage.callEvent(MouseCall.DOWN, data);
    await this.client.pass(TAP_MS);
    Resolution.stage.callEvent(MouseCall.UP, data);
    target?.callEvent(MouseCall.CLICK, data);
    return true;
  }

  async tapStrip(network?: HubTable): Promise<boolean> {
    const { application, strip } = this.client;
    const minis = strip['_tables'];
    if (!this.isFree || application.covered || !strip.visible || !strip.takesTouch || !minis.length)
      return false;
    // A given network without a mini table makes the act fail instead of tapping another one.
    const mini = network ? minis.find(each => each.network === network) : this.random.pick(minis);
    return !!mini && this.touch(mini);
  }

  async swipe(): Promise<boolean> {
    const { application } = this.client;
    const { tables: page } = this;
    if (!page || !this.isFree || application.covered) return false;
    // Swipes in either direction: from 600 to 100, or from 100 to 600. The move in between is
    // reported at (600 + 100) / 2 = 350 in both cases.
    const [from, to] = this.random.below(2) ? [600, 100] : [100, 600];
    const at = (stageX: number) => ({ stageX, stageY: 300, subTargets: [page] });
    Resolution.stage.callEvent(MouseCall.DOWN, at(from));
    // The page gets the press directly too, while the move and the release go to the stage alone.
    page.callEvent(MouseCall.DOWN, at(from));
    await this.client.pass(SWIPE_MS);
    Resolution.stage.callEvent(MouseCall.MOVE, at((from + to) / 2));
    await this.client.pass(TAP_MS);
    Resolution.stage.callEvent(MouseCall.UP, at(to));
    return true;
  }

  async openMenu(): Promise<boolean> {
    // The login page is excluded, and a table in front must be ready for taps. The result is true
    // even if the menu then declines to open because there is no lobby.
    const { menu, application } = this.client;
    if (!this.isFree || application.covered || !this.page || application.currentPageId === 'Login')
      return false;
    if (this.tables && !this.isAtHand) return false;
    await this.touch();
    menu.show();
    return true;
  }

  async choose(action: string): Promise<boolean> {
    const { menu } = this.client;
    if (!menu.opened || !this.isFree) return false;
    await this.touch(menu);
    // Another table may be in front by now.
    const { tournamentId } = this.shown ?? {};
    // Noted before the choice is passed on, because the choice can change which table is in front.
    if (action === PokerActions.MB_LEAVE_TABLE && tournamentId) this.left.add(tournamentId);
    // The menu may have closed during the touch, for instance through the back list. The act still
    // counts as done then.
    if (menu.opened) menu.choose(action);
    return true;
  }

  async answer(action?: string): Promise<boolean> {
    if (!this.questions.length || !this.isFree || this.client.application.covered) return false;
    const [layer, question] = this.random.pick(this.questions);
    const { id } = question;
    // A message offers logging out where other questions offer OK. A given `action` is used as it
    // is, without a check against this list.
    const actions =
      id === InteractionIds.DIALOG_MESSAGE
        ? [InteractionIds.ACTION_LOGOUT, InteractionIds.ACTION_CLOSE]
        : [InteractionIds.ACTION_OK, InteractionIds.ACTION_CLOSE];
    const chosen = action ?? this.random.pick(actions);
    this.client.note(`(${id} ${chosen})`);
    if (chosen === InteractionIds.ACTION_LOGOUT) this.isIn = false;
    await this.touch(question);
    // A player who stops waiting for a disconnected tournament table closes it.
    const { connected, tournamentId } = this.shown ?? {};
    // Must come before the answer, which can close the table and so change what `shown` returns.
    if (id === InteractionIds.DIALOG_CONNECTION && !connected && tournamentId) this.left.add(tournamentId);
    layer.answer(question, chosen);
    return true;
  }

  /** Declines all questions. */
  async dismiss(): Promise<void> {
    // The getter builds a new list, so answers that remove questions from a layer don't disturb
    // this loop. Questions about the connection stay open. Unlike `answer`, this neither touches
    // the screen nor waits.
    for (const [layer, question] of this.questions)
      if (question.id !== InteractionIds.DIALOG_CONNECTION)
        layer.answer(question, InteractionIds.ACTION_CLOSE);
  }

  async back(): Promise<boolean> {
    // Has no precondition: what the press closes, if anything, is up to the back list.
    this.client.back.press();
    return true;
  }

  async escape(): Promise<boolean> {
    this.client.back.close();
    return true;
  }

  async tapList(id?: string): Promise<boolean> {
    const { application, hall } = this.client;
    const { page } = this;
    const screen = page && 'currentScreen' in page ? page.currentScreen : undefined;
    // Leaves out tables of tournaments, because the list opens single tables only.
    const ids = hall.tables.flatMap(({ id, tournamentId }) => (tournamentId ? [] : id));
    if (!(screen instanceof TableList) || !this.isFree || application.covered || !ids.length) return false;
    await this.touch(screen);
    // The screen may have been removed during the touch. Without a parent it must not get the tap.
    if (screen.parent) screen.tap(id ?? this.random.pick(ids));
    return true;
  }

  /** Buys an entry in a running tournament, so that its table opens. */
  async buy(): Promise<boolean> {
    const { application, hall, line } = this.client;
    const { page } = this;
    const isThere = page && 'currentScreen' in page && page.currentScreen instanceof TableList;
    if (!isThere || !this.isFree || application.covered || line.down || hall.isFull) return false;
    await this.touch();
    // `isBought` comes after the spread, so it wins over a value of the same name from `way`.
    hall.add(true, { ...way(this.random), isBought: true });
    return true;
  }

  async tapNotice(): Promise<boolean> {
    const { notices } = this.client;
    // Keeps only notices with an action, as a tap on the others would have nothing to trigger.
    const ids = [...notices.shown].flatMap(([id, action]) => (action ? id : []));
    if (!ids.length || !this.isFree) return false;
    await this.touch(notices);
    const id = this.random.pick(ids);
    // The notice may have been hidden during the touch, and its action would be gone with it.
    if (notices.shown.has(id)) notices.tap(id);
    return true;
  }

  async play(): Promise<boolean> {
    // Keeps the game from before the touch, so the action goes to this table even if another one
    // comes to the front meanwhile.
    const { game } = this;
    if (!game?.session.actionTimer.running) return false;
    await this.touch(game);
    game.session.send('<Check/>');
    // The buttons disappear at this moment, too.
    game.session.actionTimer.stop();
    return true;
  }

  async leaveTable(): Promise<boolean> {
    if (!this.tables || !(await this.openMenu())) return false;
    if (!(await this.choose(PokerActions.MB_LEAVE_TABLE))) return false;
    // Looks for the one question that belongs to leaving, as others may be open too. If it hasn't
    // appeared, the act is finished without an answer.
    const [layer, question] =
      this.questions.find(([, { id }]) => id === InteractionIds.DIALOG_LEAVE_TABLE) ?? [];
    // Sometimes, the player doesn't answer yet.
    if (layer && this.isFree && this.random.below(5)) layer.answer(question!, InteractionIds.ACTION_OK);
    return true;
  }

  async toLobby(): Promise<boolean> {
    return !!this.tables && (await this.openMenu()) && this.choose(PokerActions.MB_LOBBY);
  }

  async logOut(): Promise<boolean> {
    // The tables page is ruled out first, so the menu opens on another page.
    if (this.tables) return false;
    return (await this.openMenu()) && this.choose(PokerActions.LOBBY_LOGOUT);
  }

  async changeSetting(): Promise<boolean> {
    // Flips the stored setting, which is kept as text: "true" becomes "false", and the reverse.
    AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, String(!this.isLed));
    return true;
  }

  /** True if the client switches to a table where it is the player's turn. */
  get isLed(): boolean {
    return AppSettings.boolean(PokerSettings.TABLE_AUTO_SWITCH_TABLES);
  }
}

/** Actions of a player, with their relative frequency. */
export const DEEDS: Readonly<
  Record<string, readonly [share: number, (player: Wanderer) => Promise<boolean>]>
> = {
  'taps a mini table': [4, player => player.tapStrip()],
  swipes: [2, player => player.swipe()],
  'touches something': [2, player => player.touch()],
  'opens the menu': [1, player => player.openMenu()],
  'leaves the table': [4, player => player.leaveTable()],
  'goes to the lobby': [4, player => player.toLobby()],
  'presses back': [2, player => player.back()],
  'presses Escape': [1, player => player.escape()],
  'answers a question': [6, player => player.answer()],
  'taps a table of the lobby': [8, player => player.tapList()],
  'buys a late entry': [2, player => player.buy()],
  'taps a notice': [4, player => player.tapNotice()],
  plays: [6, player => player.play()],
  'logs out': [1, player => player.logOut()],
  'logs in': [9, player => player.logIn()],
  'changes the setting': [3, player => player.changeSetting()],
};

import { Button } from '../../controls/buttons/Button';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { Hotkeys, type KeyRecord } from '../../display/input/Hotkeys';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import { letTapPass } from '../../display/input/letTapPass';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { StageLayerMobile } from '../../display/stage/StageLayerMobile';
import { VarService } from '../../display/style/VarService';
import { NetworkServices } from '../../services/NetworkServices';
import type { HubTable } from '../../sessions/hub/connections';
import { LAST_CALL_MS, LOBBY_CALL_MS, type WaitingTable } from '../../sessions/table/WaitingTables';
import { addonEnd, hasLine, isDecided, isMyTurn } from '../../sessions/table/questions';
import { MobilePages } from '../../shell/pages/MobilePages';
import { LobbyPage } from '../lobby/LobbyPage';
import { findCall, type Call } from '../tables/findCall';
import { TablesPage } from '../tables/TablesPage';
import { attends } from './attention';
import type { MobileApplication } from './MobileApplication';
import type { NoticeRouter } from './NoticeRouter';

/** Over what covers the strip it stands in the corner: beside the button there, or alone with the menu's column. */
const SIZE = { width: 148, height: 88 };
const TOP = 12;
const BESIDE_BUTTON = 112;
const IN_CORNER = 6;
const LOW_HIT_AREA = '28|10|10|10';
/** Who has just touched the screen, or pressed a key, is about to do so again. */
const CALM_MS = 400;
/** A finger that is down for longer rests, or its release was lost. */
const PRESS_MS = 5000;
/** "Alt" comes well before the digit. */
const MODIFIER_MS = 1000;
/** Who pauses for longer between two keys of a text can be called. */
const TYPING_MS = 700;
/** The lobby may take so long to come while a turn waits. */
const LOBBY_TIME_MS = 3000;
/** So long after a lost line the tables come back one by one. */
const GATHER_MS = 3000;

/**
 * Calls the player to the table that waits for him, wherever he is. If he wants to be led to his turns, the table comes by itself,
 * the later the more he would leave behind. Otherwise it calls with a button in the strip, or over what covers the strip, and one
 * tap leads there.
 */
export class TableCall {
  private readonly _button = Object.assign(new Button(), {
    name: 'tableCall',
    skin: 'buttonPrimary',
    style: 'tableCall',
    format: 'buttonPrimaryTextLow',
    action: 'toTables',
    visible: false,
    isAutoSize: true,
  });
  private _call: Call | undefined;
  /** The last time at which all tables had their line, or none. */
  private _togetherAt = 0;

  constructor(
    private readonly _application: MobileApplication,
    private readonly _notices: Pick<NoticeRouter, 'toTables'>,
  ) {
    Resolution.stage.addElement(this._button, StageLayerMobile.OVERLAY);
    this._button.addEvent(SimpleCall.ACTION, this.answer, this);
  }

  start(): void {
    const { waitingTables } = NetworkServices;
    waitingTables.addEvent(SimpleCall.REFRESH, this.follow, this);
    waitingTables.isCovered = () => this._application.covered;
    const keepBusy = (time: number) => void (waitingTables.busyUntil = performance.now() + time);
    Resolution.stage.addEvent(MouseCall.DOWN, () => keepBusy(PRESS_MS));
    for (const type of [MouseCall.UP, MouseCall.LEAVE])
      Resolution.stage.addEvent(type, () => keepBusy(CALM_MS));
    Hotkeys.status.addEvent(KeyboardCall.DOWN, (_type, _registry, key: KeyRecord) => {
      const { comes = false, due = Infinity } = this._call ?? {};
      // A turn's last seconds wait for no pause: the line that he has begun stays, and no letter acts at the table that comes.
      if (Resolution.stage.focus && comes && due - performance.now() <= LAST_CALL_MS) return;
      // Also for who has the cursor in an empty chat, which makes way for it.
      if (!key.repeat && Hotkeys.MODIFIERS_KEYS.includes(key.key)) keepBusy(MODIFIER_MS);
      else if (Resolution.stage.focus) keepBusy(TYPING_MS);
      else if (!key.repeat && Hotkeys.hasKey(key)) keepBusy(CALM_MS);
    });
  }

  private follow(_type: string, _source: unknown, waiting: readonly WaitingTable[]): void {
    const { waitingTables } = NetworkServices;
    const { leftAt = Infinity } = waitingTables;
    // A lobby that comes late must not slide over it.
    if (this.isStuck && performance.now() - leftAt > LOBBY_TIME_MS && waitingTables.hasTurnSince(leftAt))
      this._application.stay();
    const { covered, currentPage, switching, waiting: locked, tablesSelector } = this._application;
    const tables = !switching && currentPage instanceof TablesPage ? currentPage : undefined;
    const mayCome = !tables || tables.attend(waiting);
    const gathers = !!tables && this.gathers();
    const call = this.find(waiting, tables);
    this._call = call;
    const { visible, x: lastX, y: lastY } = this._button;
    this._button.visible = !!call && !call.comes;
    if (!call) return;
    const now = performance.now();
    if (call.comes) {
      if (!mayCome || (gathers && call.due - now > LAST_CALL_MS)) return;
      return tables ? tables.bring(call) : this.answer();
    }
    const seconds = Math.max(0, Math.round((call.end - now) / 1000));
    this._button.labelFormat = `{locale|STR_BACK_TO_TABLE|${seconds}}`;
    const { x, y, width, height, above } = covered ? this.corner : tablesSelector.freeRoom;
    const bounds = { minWidth: width, maxWidth: width, minHeight: height, maxHeight: height };
    // Below the mini tables it is lower than a finger: what is tapped a little too high is meant for it, too. While the lobby
    // waits for an answer the mini tables take no touch, so it takes theirs.
    const isLow = height < SIZE.height;
    this._button.skin = isLow ? 'tablesSelectorCallLow' : 'buttonPrimary';
    this._button.specialHitArea = locked && above ? `${above}|10|10|10` : isLow ? LOW_HIT_AREA : null;
    Object.assign(this._button, bounds).setPosition(this._application.x + x, this._application.y + y);
    // It comes unasked, maybe under a finger.
    if (!visible || this._button.x !== lastX || this._button.y !== lastY) letTapPass(this._button);
  }

  private get corner() {
    const { system, width } = this._application;
    const [top, band, right] = ['ScreenTop', 'FSLeaveTop', 'ScreenRight'].map(name =>
      Resolution.convertStringValue(VarService.instance.getVar(name) ?? '0'),
    );
    const beside = system.alone ? IN_CORNER : BESIDE_BUTTON;
    return { ...SIZE, x: width - right! - beside - SIZE.width, y: top! + band! + TOP, above: 0 };
  }

  /** On the way to a lobby that may be silent for long. */
  private get isStuck(): boolean {
    const { awaitsPage, currentPage, switchToPageId: next } = this._application;
    return awaitsPage && next === MobilePages.LOBBY && currentPage instanceof TablesPage;
  }

  /** The table out of sight that needs the player most, wherever he is. */
  private find(waiting: readonly WaitingTable[], tables?: TablesPage): Call | undefined {
    const { covered, currentPage: page, inMenu, switching, waiting: locked } = this._application;
    const { waitingTables } = NetworkServices;
    const { isStuck } = this;
    if (switching && !covered && !isStuck) return undefined;
    const { shown, replay, deciding = [] } = tables ?? {};
    const inLobby = page instanceof LobbyPage;
    const isIdle = inLobby && page.isStill && !locked && !page.decides && !Resolution.stage.focus;
    const decides = !!shown && deciding.includes(shown);
    const ready = waiting.filter(({ table }) => hasLine(table));
    // A turn elsewhere in which he can't bet brings him there in time, too.
    const turns = ready.filter(({ table }) => isMyTurn(table)).length;
    const front = waiting.find(({ table }) => table === shown);
    const isAsked = !!front || (!!shown && isOffered(shown));
    // With so much time left a table takes him away by itself. The first row that holds counts.
    const rules: readonly [holds: unknown, within: number][] = [
      [!AppSettings.boolean(PokerSettings.TABLE_AUTO_SWITCH_TABLES), 0],
      // What is open there would be lost.
      [covered && !inMenu, 0],
      // The client has come back in the middle of a turn.
      [isIdle && waitingTables.busyUntil === -Infinity, Infinity],
      [isIdle || isStuck, LOBBY_CALL_MS],
      // He pays, answers or writes something, waits for what he has ordered, or taps here and there.
      [inLobby && !waitingTables.isBusy(), LAST_CALL_MS],
      [!shown || (front?.isTurn && hasLine(shown) && !covered && !decides && !replay), 0],
      [covered || replay || decides || isAsked || attends(), LAST_CALL_MS],
      // He is still in the hand there, and elsewhere only pays or is asked something; or its cards decide, and one turn waits.
      [shown && isInHand(shown) && turns <= (isDecided(shown) ? 1 : 0), LAST_CALL_MS],
      [true, Infinity],
    ];
    const within = rules.find(([holds]) => holds)![1];
    // Nobody sees the tables under the menu, nor the one under a replay.
    const call = findCall(ready, covered || replay ? undefined : shown, within);
    if (call || within < Infinity) return call;
    // Nothing else waits: he is led back to what he was deciding.
    const table = deciding.find(other => waitingTables.left.has(other) && hasLine(other));
    if (!table) return undefined;
    return {
      table,
      end: Infinity,
      due: Infinity,
      isTurn: false,
      isNews: true,
      isLeft: false,
      marks: new Set(),
      comes: true,
    };
  }

  /** Which table is the most urgent shows only when all have come back. */
  private gathers(): boolean {
    const open = NetworkServices.networks.tables.filter(({ closed, opened }) => opened && !closed);
    const isApart = new Set(open.map(hasLine)).size > 1;
    if (!isApart) this._togetherAt = performance.now();
    return isApart && performance.now() - this._togetherAt < GATHER_MS;
  }

  private answer(): void {
    // It lies where the strip does: a letter that the strip lets pass is none for it, either.
    if (!this._call || !this._application.tablesSelector.takesTouch) return;
    const { tableId, tournamentId } = this._call.table;
    Interfaces.cast(Resolution.web, 'IWebView')?.close();
    this._application.clearOverlays();
    this._application.system.hide(true, true);
    this._notices.toTables(tournamentId ? `${tournamentId}_${tableId}` : tableId);
    const { currentPage: page } = this._application;
    if (page instanceof TablesPage) page.replay?.backToGame();
    this._button.visible = false;
  }
}

const isInHand = (table: HubTable) => table.status.meInGame && hasLine(table);
/** An add-on calls nobody back: who stands before it has time for it. */
const isOffered = (table: HubTable) => (addonEnd(table) ?? 0) > performance.now();

import { Button } from '../../controls/buttons/Button';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { StageLayerMobile } from '../../display/stage/StageLayerMobile';
import { VarService } from '../../display/style/VarService';
import { NetworkServices } from '../../services/NetworkServices';
import type { HubTable } from '../../sessions/hub/connections';
import { LAST_CALL_MS, type WaitingTable } from '../../sessions/table/WaitingTables';
import { LobbyPage } from '../lobby/LobbyPage';
import { findCall, type Call } from '../tables/findCall';
import { TablesPage } from '../tables/TablesPage';
import type { MobileApplication } from './MobileApplication';
import type { NoticeRouter } from './NoticeRouter';

/** Over what covers the strip it stands in the corner: beside the button there, or alone with the menu's column. */
const SIZE = { width: 148, height: 88 };
const TOP = 12;
const BESIDE_BUTTON = 112;
const IN_CORNER = 6;
const LOW_HIT_AREA = '28|10|10|10';
/** Who has just touched the screen is about to tap again. */
const CALM_MS = 1000;
/** From the lobby the way is longer: the tables are drawn anew. */
const WAY_MS = 2000;
/** The time bank gives more. What ends later by less is the same turn, read from a fresh state. */
const SAME_MS = 1000;

/**
 * A table that waits for the player while he is elsewhere, or looks at something that lies over it, calls with a button in the
 * strip, or over what covers the strip, and one tap leads there. In its last seconds it leads there by itself, if the player wants
 * to be led to his turns and is asked nothing in the lobby.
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
  private _table: HubTable | undefined;
  private _touchedAt = -Infinity;
  /** What waited in its last seconds when the player was last at the tables. */
  private _seen: readonly WaitingTable[] = [];

  constructor(
    private readonly _application: MobileApplication,
    private readonly _notices: Pick<NoticeRouter, 'toTables'>,
  ) {
    Resolution.stage.addElement(this._button, StageLayerMobile.OVERLAY);
    this._button.addEvent(SimpleCall.ACTION, this.answer, this);
  }

  start(): void {
    NetworkServices.waitingTables.addEvent(SimpleCall.REFRESH, this.follow, this);
    const touched = () => void (this._touchedAt = performance.now());
    for (const type of [MouseCall.DOWN, MouseCall.MOVE, MouseCall.UP])
      Resolution.stage.addEvent(type, touched);
  }

  private follow(_type: string, _source: unknown, waiting: readonly WaitingTable[]): void {
    const first = this.find(waiting);
    this._table = first?.table;
    this._button.visible = !!first && !first.comes;
    if (!first) return;
    // At the tables their page brings it.
    if (first.comes) return void (this._application.currentPage instanceof TablesPage || this.answer());
    const seconds = Math.max(0, Math.round((first.end - performance.now()) / 1000));
    this._button.labelFormat = `{locale|STR_BACK_TO_TABLE|${seconds}}`;
    const { covered, waiting: locked, tablesSelector } = this._application;
    const { x, y, width, height, above } = covered ? this.corner : tablesSelector.freeRoom;
    const bounds = { minWidth: width, maxWidth: width, minHeight: height, maxHeight: height };
    // Below the mini tables it is lower than a finger: what is tapped a little too high is meant for it, too. While the lobby
    // waits for an answer the mini tables take no touch, so it takes theirs.
    const low = height < SIZE.height ? LOW_HIT_AREA : null;
    this._button.specialHitArea = locked && above ? `${above}|10|10|10` : low;
    Object.assign(this._button, bounds).setPosition(this._application.x + x, this._application.y + y);
  }

  private get corner() {
    const { system, width } = this._application;
    const [top, right] = ['ScreenTop', 'ScreenRight'].map(name =>
      Resolution.convertStringValue(VarService.instance.getVar(name) ?? '0'),
    );
    const beside = system.alone ? IN_CORNER : BESIDE_BUTTON;
    return { ...SIZE, x: width - right! - beside - SIZE.width, y: top! + TOP, above: 0 };
  }

  private find(waiting: readonly WaitingTable[]): Call | undefined {
    const { covered, currentPage, switching } = this._application;
    if (switching && !covered) return undefined;
    const within = LAST_CALL_MS + WAY_MS;
    if (currentPage instanceof TablesPage) {
      this._seen = waiting.filter(({ end }) => end - performance.now() <= within);
      return currentPage.findCall(waiting);
    }
    // Who has left the tables in those seconds wants the lobby. Where there is no line, nothing can be answered.
    const isNews = ({ table, end, isNews }: WaitingTable) =>
      isNews && table.connected && !this._seen.some(seen => seen.table === table && end - seen.end < SAME_MS);
    const all = waiting.map(wait => ({ ...wait, isNews: isNews(wait) }));
    return findCall(all, undefined, this.isIdle ? within : 0);
  }

  /** In the lobby there is nothing that the player would lose. */
  private get isIdle(): boolean {
    const { covered, currentPage, inMenu, waiting } = this._application;
    const isBusy = waiting || !!Resolution.stage.focus || performance.now() - this._touchedAt < CALM_MS;
    const isFree = currentPage instanceof LobbyPage && !currentPage.asks && (!covered || inMenu);
    if (!isFree || isBusy || !AppSettings.boolean(PokerSettings.TABLE_AUTO_SWITCH_TABLES)) return false;
    // The way there is locked, maybe for long, until all have opened.
    return NetworkServices.networks.tables.every(({ opened, interrupted }) => opened || interrupted);
  }

  private answer(): void {
    // It lies where the strip does: a letter that the strip lets pass is none for it, either.
    if (!this._table || !this._application.tablesSelector.clickable) return;
    const { tableId, tournamentId } = this._table;
    Interfaces.cast(Resolution.web, 'IWebView')?.close();
    this._application.animationLayer?.clear();
    this._application.system.hide(true, true);
    this._notices.toTables(tournamentId ? `${tournamentId}_${tableId}` : tableId);
    this.replay?.backToGame();
    this._button.visible = false;
  }

  private get replay() {
    const { currentPage } = this._application;
    return currentPage instanceof TablesPage ? currentPage.replay : undefined;
  }
}

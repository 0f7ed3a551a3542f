import type { PointData } from 'pixi.js';
import { Button } from '../../controls/buttons/Button';
import { TButton } from '../../controls/buttons/TButton';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { Resolution } from '../../display/stage/Resolution';
import { StageLayerMobile } from '../../display/stage/StageLayerMobile';
import { VarService } from '../../display/style/VarService';
import { Background } from '../../framework/components/Background';
import { MainLobbyScreen } from '../../lobby/main/MainLobbyScreen';
import { RegistrationScreen } from '../../lobby/tournament/RegistrationScreen';
import { NetworkServices } from '../../services/NetworkServices';
import type { HubTable } from '../../sessions/hub/connections';
import type { WaitingTable } from '../../sessions/table/WaitingTables';
import { LobbyPage } from '../lobby/LobbyPage';
import { findCall } from '../tables/findCall';
import { TablesPage } from '../tables/TablesPage';
import type { MobileApplication } from './MobileApplication';
import type { NoticeRouter } from './NoticeRouter';

/**
 * Beside the buttons in the corner of every header, in the corner itself while the menu's column stands alone, or on the
 * lobby's logo: there it hides nothing that is to be touched or read.
 */
const SIZE = { width: 148, height: 88 };
const TOP = 12;
const GAP = 8;
/** From the corner. */
const BESIDE_BUTTON = 112;
const BESIDE_TWO = 180;
const IN_CORNER = 6;

/**
 * A table that waits for the player while he is elsewhere, or looks at something that lies over it, calls with a button over
 * everything, and one tap leads there.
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
    minWidth: SIZE.width,
    maxWidth: SIZE.width,
    minHeight: SIZE.height,
    maxHeight: SIZE.height,
  });
  private _table: HubTable | undefined;

  constructor(
    private readonly _application: MobileApplication,
    private readonly _notices: Pick<NoticeRouter, 'toTables'>,
  ) {
    Resolution.stage.addElement(this._button, StageLayerMobile.OVERLAY);
    this._button.addEvent(SimpleCall.ACTION, this.answer, this);
  }

  start(): void {
    NetworkServices.waitingTables.addEvent(SimpleCall.REFRESH, this.follow, this);
  }

  private follow(_type: string, _source: unknown, waiting: readonly WaitingTable[]): void {
    const first = this.find(waiting);
    this._table = first?.table;
    this._button.visible = !!first;
    if (!first) return;
    const seconds = Math.max(0, Math.round((first.end - performance.now()) / 1000));
    this._button.labelFormat = `{locale|STR_BACK_TO_TABLE|${seconds}}`;
    const { x, y } = this.inLobby ?? this.inHeader;
    this._button.setPosition(x, y);
  }

  private get inHeader(): PointData {
    const { covered, currentPage, system, x, y, width } = this._application;
    const [top, right] = ['ScreenTop', 'ScreenRight'].map(name =>
      Resolution.convertStringValue(VarService.instance.getVar(name) ?? '0'),
    );
    const beside = !covered && currentPage instanceof TablesPage ? BESIDE_TWO : BESIDE_BUTTON;
    const gap = system.alone ? IN_CORNER : beside;
    return { x: x + width - right! - gap - SIZE.width, y: y + top! + TOP };
  }

  /** On the lobby's first screen nothing else may be covered. The header of a game's page may end in the middle. */
  private get inLobby(): PointData | undefined {
    const { covered, currentPage } = this._application;
    const screen = !covered && currentPage instanceof LobbyPage ? currentPage.currentScreen : undefined;
    const logo = screen instanceof MainLobbyScreen ? screen.element('logo', Background) : undefined;
    const beside =
      screen instanceof RegistrationScreen ? screen.element('buttonRefresh', TButton) : undefined;
    const anchor = logo ?? beside;
    const x = beside ? -SIZE.width - GAP : 0;
    return anchor && DisplayUtils.toContainerPoint({ x, y: (anchor.height - SIZE.height) / 2 }, anchor);
  }

  private find(waiting: readonly WaitingTable[]): WaitingTable | undefined {
    const { covered, currentPage, switching } = this._application;
    if (switching && !covered) return undefined;
    const call = currentPage instanceof TablesPage ? currentPage.findCall(waiting) : findCall(waiting);
    return call?.comes ? undefined : call;
  }

  private answer(): void {
    if (!this._table) return;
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

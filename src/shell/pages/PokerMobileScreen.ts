import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import type { InteractionNode } from '../../dialogs/layer/InteractionNode';
import type { ActionData } from '../../display/objects/ActionSupport';
import type { BaseContainer } from '../../display/renderer/base';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import type { INotification } from '../notices/INotification';
import type { IScreensPage } from './IScreensPage';
import { MobilePages } from './MobilePages';
import { ShellView } from './ShellView';
import type { SwitchPageType } from './SwitchPageType';
import type { ViewParams } from './SwitchRequest';

const CREATE_LIMIT = 33_000;

/**
 * One view inside a page. It is built once. Each `start` creates its content and raises "created" or
 * "failed". Each `stop` clears the content.
 */
export abstract class PokerMobileScreen extends ShellView {
  private _since = performance.now();

  constructor(protected readonly _owner: IScreensPage) {
    super();
  }

  override get coreName(): string {
    return 'SCREEN';
  }

  get buildName(): string {
    return `${this.id}Screen`;
  }

  get layoutName(): string {
    return `${this.id}Screen`;
  }

  /** Parameters for the screen below, for when the player goes back from this one in any way. */
  get backParams(): ViewParams | undefined {
    return undefined;
  }

  /** The screen's own layer, or that of its page if it has none. */
  override get interaction(): InteractionNode | undefined {
    return super.interaction ?? this._owner.interaction;
  }

  get notification(): INotification {
    return this._owner.application.notification;
  }

  override configurate(): void {
    this.build();
    this._mapActionsDialogs = this.createActionsDialogsMap();
    this.configurateDependencies();
    this.logBlock('Screen build complete', `Screen id: ${this.id}`);
  }

  start(): void {
    this.log('started');
    this.refreshOrientation();
    this.recreateLayout();
    this.refreshOrientationDependent();
    this.drawLayout();
    this.listenToActions();
    this.tellDependents('create', 'start');
    this._whileStarted.on(Resolution.stage, { [ResolutionCall.ORIENTATION]: this.eventListenerOrientation });
    this.awaitCreation(CREATE_LIMIT, 'timeout');
  }

  /** With `clean`, the screen goes to the pool and forgets what it kept between visits. */
  stop(clean = false): void {
    this.clearDataWatchers();
    this.log(`stopped [${clean}]`);
    this.cancelCreation();
    this._whileStarted.clear();
    super.interaction?.hideDialogs();
    // Close this screen's dialogs on the page's layer, because nothing would handle their answers. The next
    // screen may already have dialogs there, so keep those.
    for (const id of [InteractionIds.DIALOG_CONNECTION, InteractionIds.DIALOG_MESSAGE])
      this.interaction?.hideDialog(id, this.id);
    super.interaction?.hideMessages();
    this.layDialogs(this);
    Resolution.stage.callEvent(ResolutionCall.CLOSE_OVERLAY);
    this.tellDependents('stop', 'close');
    this._created = this._failed = false;
  }

  pause(): void {
    this.log('pause');
  }

  resume(): void {
    this.log('resume');
  }

  override destructor(): void {
    if (this.destroyed) return;
    this._since = performance.now();
    if (this._configured) this.stop();
    super.destructor();
    this._mapActionsDialogs = {};
    this.logBlock('Screen destructor', `Screen id: ${this.id}`, `Screen destruct time: ${this.passed}`);
  }

  override drawLayout(): void {
    super.drawLayout();
    super.interaction?.setSize(this.width, this.height);
  }

  /**
   * Moves the screen's layer of dialogs to another parent. At rest, that is the page's layer, so that the
   * last opened dialog is on top. During a switch, it is the screen, so that the dialogs slide with it.
   */
  layDialogs(ground: BaseContainer | undefined): void {
    const layer = super.interaction;
    if (layer && ground && layer.parent !== ground) ground.addChild(layer);
  }

  goToLobby(switchType?: SwitchPageType): void {
    this.requestSwitch({ page: MobilePages.LOBBY, switchType });
  }

  /** Returns an extra line for the log about the screen's creation. */
  protected getScreenInfo(): string {
    return '';
  }

  protected initializeComplete(): void {
    if (!this.endCreation(true)) return;
    this.logCreation('Screen init complete');
    this.callEvent(SimpleCall.CREATED);
  }

  protected initializeFailed(reason = ''): void {
    if (!this.endCreation(false)) return;
    this.logCreation(`Screen init failed, ${reason}`);
    this.callEvent(SimpleCall.FAILED);
  }

  protected eventListenerOrientation(): void {
    this.refreshOrientation();
    this.recreateLayout();
    this.drawLayout();
    this.refreshOrientationDependent();
  }

  protected eventListenerAction(_type: string, _target: unknown, { action }: ActionData): void {
    QVLog.info(`[application][action] Screen action call « ${action} »`, this);
  }

  private get passed(): number {
    return Math.round(performance.now() - this._since);
  }

  private logCreation(title: string): void {
    this.logBlock(title, `Screen id: ${this.id}`, `Screen build time: ${this.passed}`, this.getScreenInfo());
  }

  private log(step: string): void {
    QVLog.info(`[application] Screen '${this.id}' ${step}`, this);
  }
}

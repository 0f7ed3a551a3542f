import { ServerAssets } from '../../assets/download/ServerAssets';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { TextInput } from '../../controls/inputs/TextInput';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import type { ActionData } from '../../display/objects/ActionSupport';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { SkinObject } from '../../display/skins/SkinObject';
import { SkinScaleType } from '../../display/skins/SkinScaleType';
import { SkinType } from '../../display/skins/SkinType';
import { SupportedBlendModes } from '../../display/skins/SupportedBlendModes';
import { Resolution } from '../../display/stage/Resolution';
import { showElements } from '../../framework/components/showElements';
import { blend } from '../../framework/components/SkinnableQVComponent';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { Dialog, type ActionScope } from '../window/Dialog';
import type { OpenRecord } from '../window/IDialog';

export interface Captcha {
  /** Picture as a data address. */
  readonly base64?: string;
  /** Sent back with the answer. */
  readonly hash?: string;
  /** True if the last answer was wrong. */
  readonly repeat?: boolean;
}

interface Times {
  /** Time limit in milliseconds, followed by the server times from which it is counted. */
  time?: number;
  startTime?: number;
  currentTime?: number;
}

interface CaptchaRecord extends OpenRecord, Times {
  captcha?: Captcha;
}

/** Milliseconds until the player may ask for another picture. */
const REFRESH_LOCK = 5000;

/**
 * Shows a server's captcha. Raises the player's answer as one of these actions: "captchaAnswer",
 * "captchaRefresh", "timeout" or "cancel".
 */
export class DialogCaptcha extends Dialog {
  private _captcha: Captcha | undefined;
  private _picture: { readonly skin: SkinObject; readonly assetId: string } | undefined;
  private readonly _refreshLock = new UpdateTimer(REFRESH_LOCK, 1, this.eventListenerCanReCaptcha, this);
  private readonly _listening = new Subscriptions(this);
  private _countdown: 'none' | 'running' | 'over' = 'none';

  /** With a time limit, the captcha is shown only once, so only the buttons may close it. */
  override get answersForGood(): boolean {
    return this._countdown === 'running';
  }

  override get id(): string {
    return InteractionIds.DIALOG_CAPTCHA;
  }

  override destructor(): void {
    this._captcha = undefined;
    this.clearCaptchaImage();
    super.destructor();
    this._refreshLock.destructor();
  }

  override open(record: CaptchaRecord, instantly?: boolean, offsetX?: number, offsetY?: number): void {
    super.open(record, instantly, offsetX, offsetY);
    this.reportTimeOut();
  }

  override prepareForOpen(record: CaptchaRecord): void {
    super.prepareForOpen(record);
    const { time = 0, startTime = 0, currentTime = 0 } = record;
    const timed = time > 0;
    this._listening.on(this.input, {
      [SimpleCall.CHANGE]: this.refreshButtonsState,
      [SimpleCall.COMPLETE]: this.eventListenerInputComplete,
    });
    this._listening.on(this.timer, { [SimpleCall.COMPLETE]: this.eventListenerTimeOut });
    this._countdown = 'none';
    this.timer.stopDelay();
    this.update({ ...record.captcha, time, startTime, currentTime });
    if (AppInfo.desktop && this.header) this.header.closeable = !timed;
    showElements(this, { 'timer|captchaDescription|separatorDescription': timed, buttonCancel: !timed });
  }

  /** Shows another captcha. For the same one, only updates the time left, and keeps the typed text. */
  override update(captcha: (Captcha & Times) | undefined): void {
    const same = !!this._picture && !captcha?.repeat && captcha?.base64 === this._captcha?.base64;
    this._captcha = captcha;
    if (!captcha || this.destroyed) return;
    this.input.enabled = true;
    if (!same) this.renew(captcha);
    this.refreshButtonsState();
    const { time = 0, startTime = 0, currentTime = 0 } = captcha;
    if (!(time > 0)) return;
    this._countdown = 'running';
    this.timer.setDelay(time, startTime, currentTime);
  }

  override prepareForClose(): void {
    super.prepareForClose();
    this._listening.clear();
    this._countdown = 'none';
    this.timer.stopDelay();
    this.input.unfocus();
    this._refreshLock.stop();
  }

  override onCloseComplete(): void {
    // Clear the picture first, because a listener of the close event may open the dialog again.
    this.clearCaptchaImage();
    super.onCloseComplete();
  }

  override getActionData(data: ActionData): ActionData {
    if (data.action === PokerActions.CAPTCHA_ANSWER) {
      data['answer'] = this.input.text;
      data['hash'] = this._captcha?.hash;
    }
    return super.getActionData(data);
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    if (data.action !== PokerActions.CAPTCHA_ANSWER) return super.processActionData(data);
    if (!this.buttonAccept?.enabled) return 'internal';
    // Remove the focus first, so that closing the keyboard doesn't count as "cancel".
    Resolution.stage.focus = null;
    this.input.enabled = this.buttonAccept.enabled = false;
    return 'global';
  }

  override drawLayout(): void {
    const { width, height } = this.captchaContainer;
    this._picture?.skin.setSize(width, height);
  }

  refreshButtonsState(): void {
    if (this.buttonAccept) this.buttonAccept.enabled = this.input.text !== '';
    this.eventListenerCanReCaptcha();
  }

  eventListenerCanReCaptcha(): void {
    const button = Interfaces.cast(this._elements.get('buttonRefresh'), 'IButton');
    if (button) button.enabled = !this._refreshLock.running;
  }

  eventListenerInputComplete(): void {
    void this.generateActionEvent(PokerActions.CAPTCHA_ANSWER);
  }

  eventListenerTimeOut(): void {
    if (this._countdown === 'running') this._countdown = 'over';
    this.reportTimeOut();
  }

  private get input(): TextInput {
    return this.element('input', TextInput)!;
  }

  private get timer() {
    return Interfaces.cast(this._elements.get('timer'), 'ITimer')!;
  }

  private get captchaContainer(): InteractiveContainer {
    return this.element('captchaContainer', InteractiveContainer)!;
  }

  /** Reports the time-out once, and only while the dialog is open, so that its owner can close it. */
  private reportTimeOut(): void {
    if (this._countdown !== 'over' || !this.opened) return;
    this._countdown = 'none';
    void this.generateActionEvent(InteractionIds.ACTION_TIME_OUT);
  }

  private renew({ repeat }: Captcha): void {
    this.clearCaptchaImage();
    this.generateCaptchaImage();
    this.input.text = '';
    showElements(this, { captchaIncorrect: !!repeat });
    this._refreshLock.reset();
  }

  private generateCaptchaImage(): void {
    if (!this._captcha?.base64) return QVLog.error('Dialog receive empty captcha?', this);
    const assetId = ServerAssets.register(this._captcha.base64);
    // The picture is scaled to its final size. No other view uses it, so it is destroyed with the dialog.
    const config = { scaleType: SkinScaleType.FIT, isMultiScaleImage: true };
    const skin = SkinsManager.createSkin(SkinType.IMAGE, assetId, config);
    this._picture = { skin, assetId };
    if (AppInfo.mobile) blend(skin, SupportedBlendModes.MULTIPLY);
    this.captchaContainer.addChild(skin);
    this.drawLayout();
  }

  private clearCaptchaImage(): void {
    if (!this._picture) return;
    SkinsManager.destructSkin(this._picture.skin);
    ServerAssets.destroy(this._picture.assetId);
    this._picture = undefined;
  }
}

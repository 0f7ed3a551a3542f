import { AppInfo } from '../../core/environment/AppInfo';
import { iOSConstants } from '../../core/environment/iOSConstants';
import { QVLog } from '../../core/log/QVLog';
import type { CanvasStage } from './CanvasStage';
import { DeviceOrientation } from './DeviceOrientation';
import { ResolutionCall } from './ResolutionCall';
import { ScrollFullScreen } from './ScrollFullScreen';
import type { SizingState } from './sizing';

/**
 * Full-screen mode of all platforms. Android enters it with the next tap. On desktop, the stage follows the
 * browser. Phones without this mode hide the browser's bars by scrolling.
 */
export class FullScreen {
  private _active = false;
  private _withdrawn = false;
  private _byTap = false;
  private readonly _elements: ScrollFullScreen;

  constructor(
    private readonly _stage: CanvasStage,
    private readonly _state: SizingState,
  ) {
    this._elements = new ScrollFullScreen(_stage.application);
  }

  get active(): boolean {
    return this._active;
  }

  /** True if the platform has refused the full-screen mode. */
  get withdrawn(): boolean {
    return this._withdrawn;
  }

  /** Makes taps enter the full-screen mode. */
  setupAndroid(): void {
    QVLog.info("[window] Android fullscreen available='true'", this);
    this._stage.fullscreenAvailable = this._byTap = true;
    // Don't listen to "touchend" as well. The browser may refuse a second request, or one after a swipe.
    this._stage.application.addEventListener('click', this.eventListenerEnter);
    this.follow();
  }

  follow(): void {
    document.addEventListener('fullscreenchange', this.eventListenerChange);
  }

  setupIOS(value: boolean): void {
    if (this._state.iOSFullScreenAvailable === value) return;
    this._state.iOSFullScreenAvailable = value;
    QVLog.info(`[window] iOS fullscreen available='${value}'`, this);
    this.drawIOS();
  }

  /**
   * Updates the full-screen mode after a rotation, on phones whose browser only hides its bars when the page
   * is scrolled.
   */
  drawIOS(): void {
    const { iOSFullScreenAvailable, realOrientation, orientation } = this._state;
    const scrolled =
      iOSFullScreenAvailable &&
      Boolean(realOrientation?.includes('landscape')) &&
      orientation === DeviceOrientation.LANDSCAPE;
    this._elements.active = scrolled;
    const active = !scrolled || iOSConstants.isIOSFullScreen();
    this._elements.invites = !active;
    if (active === this._active) return;
    QVLog.info(`[window] Draw iOs full screen '${active}'${scrolled ? '[active]' : ''}`, this);
    this._active = active;
    this._stage.callEvent(ResolutionCall.FULL_SCREEN, active);
  }

  fitMask(width: number): void {
    this._elements.fit(width);
  }

  async switch(value: boolean): Promise<void> {
    if (AppInfo.os('ios') || this._active === value || (value && this._withdrawn)) return;
    QVLog.info(`[window] Switch ${value ? 'to' : 'from'} fullscreen`, this);
    try {
      await (value ? document.documentElement.requestFullscreen() : document.exitFullscreen());
    } catch (error) {
      const failure = value ? 'Failed to request FullScreen.' : 'Failed to exit from FullScreen.';
      QVLog.error(`[window] ${failure}\n${String(error)}`, this);
      if (value && AppInfo.mobile) this.withdraw();
    }
  }

  /** Called when a request is refused. The player isn't asked again. */
  private withdraw(): void {
    this._withdrawn = true;
    this._stage.fullscreenAvailable = false;
    this._stage.application.removeEventListener('click', this.eventListenerEnter);
    document.removeEventListener('fullscreenchange', this.eventListenerChange);
  }

  private readonly eventListenerEnter = (): void => {
    QVLog.info('[window] Enter to fullscreen on click!', this);
    void this.switch(true);
  };

  private readonly eventListenerChange = (): void => {
    this._active = Boolean(document.fullscreenElement);
    if (this._byTap) this._stage.fullscreenAvailable = !this._active;
    QVLog.info(`[window] Event fullscreen changed ${this._active}`, this);
    this._stage.callEvent(ResolutionCall.FULL_SCREEN, this._active);
  };
}

/*
 * Ties a panel of throwable items to a button and blocks the button for a pause after a throw.
 * `relay` starts the pause before it passes the action on, and the badge's TIMER_COMPLETE event
 * ends it by enabling the button again. Whether the button is shown depends on a player setting,
 * which is read at construction and again when a settings refresh names it.
 */
import { gsap } from 'gsap';
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import type { ActionData } from '../../../display/objects/ActionSupport';
import { fade, PickerButton } from './PickerButton';
import { ThrowableCoolDown } from './ThrowableCoolDown';
import { ThrowableItemsPanel } from './ThrowableItemsPanel';
import { coolDownTime } from './throwables';
import type { TargetSeat } from './ThrowGesture';

const SETTING = PokerSettings.SHOW_THROWABLE_OBJECTS;
const DEFAULT_BADGE_SIZE = 29;

/** Button that opens the items to throw. Disabled for some seconds after each throw. */
export class ThrowButton extends PickerButton<ThrowableItemsPanel> {
  private readonly coolDown = new ThrowableCoolDown();

  constructor() {
    super(new ThrowableItemsPanel(), 'throwableItemsPanelBg');
    this.followSetting();
  }

  /**
   * The settings object outlives the button, so its listener is removed here with the same method
   * and context that `configurate` used. Tweens of the badge are killed before the badge is
   * destroyed, or they would go on changing a dead object.
   */
  override destructor(): void {
    AppSettings.status.removeEvent(SimpleCall.REFRESH, this.eventSettingChanged, this);
    gsap.killTweensOf(this.coolDown);
    this.coolDown.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { theme, style, coolDown } = this;
    Object.assign(coolDown, { name: 'coolDown', theme, style, skin: 'coolDownBg', visible: false, alpha: 0 });
    this.addChild(coolDown);
    coolDown.addEvent(SimpleCall.TIMER_COMPLETE, () => {
      this.enabled = true;
      fade(coolDown, false);
    });
    AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventSettingChanged, this);
  }

  setSeats(seats: readonly TargetSeat[]): void {
    this.panel.setSeats(seats);
  }

  override showPopout(): void {
    if (!this.panel.isAnimated()) super.showPopout();
  }

  /**
   * A hidden badge is skipped, which is why `relay` calls this again after it starts the fade. A
   * missing or zero configured size falls back to 29. In a button 60 wide, such a badge gets x =
   * round(31 / 2) = 16.
   */
  override drawLayout(): void {
    super.drawLayout();
    const { coolDown } = this;
    if (!coolDown.visible) return;
    const size = this._configurator?.size('bgCoolDownSize');
    coolDown.setSize(
      this.conv(size?.width) || DEFAULT_BADGE_SIZE,
      this.conv(size?.height) || DEFAULT_BADGE_SIZE,
    );
    coolDown.setPosition(
      Math.round((this.width - coolDown.width) / 2),
      Math.round((this.height - coolDown.height) / 2),
    );
  }

  protected arrange(_width: number, height: number): [number, number] {
    const top = height - this.pixels('panelBottomOffset');
    return [top, top];
  }

  /**
   * While a seat is highlighted, the press belongs to the throw and must not reach the base class.
   */
  protected override pressedOutside(): void {
    if (!this.panel.isTargetSelectionStage()) super.pressedOutside();
  }

  protected override relay(data: ActionData): void {
    this.enabled = false;
    fade(this.coolDown, true);
    this.drawLayout();
    // With both times at 0, the whole pause is still to come.
    this.coolDown.startTimeBank(coolDownTime(), 0, 0);
    super.relay(data);
  }

  private eventSettingChanged(_type: string, _settings: unknown, keys: readonly string[]): void {
    if (keys.includes(SETTING)) this.followSetting();
  }

  private followSetting(): void {
    this.visibility.process(SETTING, AppSettings.boolean(SETTING));
  }
}

Interfaces.mark(ThrowButton, 'ISeatDependent');

import { Graphics } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import type { SkinObject } from '../../display/skins/SkinObject';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { SeatConstants } from '../contracts/SeatConstants';
import { SeatSkin } from './SeatSkin';

/** Time of a turn in milliseconds. `startTime` and `currentTime` are server times. */
export interface TurnTime {
  readonly delay: number;
  readonly startTime: number;
  readonly currentTime: number;
}

const DEGREE = Math.PI / 180;
/** Angle between two corners of the sector. */
const SECTOR_STEP = 60 * DEGREE;
const LONG_TURN = 20_000;

function setAnchor(skin: SkinObject | undefined, anchor: number): void {
  if (Interfaces.check(skin, 'ISprite')) skin.anchor.set(anchor);
}

/**
 * Remaining time of a turn: a ring or bar that becomes shorter. Without a mask, a ring that rotates faster
 * and faster.
 */
export class SeatTimer extends SeatSkin {
  static readonly DECREASE = 'dec';
  static readonly INCREASE = 'inc';
  static readonly MASK_NONE = 'none';
  static readonly MASK_NORMAL = 'normal';
  static readonly MASK_ROUND = 'round';
  /** Rotation in radians per frame, at the start and at the end of a turn. */
  static readonly SPEED_MIN = 4 * DEGREE;
  static readonly SPEED_MAX = 10 * DEGREE;
  /** "attention" is raised this long before the end of a short or a long turn. */
  static readonly TIME_SMALL = 3000;
  static readonly TIME_LARGE = 5000;

  private _type: string = SeatTimer.DECREASE;
  private _minimum = 0;
  private _maximum = 1;
  private _value = 1;
  private _active = false;
  private turned = 0;
  private warningTime = 0;
  private maskType: string = SeatTimer.MASK_NORMAL;
  private shape: Graphics | undefined;
  private drawnPixel = -1;
  private used: SkinObject | undefined;
  private progress: SkinObject | undefined;
  private light: SkinObject | undefined;

  override destructor(): void {
    if (this.destroyed) return;
    this.stopDelay();
    this.dropSkins();
    this.shape?.destroy();
    super.destructor();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    this.maskType = this._configurator!.string('maskType', SeatTimer.MASK_NORMAL);
    if (this.progress) this.progress.mask = null;
    this.shape?.destroy();
    this.shape = this.maskType === SeatTimer.MASK_NONE ? undefined : this.addChild(new Graphics());
    // Changes of the shape update the whole render group. Use a separate group instead of the one of the
    // table.
    if (this.shape) this.enableRenderGroup();
    if (this.progress) this.progress.mask = this.shape ?? null;
  }

  get active(): boolean {
    return this._active;
  }

  get type(): string {
    return this._type;
  }

  set type(value: string) {
    if (value === this._type) return;
    this._type = value;
    this.invalidateSize();
  }

  /** Start of the turn in local time. */
  get minimum(): number {
    return this._minimum;
  }

  set minimum(value: number) {
    if (value === this._minimum) return;
    this._minimum = value;
    this.invalidateSize();
  }

  get maximum(): number {
    return this._maximum;
  }

  set maximum(value: number) {
    if (value === this._maximum) return;
    this._maximum = value;
    this.invalidateSize();
  }

  get value(): number {
    return this._value;
  }

  set value(value: number) {
    if (value === this._value) return;
    this._value = value;
    this.invalidateSize();
  }

  setDelay({ delay, startTime, currentTime }: TurnTime): void {
    if (delay > 0 && startTime > 0) {
      this._minimum = performance.now() - (currentTime - startTime);
      this._maximum = this._minimum + delay;
    }
    this.warningTime = this._maximum - (delay < LONG_TURN ? SeatTimer.TIME_SMALL : SeatTimer.TIME_LARGE);
    if (this._minimum < this._maximum && !this._active) {
      this._active = true;
      Resolution.stage.addEvent(ResolutionCall.ENTER_FRAME, this.eventListenerFrame, this);
    }
    this.refresh();
  }

  stopDelay(): void {
    if (!this._active) return;
    this._active = false;
    Resolution.stage.removeEvent(ResolutionCall.ENTER_FRAME, this.eventListenerFrame, this);
    if (!this.shape) this.drawLayout();
  }

  /** Returns the elapsed part of the turn, from 0 to 1. */
  getProgress(): number {
    return Math.min(Math.max((this._value - this._minimum) / (this._maximum - this._minimum) || 0, 0), 1);
  }

  override drawStyles(): void {
    if (!this.skin) return;
    this.dropSkins();
    this.used = this.addSkin(`${this.skin}Used`, this.state);
    this.progress = this.addSkin(`${this.skin}Active`, this.frameIn(SeatConstants.TIMER_STATES_DESKTOP));
    if (this.hasSource(`${this.skin}Light`)) this.light = this.addSkin(`${this.skin}Light`, this.state);
    if (this.progress) this.progress.mask = this.shape ?? null;
    setAnchor(this.progress, this.shape ? 0 : 0.5);
    setAnchor(this.light, 0.5);
    const size = this.light?.getCoreSize();
    if (size) this.light?.setSize(size.width, size.height);
  }

  override drawLayout(): void {
    const { width, height, progress, light, shape } = this;
    if (!width || !height || !progress) return;
    this.drawnPixel = this.pixel;
    const share = this._type === SeatTimer.DECREASE ? 1 - this.getProgress() : this.getProgress();
    progress.visible = shape ? share > 0 : this._active;
    progress.setSize(width, height);
    this.used?.setSize(width, height);
    if (!shape) {
      if (light) light.visible = this._active;
      if (Interfaces.check(progress, 'ISprite')) {
        progress.rotation = this.turned;
        progress.setPosition(width / 2, height / 2);
      }
      this.placeLight(this.turned);
    } else if (this.maskType === SeatTimer.MASK_ROUND) {
      this.drawSector(shape, share * 2 * Math.PI);
      this.placeLight(-share * 2 * Math.PI);
    } else {
      shape
        .clear()
        .rect(0, 0, width * share + 1, height)
        .fill(0xffffff);
      light?.setPosition(width * share + 1, height / 2);
    }
  }

  protected override dropSkins(): void {
    super.dropSkins();
    this.used = this.progress = this.light = undefined;
  }

  /** The position of the end along the edge, in screen pixels. */
  private get pixel(): number {
    const { scaleX, devicePixelRatio } = Resolution.stage;
    return Math.round(this.getProgress() * 2 * (this.width + this.height) * scaleX * devicePixelRatio);
  }

  /** Draws a sector, counterclockwise from the top. */
  private drawSector(shape: Graphics, angle: number): void {
    const [x, y] = [this.width / 2, this.height / 2];
    // The straight edges between the corners must be outside the skin.
    const radius = Math.hypot(x, y) / Math.cos(SECTOR_STEP / 2);
    shape.clear().moveTo(x, y);
    for (let corner = 0; corner < angle + SECTOR_STEP; corner += SECTOR_STEP) {
      const at = Math.min(corner, angle);
      shape.lineTo(x - radius * Math.sin(at), y - radius * Math.cos(at));
    }
    shape.closePath().fill(0xffffff);
  }

  private placeLight(angle: number): void {
    if (!this.light) return;
    const radius = this.width / 2 - this.conv(this._configurator?.pixel('lightOffset'));
    this.light.setPosition(
      this.width / 2 + radius * Math.sin(angle),
      this.height / 2 - radius * Math.cos(angle),
    );
  }

  private refresh(): void {
    this._value = performance.now();
    if (this.warningTime !== 0 && this._value > this.warningTime) {
      this.warningTime = 0;
      this.callEvent(SimpleCall.ATTENTION);
    }
    if (this._active && this.shape && this.pixel === this.drawnPixel) return;
    // While the table is hidden, don't draw. The next frame after it is shown will do it.
    if (!this._active || DisplayUtils.isOnVisible(this)) this.drawLayout();
  }

  private eventListenerFrame(): void {
    this.turned +=
      SeatTimer.SPEED_MIN + (SeatTimer.SPEED_MAX - SeatTimer.SPEED_MIN) * this.getProgress() ** 3;
    this.refresh();
  }
}

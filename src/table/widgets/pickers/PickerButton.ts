/*
 * Opens a picker panel with an optional backdrop in a container outside the button, and closes it
 * again. showPopout() asks the subclass for positions, adds both parts and subscribes to the panel
 * and the stage; hidePopout() ends these subscriptions before it closes the panel. Selections of
 * the panel are passed on as the button's own action. Presses outside, a back request, a resize or
 * an overlay request close the panel too.
 */
import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { TButton } from '../../../controls/buttons/TButton';
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { Subscriptions } from '../../../core/events/Subscriptions';
import { ActionSupport, type ActionData } from '../../../display/objects/ActionSupport';
import type { ClickData } from '../../../display/objects/ClickData';
import { MouseCall } from '../../../display/objects/MouseCall';
import { Resolution } from '../../../display/stage/Resolution';
import { ResolutionCall } from '../../../display/stage/ResolutionCall';
import { Background } from '../../../framework/components/Background';
import type { TableElements } from '../../contracts/markers';
import type { PickerPanel } from './PickerPanel';

const BG_ANIMATION_DURATION = 0.3;
const DEFAULT_BG_HEIGHT = 200;

/** Fades an element in, or fades it out and hides it. */
export function fade(target: Container, shown: boolean): void {
  if (shown) target.visible = true;
  // When fading out, the element has to stay visible until the end, or the animation couldn't be
  // seen.
  const onComplete = () => void (target.visible = shown);
  // Overwriting stops an opposite fade that is still running, whose callback would set the wrong
  // visibility.
  const motion = { alpha: Number(shown), duration: BG_ANIMATION_DURATION, ease: 'none', overwrite: true };
  Resolution.registerAnimation(gsap.to(target, { ...motion, onComplete }));
}

/** Button that opens a panel above the table. Raises the panel's selection as its own "action". */
export abstract class PickerButton<Panel extends PickerPanel> extends TButton {
  readonly temporary = true;
  protected override _toggle = true;
  /**
   * Filled by showPopout() and cleared by hidePopout(), so nothing is heard while the panel is
   * closed.
   */
  private readonly whileOpen = new Subscriptions(this);
  private backdrop: Background | undefined;
  /**
   * Where the panel opens; null stands for the stage.
   */
  private hintContainer: Container | null = null;
  private _opened = false;

  constructor(
    protected readonly panel: Panel,
    private readonly backdropSkin: string,
  ) {
    super();
  }

  /**
   * Prepares the panel for the size of the container. Returns the top positions of the panel and the
   * backdrop.
   */
  protected abstract arrange(width: number, height: number, backdropHeight: number): [number, number];

  override destructor(): void {
    if (this.destroyed) return;
    // Closes without animation, because the parts are destroyed right after it.
    this.hidePopout(true);
    // Both parts sit in another container while open, so destroying the button's children wouldn't
    // reach them. That container may also have destroyed them already.
    for (const part of [this.backdrop, this.panel]) {
      part?.removeFromParent();
      if (!part?.destroyed) part?.destructor();
    }
    if (this.backdrop) gsap.killTweensOf(this.backdrop);
    this.hintContainer = null;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { theme, style, panel } = this;
    // Without "useBg" there is no backdrop, and the rest works without one.
    if (this._configurator?.boolean('useBg'))
      this.backdrop = Object.assign(new Background(), { theme, skin: this.backdropSkin, clickable: false });
    // Add the panel for a moment, because it only reads its style on the stage.
    this.removeChild(this.addChild(Object.assign(panel, { theme, style })));
  }

  setElements(elements: TableElements): void {
    this.panel.setElements(elements);
  }

  setHintContainer(container: Container | null): void {
    this.hintContainer = container;
  }

  get opened(): boolean {
    return this._opened;
  }

  back(): void {
    this.hidePopout();
  }

  showPopout(): void {
    if (this._opened) return;
    this._opened = this.selected = true;
    this.clearToolTip();
    const { panel, backdrop, whileOpen } = this;
    const { stage } = Resolution;
    const container = this.hintContainer ?? stage;
    // A container without a width or height can't place anything, so the size of the screen is
    // used instead.
    const { width, height } = container.width && container.height ? container : Resolution;
    const backdropHeight = this.pixels('bgHeight', DEFAULT_BG_HEIGHT);
    // Runs before the panel is placed and opened, because it may change the panel's layout and so
    // its height.
    const [panelTop, backdropTop] = this.arrange(width, height, backdropHeight);
    if (backdrop) {
      backdrop.setSize(width, backdropHeight);
      backdrop.setPosition(0, Math.round(backdropTop));
      // Start transparent for the fade. Adding the backdrop before the panel puts it underneath.
      backdrop.alpha = 0;
      fade(container.addChild(backdrop), true);
    }
    panel.setPosition(Math.round(width / 2), Math.round(panelTop));
    container.addChild(panel).redraw();
    whileOpen.on(panel, {
      [SimpleCall.CLOSE]: this.back,
      [SimpleCall.ACTION]: (_type, _panel, data: ActionData) => this.relay(data),
    });
    panel.open();
    Resolution.back.add(this);
    // Ties the entry in the back list to the other subscriptions, so clearing them removes it as
    // well.
    whileOpen.add(() => Resolution.back.remove(this));
    const hideAtOnce = () => this.hidePopout(true);
    whileOpen.on(stage, {
      [MouseCall.DOWN]: (_type, _stage, { subTargets }: ClickData) => {
        // A press on the button itself must not count as outside: it would close the panel, and
        // the click that follows would open it again.
        if (!subTargets.includes(this) && !subTargets.includes(panel)) this.pressedOutside();
      },
      [ResolutionCall.CLOSE_OVERLAY]: hideAtOnce,
      [ResolutionCall.RESIZE_STOP]: hideAtOnce,
    });
  }

  hidePopout(instantly = false): void {
    // Done even if nothing is open, so that the button doesn't stay selected without a panel.
    this.selected = false;
    if (!this._opened) return;
    this._opened = false;
    // Comes before close(), so that nothing the panel raises while closing gets back here.
    this.whileOpen.clear();
    const { panel, backdrop } = this;
    if (!panel.destroyed) panel.close(instantly);
    if (!backdrop || backdrop.destroyed) return;
    if (!instantly) return fade(backdrop, false);
    // A fade that is still running would overwrite the final values set below.
    gsap.killTweensOf(backdrop);
    Object.assign(backdrop, { alpha: 0, visible: false });
  }

  override eventListenerActionClick(): void {
    if (!this.responsive) return;
    if (this.selected) this.hidePopout();
    else this.showPopout();
  }

  protected pressedOutside(): void {
    this.hidePopout();
  }

  protected relay(data: ActionData): void {
    this.callEvent(SimpleCall.ACTION, ActionSupport.recallAction(data, this.panel));
  }

  protected pixels(key: string, byDefault = 0): number {
    const value = this._configurator?.pixel(key);
    // A value of 0 counts as missing. The default is returned as it is, without conversion.
    return value ? this.conv(value) : byDefault;
  }
}

Interfaces.mark(PickerButton, 'IHintContainerDependent', 'IBackTarget', 'IElementsDependent');

/*
 * Connects a toggle button with a popout machine, which holds the state of the popout and knows
 * this button as its owner. Clicks, hovering, layout changes and removal from the stage are turned
 * into calls to the machine, and its state is copied to the param "popoutState". The machine
 * exists only between configurate() and destructor(); outside that time, requests do nothing and
 * the getters return defaults. Subclasses supply the popout itself by overriding the two prepare
 * methods.
 */
import type { Container } from 'pixi.js';
import {
  PopoutMachine,
  PopoutState,
  type PopoutContainer,
  type PopoutOwner,
} from '../../controls/popouts/PopoutMachine';
import { Interfaces } from '../../core/events/Interfaces';
import type { ShapeStyle } from '../../core/geometry/ShapeStyle';
import { PopoutStyle } from '../../display/animation/PopoutStyle';
import type { ClickData } from '../../display/objects/ClickData';
import type { RootContainer } from '../../display/objects/RootContainer';
import { ToggleMixin } from '../mixins/ToggleMixin';
import { CompositeButton } from './CompositeButton';

const MASK_ALPHA = 0.01;
const MASK_FADE_SECONDS = 0.1;

/**
 * Composite toggle button with a popout, which subclasses create. The popout opens on click or on hover. The
 * param "popoutState" contains its state. Raises "opened" and "closed".
 */
export class CompositeContextBox extends ToggleMixin(CompositeButton) implements PopoutOwner {
  static readonly STYLE_POPOUT = 'popout';
  static readonly STYLE_POPOUT_CLICK_MASK = 'popoutClickMask';
  static readonly STYLE_SHOW_ON_OVER = 'showOnOver';

  readonly temporary = true;

  private _machine: PopoutMachine | undefined;
  private _showOnOver = false;
  private _hintContainer: PopoutContainer | null = null;

  override destructor(): void {
    // The machine goes first, while the button is still intact. Clearing the field makes later
    // calls, such as hidePopout() on removal from the stage, harmless during the rest of the
    // destruction.
    this._machine?.destructor();
    this._machine = undefined;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const shape = this.getStyle<ShapeStyle>(CompositeContextBox.STYLE_POPOUT_CLICK_MASK);
    // Without the style there is no mask. An alpha of 0 counts as not set and becomes 0.01, so a
    // mask can be nearly invisible but not fully transparent.
    const mask = shape && {
      color: shape.color || 0,
      alpha: shape.alpha || MASK_ALPHA,
      fadeIn: MASK_FADE_SECONDS,
    };
    this._showOnOver = this.getStyle<boolean>(CompositeContextBox.STYLE_SHOW_ON_OVER) ?? false;
    this._machine = new PopoutMachine(this, { style: this.popoutStyle, showOnOver: this._showOnOver, mask });
  }

  override invalidateComplexLabel(): void {
    super.invalidateComplexLabel();
    this._machine?.invalidateLabels();
  }

  /** Sets the container for popouts. The default is the stage. */
  setHintContainer(container: Container | null): void {
    this._hintContainer = container as PopoutContainer | null;
  }

  /** Creates or updates the popout without showing it. If the result is empty, no popout opens. */
  async preparePopoutToShow(
    _container: PopoutContainer,
    _refreshLabels: boolean,
  ): Promise<RootContainer | undefined> {
    throw new Error(
      'preparePopoutToShow must be overridden: it returns the popout to show, or null to show none',
    );
  }

  /**
   * Counterpart of preparePopoutToShow(), where a subclass undoes what it attached to the popout.
   */
  preparePopoutToHide(): void {
    throw new Error('preparePopoutToHide must be overridden');
  }

  getContainerForPopout(): PopoutContainer | null {
    return this._hintContainer;
  }

  isPopoutAvailable(): boolean {
    return true;
  }

  /**
   * The selection follows the popout, so a popout that closes without a click on the button also
   * releases the button. The next click then selects it again and opens the popout instead of
   * closing it.
   */
  drawPopoutActive(active: boolean): void {
    if (this.toggle) this.selected = active;
    this.params.popoutState = active ? PopoutState.WAITING : PopoutState.NONE;
  }

  drawPopoutOpened(): void {
    this.publishState();
  }

  /**
   * Increased each time the popout is hidden. A popout that was prepared with an older number is discarded.
   */
  get popoutIteration(): number {
    return this._machine?.iteration ?? 1;
  }

  /** Also true while the popout fades out. */
  get opened(): boolean {
    // Because this includes the fade-out, it can be true when the state is no longer OPENED.
    // back() therefore checks the state instead.
    return this._machine?.placed ?? false;
  }

  back(): void {
    if (this._machine?.state === PopoutState.OPENED) this.hidePopout();
  }

  async showPopout(instantly = false): Promise<void> {
    await this._machine?.show(instantly);
  }

  hidePopout(instantly = false): void {
    this._machine?.hide(instantly);
  }

  requireStopPropagation(type: string, target: unknown): boolean {
    return this._machine?.requireStopPropagation(type, target) ?? false;
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    // A disabled button must not keep a popout that the user can still operate.
    if (keys.has('enabled') && !this.enabled) this.hidePopout();
  }

  override eventListenerRemovedFromStage(event?: unknown): void {
    super.eventListenerRemovedFromStage(event);
    // Hides at once, because the button is already gone from the stage and the popout shouldn't
    // outlast it for a fade.
    this.hidePopout(true);
  }

  /** The click only opens the popout and raises no action. */
  override async processClickAction(): Promise<void> {}

  override async processMouseClick(data: ClickData): Promise<void> {
    // The inherited handling has to finish first, since "selected" decides below whether this
    // click opens or closes the popout.
    await super.processMouseClick(data);
    // With hovering, only the pointer's entering and leaving control the popout, so a click must
    // not close it.
    if (this._showOnOver) return;
    if (this.selected) await this.showPopout();
    else this.hidePopout();
  }

  override eventListenerOver(type: string, target: unknown, data: ClickData): void {
    super.eventListenerOver(type, target, data);
    if (!this._showOnOver) return;
    this._machine?.hover();
    // Publishes the state right away, so that a popout that still waits for its delay already
    // shows as DELAYED in the param.
    this.publishState();
  }

  override eventListenerOut(type: string, target: unknown, data: ClickData): void {
    super.eventListenerOut(type, target, data);
    // Any state except NONE is hidden, including a pending delay. Leaving the button early thus
    // cancels the opening.
    if (this._showOnOver && this._machine?.state !== PopoutState.NONE) this.hidePopout();
  }

  override drawPosition(horizontal: boolean, vertical: boolean): void {
    this._machine?.follow();
    super.drawPosition(horizontal, vertical);
  }

  override drawLayout(): void {
    super.drawLayout();
    // Follows after the layout, so that the popout is placed by the button's new size.
    this._machine?.follow();
  }

  protected get popoutStyle(): PopoutStyle {
    // The fallback lets callers read fields such as the padding without checking whether a style
    // is set.
    return this.getStyle<PopoutStyle>(CompositeContextBox.STYLE_POPOUT) ?? PopoutStyle.ZERO;
  }

  private publishState(): void {
    if (this._machine) this.params.popoutState = this._machine.state;
  }
}

Interfaces.mark(CompositeContextBox, 'IFocusTarget', 'IPropagationStopped', 'IHintContainerDependent');

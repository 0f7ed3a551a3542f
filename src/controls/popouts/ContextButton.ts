/*
 * Ties a toggle button to a PopoutMachine. Clicks, hover, disabling and removal from the stage
 * become show and hide calls, and the machine calls back through the PopoutOwner methods to get a
 * container, prepare the popout and draw the button as active. The selected state comes from the
 * machine through drawPopoutActive, not from outside. There is no machine before configurate or
 * after destructor, and calls then do nothing or return the values of a closed popout.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { XPath } from '../../core/xml/XPath';
import { PopoutStyle } from '../../display/animation/PopoutStyle';
import type { ClickData } from '../../display/objects/ClickData';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import type { RootContainer } from '../../display/objects/RootContainer';
import { TButton } from '../buttons/TButton';
import { Style } from '../contracts/Style';
import { PopoutMachine, PopoutState, type PopoutContainer, type PopoutOwner } from './PopoutMachine';

/** Button that opens a popout next to itself. Subclasses create the popout. Raises "opened" and "closed". */
export abstract class ContextButton extends TButton implements PopoutOwner {
  static readonly STYLE_SHOW_ON_OVER = 'showOnOver';

  readonly temporary = true;
  protected override _toggle = true;
  protected _popoutStyle = PopoutStyle.ZERO;
  protected _showOnOver = false;
  private _machine: PopoutMachine | undefined;
  private _hintContainer: PopoutContainer | null = null;

  abstract preparePopoutToShow(
    container: PopoutContainer,
    validateLabels: boolean,
  ): Promise<RootContainer | null | undefined>;

  abstract preparePopoutToHide(): void;

  override destructor(): void {
    // Must run before the base destructor, because closing calls back into this button. Once the
    // field is undefined, later hide calls do nothing.
    this._machine?.destructor();
    this._machine = undefined;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    // Without a mask node the machine listens for presses on the stage instead. An alpha of 0 or
    // NaN becomes a nearly invisible mask there.
    const node = this._configurator!.node(Style.MASK);
    const mask = node && {
      color: DisplayUtils.extractColor(XPath.string(node, '@color'), 0),
      alpha: Number(XPath.string(node, '@alpha')),
    };
    // The machine keeps the style values as they are at this moment.
    this._machine = new PopoutMachine(this, { style: this._popoutStyle, showOnOver: this._showOnOver, mask });
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    this._popoutStyle = this._configurator!.popout(Style.POPOUT, PopoutStyle.ZERO);
    this._showOnOver = this._configurator!.boolean(ContextButton.STYLE_SHOW_ON_OVER);
  }

  /** Only opening or closing the popout changes this. */
  override get selected(): boolean {
    return super.selected;
  }

  override set selected(_value: boolean) {}

  override get enabled(): boolean {
    return super.enabled;
  }

  override set enabled(value: boolean) {
    super.enabled = value;
    // Also cancels a popout that is still being prepared, because the hide makes its result
    // outdated.
    if (!value) this.hidePopout();
  }

  get popoutState(): PopoutState {
    return this._machine?.state ?? PopoutState.NONE;
  }

  /**
   * The fallback 1 equals the first number of a new machine.
   */
  get popoutIteration(): number {
    return this._machine?.iteration ?? 1;
  }

  /**
   * Stays true during the closing animation, when popoutState is already NONE.
   */
  get opened(): boolean {
    return this._machine?.placed ?? false;
  }

  setHintContainer(container: PopoutContainer | null): void {
    this._hintContainer = container;
  }

  getContainerForPopout(): PopoutContainer | null {
    return this._hintContainer;
  }

  isPopoutAvailable(): boolean {
    return true;
  }

  /**
   * Resolves when the popout starts to appear or is canceled, not when its animation ends.
   */
  async showPopout(instantly = false): Promise<void> {
    await this._machine?.show(instantly);
  }

  hidePopout(instantly = false): void {
    this._machine?.hide(instantly);
  }

  back(): void {
    if (this.popoutState === PopoutState.OPENED) this.hidePopout();
  }

  drawPopoutActive(active: boolean): void {
    // Writes to the base setter, because the setter of this class ignores its value.
    super.selected = active;
    if (active) this.clearToolTip();
  }

  requireStopPropagation(type: string, target: unknown): boolean {
    return this._machine?.requireStopPropagation(type, target) ?? false;
  }

  override isToolTipAvailable(): boolean {
    return this.popoutState === PopoutState.NONE && !this._showOnOver && super.isToolTipAvailable();
  }

  override invalidateComplexLabel(): void {
    super.invalidateComplexLabel();
    this._machine?.invalidateLabels();
  }

  override eventListenerActionClick(): void {
    if (this._showOnOver || !this.responsive) return;
    // The button is selected from the start of the preparation, so a second click while the popout
    // is WAITING cancels it.
    if (this.selected) this.hidePopout();
    else void this.showPopout();
  }

  override eventListenerOver(type?: string, target?: unknown, data?: ClickData): void {
    super.eventListenerOver(type, target, data);
    if (this._showOnOver && this.enabled) this._machine?.hover();
  }

  override eventListenerOut(type?: string, target?: unknown, data?: ClickData): void {
    super.eventListenerOut(type, target, data);
    // Includes DELAYED, so leaving the button before the delay ends also returns the machine to
    // NONE.
    if (this._showOnOver && this.popoutState !== PopoutState.NONE) this.hidePopout();
  }

  override eventListenerRemovedFromStage(event?: unknown): void {
    // Instant, so that the popout doesn't stay to fade out after its anchor is gone.
    this.hidePopout(true);
    super.eventListenerRemovedFromStage(event);
  }

  override drawPosition(horizontal: boolean, vertical: boolean): void {
    // Requests a layout after a move too, because the popout follows its anchor in drawLayout.
    if (this.opened) this.invalidateSize();
    super.drawPosition(horizontal, vertical);
  }

  override drawLayout(): void {
    super.drawLayout();
    this._machine?.follow();
  }
}

Interfaces.mark(
  ContextButton,
  'IBackTarget',
  'IFocusTarget',
  'IPropagationStopped',
  'IHintContainerDependent',
);

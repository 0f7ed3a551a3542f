/*
 * Draws a player's style, aggression and luck as a stack of rows that can unfold to show longer
 * texts. drawProperties fills the rows, and arrange measures the visible ones, applies the sizes
 * and returns the remaining target values without setting them. drawLayout assigns those targets
 * at once, while a click hands the same targets to a gsap timeline. Both paths stop a running
 * timeline first, so that two writers don't compete for the same elements.
 */
import { gsap } from 'gsap';
import { TButton } from '../../controls/buttons/TButton';
import { Label } from '../../controls/labels/Label';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import type { ActionData } from '../../display/objects/ActionSupport';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { SimpleShape } from '../../display/objects/SimpleShape';
import { Resolution } from '../../display/stage/Resolution';
import { autoSizing } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';
import { Content } from '../../framework/components/Content';
import type { HudInfo } from '../../net/parsers/table/GameStateDataParser.seats';
import { HudLucks } from '../../net/vocabulary/tables/HudNames';
import { PokerWebLinks } from '../../net/vocabulary/web/PokerWebLinks';
import { locale, styled } from '../../wording/texts';
import { readHudConfig } from './hudConfig';
import { HudIconLabel } from './HudIconLabel';
import { SeatBlock } from './SeatBlock';
import { animatedPlan, staticPlan, type Line } from './styleLayout';

const ANIMATION_TIME = 0.3;
/**
 * Seconds from the start of the timeline until the texts begin to fade. The ground and the icon
 * rows move from the start.
 */
const ANIMATION_DELAY = 0.08;
const REDIRECT = 'redirect';

/**
 * Shows a player's playing style and luck. A tap opens the descriptions. Raises "resize", and "action" for
 * help.
 */
export class HudGameStyleInfo extends autoSizing(SeatBlock<HudInfo['gameStyle']>) {
  /** With any value except "top", the descriptions open downwards. */
  openDirection: string = Direction.TOP;

  protected readonly path = 'hud.gameStyle';
  private readonly _background = new Background();
  private readonly _content = new Content();
  /**
   * A child of this block only while an animation runs, see stopAnimation.
   */
  private readonly _animationMask = new SimpleShape();
  private readonly _buttonInfo = new TButton();
  private readonly _switcher = new Background();
  /** The rows from top to bottom. */
  private readonly _lines = {
    GameStyle: new HudIconLabel(),
    GameStyleTitle: new Label(),
    GameStyleDescription: new Label(),
    AggressionTitle: new Label(),
    AggressionDescription: new Label(),
    Luck: new HudIconLabel(),
    LuckLabel: new Label(),
  };
  private _open = false;
  private _animated = true;
  /**
   * True while arrange redraws the rows to measure them. drawLayout returns at once then, so a row
   * that reports a new size can't start a nested layout.
   */
  private _measuring = false;
  private _animation: gsap.core.Timeline | undefined;

  constructor() {
    super();
    this.isAutoSize = true;
  }

  override destructor(): void {
    if (this.destroyed) return;
    // This also takes the mask out of the display tree, which is why the mask needs its own
    // destructor call below.
    this.stopAnimation();
    this._animationMask.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { skin, format, style, _content: content, _configurator: settings } = this;
    this._animated = settings!.boolean('animated', true);
    const visible = settings!.boolean('useBackground', true);
    this.addChild(Object.assign(this._background, { skin: `${skin}Bg`, visible, clickable: true }), content);
    Object.assign(this._switcher, { skin: `${skin}IconSwitch`, clickable: false });
    Object.assign(this._buttonInfo, {
      name: 'buttonInfo',
      style,
      hint: 'STR_HUD_HELP_INFO',
      action: REDIRECT,
      skin: `${skin}EmptyButton`,
      icon: `${skin}ButtonInfoIcon`,
    });
    content.addChild(this._buttonInfo, this._switcher);
    // The keys become the names of the rows, and arrange derives the kind of a row from its name.
    // The texts start transparent because the block starts closed.
    for (const [name, line] of Object.entries(this._lines)) {
      const look =
        line instanceof Label
          ? { format: `${format}Description`, wordWrap: true, alpha: 0 }
          : { format: `${format}Type`, skin: `${skin}IconBg`, style };
      content.addChild(Object.assign(line, look, { name, isAutoSize: true, clickable: false }));
      if (line instanceof HudIconLabel) line.addEvent(SimpleCall.RESIZE, this.invalidateSize, this);
    }
    this._buttonInfo.addEvent(SimpleCall.ACTION, this.eventListenerInfo, this);
    // Without animation a tap does nothing, and only the setter of "open" changes the state.
    if (this._animated) this.addEvent(MouseCall.CLICK, this.eventListenerClick, this);
    this.follow();
  }

  override store(): void {
    // A stored block is closed, so it doesn't come back unfolded for the next player.
    this.open = false;
    this.stopAnimation();
    super.store();
  }

  override invalidateComplexLabel(): void {
    this.drawSeat();
  }

  get open(): boolean {
    return this._open;
  }

  /**
   * Changes the state without animation, through a normal layout pass. The click handler writes
   * the field directly to avoid that pass.
   */
  set open(value: boolean) {
    if (value === this._open) return;
    this._open = value;
    this.invalidateSize();
  }

  override drawProperties(): void {
    const { entry, _lines: lines } = this;
    const words = entry && readHudConfig(this);
    // Without data or configuration the rows keep their previous texts.
    if (!entry || !words) return;
    const { gameStyle, aggression, luck } = entry;
    const stress = (text: string) => styled(text, `${this.format}DescriptionValue`);
    // A name "Rock" with the short description "careful" gives 'Rock' (careful), where only the
    // quoted name has the value style.
    const styleName = `${stress(`'${words(gameStyle, 'name')}'`)} (${words(gameStyle, 'shortDescription')})`;
    // Neutral luck hides both of its rows. arrange skips invisible rows, so they leave no gap.
    lines.Luck.visible = lines.LuckLabel.visible = luck !== HudLucks.NEUTRAL;
    lines.Luck.show(luck);
    lines.LuckLabel.labelFormat = words(luck, 'fullDescription');
    lines.GameStyle.show(gameStyle, aggression);
    lines.GameStyleTitle.labelFormat = locale('STR_HUD_PREFLOP', styleName);
    lines.GameStyleDescription.labelFormat = words(gameStyle, 'fullDescription');
    lines.AggressionTitle.labelFormat = locale('STR_HUD_POSTFLOP', stress(words(aggression, 'name')));
    lines.AggressionDescription.labelFormat = words(aggression, 'fullDescription');
  }

  override drawLayout(): void {
    if (this._measuring || !this._configurator) return;
    const { width, height } = this;
    // A running timeline would overwrite the values assigned below with its own on the next tick.
    this.stopAnimation();
    for (const [part, place] of this.arrange()) Object.assign(part, place);
    // The size was read before arrange changed it. Listeners are only told about a real
    // difference, so an unchanged layout raises no event.
    if (this.isAutoSize && (width !== this.width || height !== this.height))
      this.callEvent(SimpleCall.RESIZE);
  }

  /**
   * Sets the size of the block. Returns the properties of each element that must change for the current
   * state.
   */
  private arrange(): Map<object, Record<string, number>> {
    const { _open: open, minWidth, maxWidth, minHeight } = this;
    const padding = this.paddingOf().clone();
    const corner = this.paddingOf('switcherPadding').clone();
    const buttonTop = this.paddingOf('buttonPadding').top;
    const [buttonWidth, buttonHeight] = this.sizeOf('buttonSize');
    const [switcherWidth, switcherHeight] = this.sizeOf('switcherSize');
    // The order of the keys in _lines is the order on the screen. The indexes of this array must
    // also match those of plan.tops.
    const shown = Object.values(this._lines).filter(line => line.visible);
    // The suffix of the name selects the kind: "AggressionTitle" is a title, while "LuckLabel" is
    // a description.
    const lines = shown.map((line): Line => ({
      kind: line instanceof HudIconLabel ? 'row' : line.name.endsWith('Title') ? 'title' : 'description',
      measure(limit) {
        // Paddings wider than the block would make the limit negative.
        line.maxWidth = Math.max(0, limit);
        line.redraw();
        return line;
      },
    }));
    const metrics = {
      padding,
      descriptionGap: this.paddingOf('descriptionPadding').gap,
      buttonBottom: buttonTop + buttonHeight,
      buttonWidth,
      minWidth,
      maxWidth,
      minHeight,
    };
    const upward = this.openDirection === Direction.TOP;
    this._measuring = true;
    const plan = this._animated ? animatedPlan(lines, metrics, open, upward) : staticPlan(lines, metrics);
    this._measuring = false;

    const { width, top, groundHeight } = plan;
    const [middleX, middleY] = [Math.round(switcherWidth / 2), Math.round(switcherHeight / 2)];
    this.renderSize(width, plan.height);
    this._buttonInfo.setSize(buttonWidth, buttonHeight);
    this._buttonInfo.x = width - buttonWidth - padding.right;
    this._switcher.setSize(switcherWidth, switcherHeight);
    // The pivot is the middle, so the icon turns in place and its position means its centre. With
    // a width of 200, an icon of 20 and a right padding of 5, x is 185 and the icon covers 175 to
    // 195.
    this._switcher.pivot.set(middleX, middleY);
    this._switcher.x = width - middleX - corner.right;
    this._background.width = this._animationMask.width = width;
    // Only the values in this map can be animated; widths and x positions are already set. An
    // upward block turns the icon by half a circle when open, a downward one when closed.
    const places = new Map<object, Record<string, number>>([
      [this._background, { y: top, height: groundHeight }],
      [this._animationMask, { y: top, height: groundHeight }],
      [this._buttonInfo, { y: top + buttonTop }],
      [
        this._switcher,
        { y: top + groundHeight - middleY - corner.bottom, rotation: open === upward ? Math.PI : 0 },
      ],
    ]);
    shown.forEach((line, index) => {
      line.x = padding.left;
      // Only texts get an alpha value. Icon rows stay visible in both states.
      places.set(line, { y: plan.tops[index]!, ...(line instanceof Label && { alpha: Number(open) }) });
    });
    return places;
  }

  private eventListenerClick(_type: string, _target: unknown, { subTargets }: ClickData): void {
    // The info button lies inside the block, and its tap must not fold or unfold the rows.
    if (subTargets.includes(this._buttonInfo)) return;
    const open = (this._open = !this._open);
    // Killing the old timeline leaves the elements where they are, so a quick second tap reverses
    // the motion from the current positions.
    this.stopAnimation();
    const animation = (this._animation = gsap.timeline({
      defaults: { duration: ANIMATION_TIME, ease: 'sine.out' },
      onComplete: () => this.stopAnimation(),
    }));
    // When opening, a text jumps to its final place and fades in from 0.08 to 0.38 seconds. When
    // closing, it stays where it is and fades out faster, from 0.08 to 0.23 seconds.
    for (const [part, place] of this.arrange()) {
      if (part instanceof Label) {
        if (open) part.y = place['y']!;
        animation.to(
          part,
          { alpha: Number(open), duration: ANIMATION_TIME / (open ? 1 : 2) },
          ANIMATION_DELAY,
        );
      } else animation.to(part, place, 0);
    }
    // The mask moves with the same targets as the background, so rows beyond the edge of the
    // moving ground are cut off.
    this._content.mask = this.addChild(this._animationMask);
    Resolution.registerAnimation(animation);
  }

  /**
   * Can be called at any time, also without an animation. It doesn't move the elements to their
   * targets, so a caller that needs the final state must lay out again.
   */
  private stopAnimation(): void {
    this._animation?.kill();
    this._animation = undefined;
    this._content.mask = null;
    this._animationMask.removeFromParent();
  }

  private eventListenerInfo(_type: string, _button: unknown, data: ActionData): void {
    // The address is added to a copy, and other actions pass through unchanged.
    this.callEvent(SimpleCall.ACTION, data.action === REDIRECT ? { ...data, url: PokerWebLinks.HUD } : data);
  }
}

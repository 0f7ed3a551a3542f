/*
 * Draws a panel that unrolls from a button and fades in or out with the `isActive` param. A click
 * or a press elsewhere on the stage goes to toggle(), which animates `roll.share` between 0 and 1,
 * and drawRoll() turns that share into sizes, visibility, the mask and the hit area. drawLayout()
 * calls drawRoll() as well, so a new layout keeps the current state of the roll. Two further
 * methods turn suit data into values for the composite description.
 */
import { gsap } from 'gsap';
import { CompositeComponent } from '../../composite/component/CompositeComponent';
import { ActionMixin } from '../../composite/mixins/ActionMixin';
import { MouseStateMixin } from '../../composite/mixins/MouseStateMixin';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { ClickData } from '../../display/objects/ClickData';
import { HitArea } from '../../display/objects/HitArea';
import { MouseCall } from '../../display/objects/MouseCall';
import { SimpleShape } from '../../display/objects/SimpleShape';
import { Resolution } from '../../display/stage/Resolution';
import type { SuitEntry } from '../../sessions/ofc/ChineseCardsStatus';

const FADE = 0.25;
const UNROLL = 0.23;

/** Panel with the cards that are still unseen. A tap opens it, and the next tap anywhere closes it. */
export class CardTracker extends MouseStateMixin(ActionMixin(CompositeComponent)) {
  private opened = false;
  /** Progress of the opening animation, from 0 to 1. */
  private readonly roll = { share: 0 };
  private readonly contentMask = new SimpleShape({ color: 0, alpha: 1 });
  /**
   * Holds the stage listener, which exists only while the panel is open.
   */
  private readonly stageEvents = new Subscriptions(this);

  override destructor(): void {
    // Both the panel and its roll object are tween targets. A tween left running would go on
    // drawing a destroyed panel.
    gsap.killTweensOf([this, this.roll]);
    this.stageEvents.clear();
    super.destructor();
  }

  override configurate(): void {
    this.addChild(this.contentMask);
    // The first state is set without a fade. Only later changes of `isActive` are animated.
    this.visible = !!this.params.isActive;
    this.alpha = Number(this.visible);
    super.configurate();
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    if (!keys.has('isActive')) return;
    const active = !!this.params.isActive;
    // The panel must be visible before it fades in, but on the way out it stays visible until the
    // fade is complete.
    this.visible ||= active;
    const onComplete = () => void (this.visible = active);
    // `overwrite` kills an opposite fade that is still running, so its onComplete can't hide a
    // panel that has just become active again.
    const fade = { alpha: Number(active), duration: FADE, ease: 'sine.inOut', overwrite: true, onComplete };
    Resolution.registerAnimation(gsap.to(this, fade));
  }

  override generateLayoutId(): string {
    return String(this.params.orientation);
  }

  override async processMouseClick(): Promise<void> {
    this.toggle(!this.opened);
  }

  override drawLayout(): void {
    super.drawLayout();
    this.drawRoll();
  }

  /** Returns the cards of a suit as a text for the composite description. Seen cards have another format. */
  ranksOf(suits: readonly SuitEntry[] | undefined, suit: string): string {
    // A missing suit gives no cards and so an empty text. An active card of value 7 becomes
    // "{format|7|left}", and an inactive one "{format|7|gone}".
    const cards = suits?.find(entry => entry.suit === suit)?.cards ?? [];
    return cards
      .map(
        ({ value, jokerValue, active }) =>
          `{format|${jokerValue ? '{locale|STR_OFC_JOKER}' : value}|${active ? 'left' : 'gone'}}`,
      )
      .join('\u00a0\u00a0');
  }

  /**
   * Returns the number of cards of a suit, for the composite description. -1 if the game has no such cards.
   */
  totalOf(suits: readonly SuitEntry[] | undefined, suit: string): number {
    const entry = suits?.find(each => each.suit === suit);
    // The suit "Joker" needs an entry that is marked as a joker. Any other suit needs just an
    // entry, and its total may also be 0.
    return entry && (entry.isJoker || suit !== 'Joker') ? entry.total : -1;
  }

  private toggle(opened: boolean): void {
    if (opened === this.opened) return;
    this.opened = opened;
    // Clearing first means that there is at most one stage listener, and none after closing.
    this.stageEvents.clear();
    if (opened) this.stageEvents.on(Resolution.stage, { [MouseCall.DOWN]: this.eventListenerStageDown });
    const onUpdate = () => this.drawRoll();
    // The tween starts from the current share, so a panel that is closed halfway rolls back from
    // there without a jump.
    const unroll = { share: Number(opened), duration: UNROLL, ease: 'sine.inOut', overwrite: true, onUpdate };
    Resolution.registerAnimation(gsap.to(this.roll, unroll));
  }

  private eventListenerStageDown(_type: string, _stage: unknown, { subTargets }: ClickData): void {
    // Presses on the panel itself are left to processMouseClick(). If this listener closed the
    // panel on such a press, the click that follows would open it again.
    if (!subTargets.some(target => target === this)) this.toggle(false);
  }

  private drawRoll(): void {
    const { contentMask: mask, width, height, hitArea } = this;
    const { share } = this.roll;
    const [ground, content] = [this.view('bg'), this.containers.get('animated')];
    if (!ground || !content) return;
    // Opens to the right on phones, and upwards on larger screens.
    const [across, up] = AppInfo.mobile ? [width * share, height] : [width, height * share];
    for (const part of [ground, mask]) {
      part.setSize(across, up);
      part.y = height - up;
    }
    ground.alpha = share;
    ground.visible = content.visible = share > 0;
    // The mask is needed only while the panel is partly open. At both ends it is hidden and
    // detached from the content.
    mask.visible = share > 0 && share < 1;
    content.mask = mask.visible ? mask : null;
    // A closed panel only handles taps on its button.
    const area = (!this.opened && this.layout?.getLayoutNode('hitArea')?.bounds) || {
      x: 0,
      y: 0,
      width,
      height,
    };
    // If the layout has no "hitArea" node, the whole panel takes taps even when closed.
    if (hitArea instanceof HitArea)
      Object.assign(hitArea, { x: area.x, y: area.y, width: area.width, height: area.height });
  }
}

Interfaces.mark(CardTracker, 'IActionElement');

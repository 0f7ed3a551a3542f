/*
 * Keeps one sub-screen active in a scroll area and moves between sub-screens with gsap timelines.
 * Each id is built once, and later calls reuse its content, layout and screen object. `show` and
 * `change` both go through `prepare`, which stops the running animation, parks leftover contents
 * and starts the new sub-screen; the movement begins after a wait. `hide` stops the sub-screen but
 * leaves its content in the area until `reset` or the next `prepare`. `change` needs a shown
 * sub-screen, because it reads it without a check.
 */
import { gsap } from 'gsap';
import { beginAtTop } from '../controls/scrolling/beginAtTop';
import type { ScrollableContent } from '../controls/scrolling/ScrollableContent';
import { Interfaces } from '../core/events/Interfaces';
import { SimpleCall } from '../core/events/SimpleCall';
import { Await } from '../display/stage/Await';
import { ObjectBuilder } from '../framework/builder/ObjectBuilder';
import type { BuilderQVComponent } from '../framework/components/BuilderQVComponent';
import type { Content } from '../framework/components/Content';
import { TreeLayout } from '../framework/layout/TreeLayout';
import type { IApplication } from '../shell/pages/IApplication';
import { elementsOf } from './elementsOf';
import type { IMenu } from './IMenu';
import { ScreenContent } from './ScreenContent';
import { subScreens } from './subScreens';
import type { SystemSubScreen } from './SystemSubScreen';

type Owner = IMenu & Pick<BuilderQVComponent, 'applyDataRoots'> & { readonly application: IApplication };

interface Built {
  readonly id: string;
  readonly content: ScreenContent;
  readonly layout: TreeLayout;
  readonly screen: SystemSubScreen;
}

/**
 * Contents fade in from 49 above their place, and `close` moves them on to 49 below it.
 */
const RISE = 49;
const SWITCH = { duration: 0.33, ease: 'power2.inOut' };

/**
 * Scroll area beside the menu's column. Builds each sub-screen on first use, and animates the changes between
 * them.
 */
export class SubScreenStage {
  private readonly _built = new Map<string, Built>();
  private _shown: Built | undefined;
  private _animation: gsap.core.Timeline | undefined;
  private _size = { width: 0, height: 0 };

  constructor(
    private readonly _owner: Owner,
    private readonly _area: ScrollableContent,
  ) {}

  get shownId(): string | undefined {
    return this._shown?.id;
  }

  setSize(width: number, height: number): void {
    this._size = { width, height };
    if (this._shown) this.layOut(this._shown);
  }

  /** Resolves when the content starts to appear. */
  async show(id: string, data: unknown): Promise<void> {
    const { content } = this.prepare(id, data);
    await Await.stop();
    // The content was still invisible during `prepare`, so `takeSize` did not fit the area to it.
    this.fit();
    this._area.vPosition = 0;
    Object.assign(content, { visible: true, alpha: 0, y: -RISE });
    // Measure again at the end, because lists may be filled during the animation.
    this._animation = gsap
      .timeline({ onComplete: () => this.fit() })
      .to(content, { y: 0, alpha: 1, delay: 0.16, duration: 0.2, ease: 'power2.out' });
  }

  /**
   * Replaces the content. The new one comes from below (direction 1) or above (-1), or with `deep` from the
   * right or left. Resolves when the contents start to move.
   */
  async change(id: string, data: unknown, direction: 1 | -1, deep: boolean): Promise<void> {
    const area = this._area;
    const { content: old, screen } = this._shown!;
    // `vPosition` is negative if the area is scrolled.
    const scrolled = 0 - area.vPosition;
    screen.hide();
    const { content } = this.prepare(id, data, old);
    await Await.stop();
    const [axis, extent] = deep ? (['x', 'width'] as const) : (['y', 'height'] as const);
    // The shift must clear both the visible area and whichever content lies first. With direction
    // 1, an old height of 900 and an area of 600, the new content starts at 900; with an old
    // height of 300, it starts at 600.
    const offset = direction * Math.max((direction > 0 ? old : content)[extent], area[extent]);
    // In a vertical change `[axis]` is y and replaces the `y` before it. A deep change keeps the
    // scroll position, so y matches it to bring the content's top into view.
    Object.assign(content, { visible: true, alpha: 1, y: deep ? scrolled : 0, [axis]: offset });
    const onComplete = () => {
      this.park(old);
      // After a deep change both values return together, for example y from 120 and `vPosition`
      // from -120, so the picture does not jump.
      content.y = area.vPosition = 0;
      this.fixInteractivity();
    };
    this._animation = gsap
      .timeline({ onComplete, defaults: SWITCH })
      .to(content, { [axis]: 0 })
      .to(old, { [axis]: -offset + (!deep && direction < 0 ? scrolled : 0) }, 0);
    if (!deep) this._animation.to(area, { vPosition: 0 }, 0);
  }

  /** Hides the content with an animation. */
  close(): void {
    // Read this before `hide`, which clears `_shown`.
    const content = this._shown?.content;
    this.hide();
    if (!content) return;
    this._animation?.kill();
    this._animation = gsap
      .timeline({ onComplete: () => this.reset() })
      .to(content, { y: RISE, alpha: 0, duration: 0.2, ease: 'power2.in' });
  }

  /** Stops the sub-screen. Its content stays visible until `reset`. */
  hide(): void {
    this._area.interruptScrolling();
    this._shown?.screen.hide();
    this._shown = undefined;
  }

  reset(): void {
    this._animation?.kill();
    for (const { content } of this._built.values()) this.park(content);
  }

  fixInteractivity(): void {
    if (!this._shown) return;
    // Height 0 comes first, so that the layout gets a different size even if the area has not
    // changed.
    this._shown.layout.setSize(this._size.width, 0);
    this.layOut(this._shown);
    this._area.interruptScrolling();
  }

  invalidateComplexLabel(): void {
    for (const { content } of this._built.values()) {
      for (const element of elementsOf(content))
        Interfaces.cast(element, 'IComplexLabelContainer')?.invalidateComplexLabel();
    }
  }

  /** Shows a sub-screen. Removes all other contents except `leaving`. */
  private prepare(id: string, data: unknown, leaving?: Content): Built {
    // A killed timeline does not run its `onComplete`, so the contents it would have parked are
    // parked here, and `leaving` returns to its resting place from wherever the animation left it.
    this._animation?.kill();
    for (const { content } of this._built.values()) if (content !== leaving) this.park(content);
    if (leaving) Object.assign(leaving, { visible: true, alpha: 1, x: 0, y: 0 });
    // From here on `shownId` names the new sub-screen, even while the old one still moves away.
    const built = (this._shown = this._built.get(id) ?? this.build(id));
    const { content, screen } = built;
    this._area.addElement(content);
    this.layOut(built);
    beginAtTop(content.elements.values());
    this._owner.applyDataRoots(screen);
    screen.show(content, this._owner, this._owner.application, data);
    return built;
  }

  private build(id: string): Built {
    const { theme } = this._owner;
    const content = Object.assign(new ScreenContent(), { name: id, theme, visible: false });
    ObjectBuilder.build(content, theme, `Screen${id}`);
    content.collectElements();
    this._area.addElement(content);
    const built = {
      id,
      content,
      layout: new TreeLayout(`Screen${id}`, content, theme),
      screen: new subScreens[id]!(),
    };
    built.layout.addEvent(SimpleCall.RESIZE, () => this.takeSize(built));
    this._built.set(id, built);
    return built;
  }

  private layOut(built: Built): void {
    built.layout.setSize(this._size.width, this._size.height);
    this.takeSize(built);
  }

  /** The layout may be higher than the area, because it measures its content. */
  private takeSize({ content, layout }: Built): void {
    content.setSize(layout.width, layout.height);
    // During an animation the area keeps its inner size; the end of `show` or `change` fits it.
    if (content.visible && !this._animation?.isActive()) this.fit();
  }

  private fit(): void {
    // Measures the shown content, even if the call came from the layout of another one.
    const content = this._shown?.content;
    if (content) this._area.innerSize.setSize(content.width, content.height);
  }

  private park(content: Content): void {
    content.removeFromParent();
    Object.assign(content, { visible: false, alpha: 0, x: 0, y: 0 });
  }
}

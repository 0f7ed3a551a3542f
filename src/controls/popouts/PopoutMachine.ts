import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import type { PopoutStyle } from '../../display/animation/PopoutStyle';
import type { BackTarget } from '../../display/input/BackList';
import type { ClickData } from '../../display/objects/ClickData';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { MouseCall } from '../../display/objects/MouseCall';
import { objectContained } from '../../display/objects/objectContained';
import type { RootContainer } from '../../display/objects/RootContainer';
import { SimpleShape } from '../../display/objects/SimpleShape';
import { PopoutController } from '../../display/popout/PopoutController';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';

export const PopoutState = {
  NONE: 'NONE',
  /** The owner is preparing the popout. */
  WAITING: 'WAITING',
  OPENED: 'OPENED',
  /** The pointer is over the owner. The popout opens after the delay in the style. */
  DELAYED: 'DELAYED',
} as const;

export type PopoutState = (typeof PopoutState)[keyof typeof PopoutState];

export type PopoutContainer = Container & { addElement(element: Container): unknown };

/** Control that owns a popout. It is the anchor of the popout, and raises "opened" and "closed". */
export interface PopoutOwner extends InteractiveContainer, BackTarget {
  isPopoutAvailable(): boolean;
  /** Returns null for the stage. */
  getContainerForPopout(): PopoutContainer | null;
  /** Returns the popout with its content. It must not be on the stage yet. */
  preparePopoutToShow(
    container: PopoutContainer,
    validateLabels: boolean,
  ): Promise<RootContainer | null | undefined>;
  /** Called when an open popout starts to close. */
  preparePopoutToHide(): void;
  /** `active` is true while the popout is prepared or open. */
  drawPopoutActive(active: boolean): void;
  /** Called when the popout has its position and starts to appear. */
  drawPopoutOpened?(): void;
}

interface PopoutMask {
  readonly color: number;
  readonly alpha: number;
  /** In seconds. If missing, the mask appears immediately. */
  readonly fadeIn?: number;
}

export interface PopoutSettings {
  readonly style: PopoutStyle;
  /** If true, the popout opens on hover and ignores input. */
  readonly showOnOver: boolean;
  /** If set, a press outside the popout doesn't reach the elements below. */
  readonly mask?: PopoutMask | undefined;
}

const UNSEEN = 0.0001;

/** Opens and closes the popout of a control. Closing cancels all preparations. */
export class PopoutMachine {
  private _state: PopoutState = PopoutState.NONE;
  /** Increased by each close. A popout that was prepared with an older number is discarded. */
  private _iteration = 1;
  private _staleLabels = false;
  private _placedAt = '';
  private _mask: SimpleShape | undefined;
  private readonly _controller: PopoutController;
  /** Listeners while the popout is open. */
  private readonly _watches = new Subscriptions(this);

  constructor(
    private readonly _owner: PopoutOwner,
    private readonly _settings: PopoutSettings,
  ) {
    const controller = (this._controller = new PopoutController(null, _settings.style, _owner));
    controller.addEvent(SimpleCall.SHOW, () => void this.show());
    controller.addEvent(SimpleCall.HIDE, () => this.hide());
    controller.addEvent(SimpleCall.OPENED, () => _owner.callEvent(SimpleCall.OPENED));
    controller.addEvent(SimpleCall.CLOSED, this.eventClosed, this);
  }

  destructor(): void {
    this.hide(true);
    this._controller.destructor();
    this._mask?.destructor();
  }

  get state(): PopoutState {
    return this._state;
  }

  get iteration(): number {
    return this._iteration;
  }

  /** Also true while the popout is closing. */
  get placed(): boolean {
    return this._controller.opened;
  }

  /** Called when the pointer enters the owner. */
  hover(): void {
    if (this._state !== PopoutState.NONE) return;
    if (this._controller.start()) this._state = PopoutState.DELAYED;
    else void this.show();
  }

  async show(instantly = false): Promise<void> {
    const owner = this._owner;
    if (this._state === PopoutState.WAITING || this._state === PopoutState.OPENED) return;
    if (!owner.isPopoutAvailable()) return;
    this._state = PopoutState.WAITING;
    owner.drawPopoutActive(true);
    const { _iteration: attempt, _staleLabels: validateLabels } = this;
    this._staleLabels = false;
    const container = owner.getContainerForPopout() ?? (Resolution.stage as PopoutContainer);
    let popout: RootContainer | null | undefined;
    try {
      popout = await owner.preparePopoutToShow(container, validateLabels);
    } catch (error) {
      QVLog.error(
        `Fail to prepare popout component! [${attempt}]\n${StringUtils.extractError(error)}`,
        owner,
      );
    }
    const current = attempt === this._iteration;
    if (popout && current) return this.open(popout, container, instantly);
    QVLog.info(`Show popout entity canceled! [${attempt}, ${current}]`, owner);
    if (current) this.hide(true);
  }

  hide(instantly = false): void {
    const before = this._state;
    this._watches.clear();
    this._owner.drawPopoutActive(false);
    if (before === PopoutState.NONE) return this._controller.hide(true);
    this._state = PopoutState.NONE;
    QVLog.info(`Hide popout entity [${++this._iteration}, ${before}]`, this._owner);
    if (before === PopoutState.OPENED) this._owner.preparePopoutToHide();
    if (before !== PopoutState.WAITING || instantly) this._controller.hide(instantly);
  }

  /** Moves an open popout with its owner. */
  follow(): void {
    if (this._state !== PopoutState.OPENED || this._placedAt === this.placeKey) return;
    this._placedAt = this.placeKey;
    this._controller.draw();
  }

  /** If the popout is closed, its labels are updated when it opens next. */
  invalidateLabels(): void {
    const popout = this._controller.target;
    if (Interfaces.check(popout, 'IComplexLabelContainer')) popout.invalidateComplexLabel();
    else this._staleLabels = true;
  }

  /** Returns true for wheel events outside an open popout, so that the elements behind it don't scroll. */
  requireStopPropagation(type: string, target: unknown): boolean {
    return type === MouseCall.WHEEL && this.placed && !this.inPopout(target);
  }

  private open(popout: RootContainer, container: PopoutContainer, instantly: boolean): void {
    const { _owner: owner, _controller: controller, _watches: watches } = this;
    const { stage, back, focus } = Resolution;
    // Remove a previous popout that is still fading out.
    if (controller.target !== popout) controller.hide(true);
    QVLog.info(`Show popout entity ${popout.name} [${this._iteration}]`, owner);
    this._state = PopoutState.OPENED;
    if (this._settings.mask) this.cover(container, this._settings.mask);
    else watches.on(stage, { [MouseCall.DOWN]: this.eventOutside });
    back.add(owner);
    focus.add(owner);
    watches.add(() => back.remove(owner));
    watches.add(() => focus.remove(owner));
    watches.on(stage, {
      [MouseCall.WHEEL]: this.eventOutside,
      [ResolutionCall.CLOSE_OVERLAY]: this.eventScreenChanged,
      [ResolutionCall.RESIZE_STOP]: this.eventScreenChanged,
    });

    if (this._settings.showOnOver) popout.clickable = false;
    popout.visible = false;
    container.addElement(popout);
    if (Interfaces.check(popout, 'IQVRender')) popout.redraw();
    if (Interfaces.check(popout, 'IFocusTarget')) {
      // Add the popout after the owner, even if it is still in the focus list.
      focus.remove(popout);
      focus.add(popout);
    }
    this._placedAt = this.placeKey;
    controller.setRoot(container);
    controller.target = popout;
    owner.drawPopoutOpened?.();
    controller.show(undefined, instantly);
  }

  private cover(container: PopoutContainer, { color, alpha, fadeIn }: PopoutMask): void {
    const mask = (this._mask ??= new SimpleShape({
      figure: 'rect',
      color: color || 0,
      alpha: alpha || UNSEEN,
    }));
    const { width, height } = container === Resolution.stage ? Resolution : container;
    mask.setSize(width, height);
    container.addElement(mask);
    const close = () => this.hide();
    mask.on('pointerdown', close);
    this._watches.add(() => mask.off('pointerdown', close).removeFromParent());
    if (!fadeIn) return;
    mask.alpha = 0;
    const fade = gsap.to(mask, { alpha: 1, duration: fadeIn, ease: 'none' });
    this._watches.add(() => fade.kill());
  }

  private get placeKey(): string {
    const { x, y, width, height } = this._owner;
    return [x, y, width, height].map(Math.round).join();
  }

  private inPopout(target: unknown): boolean {
    return objectContained(target as Container, this._controller.target as Container | null);
  }

  private eventOutside(_type: string, _stage: unknown, { currentTarget }: ClickData): void {
    if (!objectContained(currentTarget, this._owner) && !this.inPopout(currentTarget)) this.hide();
  }

  private eventScreenChanged(): void {
    this.hide(true);
  }

  private eventClosed(): void {
    const popout = this._controller.target;
    if (Interfaces.check(popout, 'IFocusTarget')) Resolution.focus.remove(popout);
    this._controller.target = null;
    // The popout may have closed itself.
    if (this._state === PopoutState.OPENED) this.hide(true);
    this._owner.callEvent(SimpleCall.CLOSED);
  }
}

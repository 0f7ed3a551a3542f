import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import type { Constructor } from '../../display/binding/SimpleDataRootMixin';
import { ButtonState } from '../../display/objects/ButtonState';
import type { ClickData } from '../../display/objects/ClickData';
import { HitArea } from '../../display/objects/HitArea';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import type { CompositeComponent } from '../component/CompositeComponent';

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Handles the pointer events in its area. Clickable parents ignore them. */
    IClickComponent: object;
  }
}

const STYLE_HIT_AREA = 'hitArea';

/**
 * Mixin that converts pointer events into a state and clicks. The state is set on the param "state" and on
 * the elements, and selects the layout. The description defines "enabled" and "permanentState" as properties.
 */
export function MouseStateMixin<T extends Constructor<CompositeComponent>>(Base: T) {
  // The mixin for long presses looks for a parent class with this name.
  class MouseStateMixin extends Base {
    enabled = true;
    /** If not empty, this is the state, regardless of the pointer. */
    permanentState = '';

    protected _overState = false;
    protected _downState = false;
    /** If false, the pointer has no effect. */
    protected _touchable = true;
    private _state: string | undefined;
    private _hitPadding = PixelPadding.ZERO;
    private _awaitsRelease = false;
    /**
     * True if the press was ignored. Its click is then ignored, too, even if the state has changed meanwhile.
     */
    private _refused = false;

    override destructor(): void {
      super.destructor();
      this.removeMouseEvents();
    }

    override configurate(): void {
      this.hitArea = new HitArea(0, 0, 0, 0, this.clickable);
      this._hitPadding = this.getStyle<PixelPadding>(STYLE_HIT_AREA) ?? PixelPadding.ZERO;
      super.configurate();
      this.updateState();
      this.addMouseEvents();
    }

    get state(): string {
      return this._state ?? '';
    }

    /** Does nothing. The state that an owner passes on must not change the pointer state. */
    set state(_value: string) {}

    getCurrentState(): string {
      if (this.permanentState) return this.permanentState;
      if (!this.enabled) return ButtonState.DISABLED;
      if (this._downState) return ButtonState.DOWN;
      return this._overState ? ButtonState.OVER : ButtonState.UP;
    }

    override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
      super.eventListenerParamsChange(type, target, keys);
      if (keys.has('enabled') && !this.enabled) this.resetState();
      else if (keys.has('enabled') || keys.has('permanentState')) this.updateState();
    }

    override eventListenerRemovedFromStage(event?: unknown): void {
      super.eventListenerRemovedFromStage(event);
      if (this._overState || this._downState) this.resetState();
    }

    eventListenerOver(_type: string, _target: unknown, data: ClickData): void {
      if (this.takes(data)) {
        this._overState = true;
        this.updateState();
      }
      this.addEvent(MouseCall.OUT, this.eventListenerOut, this);
    }

    eventListenerOut(_type: string, _target: unknown, _data: ClickData): void {
      if (this.enabled && this._touchable) this.resetState();
      this.removeEvent(MouseCall.OUT, this.eventListenerOut, this);
      this.awaitRelease(false);
    }

    eventListenerDown(_type: string, _target: unknown, data: ClickData): void {
      if (data.button !== 0) return;
      this._refused = !this.takes(data);
      if (this._refused) return;
      this._downState = true;
      this.awaitRelease(true);
      this.updateState();
    }

    /** A release that the stage reports always ends the press, regardless of the object below the pointer. */
    eventListenerUp(_type: string, target: unknown, data: ClickData): void {
      if (target === this && !this.takes(data)) return;
      this.awaitRelease(false);
      this._downState = false;
      this.updateState();
    }

    eventListenerClick(_type: string, _target: unknown, data: ClickData): void {
      if (data.button === 0 && !this._refused && this.takes(data)) void this.processMouseClick(data);
    }

    addMouseEvents(): void {
      if (!AppInfo.platform('mobile')) this.addEvent(MouseCall.OVER, this.eventListenerOver, this);
      this.addEvent(MouseCall.DOWN, this.eventListenerDown, this);
      this.addEvent(MouseCall.UP, this.eventListenerUp, this);
      this.addEvent(MouseCall.CLICK, this.eventListenerClick, this);
    }

    removeMouseEvents(): void {
      this._overState = this._downState = false;
      this.removeEvent(MouseCall.OVER, this.eventListenerOver, this);
      this.removeEvent(MouseCall.DOWN, this.eventListenerDown, this);
      this.removeEvent(MouseCall.UP, this.eventListenerUp, this);
      this.removeEvent(MouseCall.CLICK, this.eventListenerClick, this);
      this.awaitRelease(false);
    }

    async processMouseClick(_data: ClickData): Promise<void> {}

    /** Returns true if the event belongs to a clickable component inside this one. */
    checkToStopInteraction(data: ClickData): boolean {
      const path = data?.subTargets ?? [];
      return path.slice(path.indexOf(this) + 1).some(entry => Interfaces.check(entry, 'IClickComponent'));
    }

    override generateLayoutId(): string {
      return this.getCurrentState();
    }

    resetState(): void {
      this._overState = this._downState = false;
      this.updateState();
    }

    updateState(): void {
      if (!this._configured || this.destroyed) return;
      const previous = this._state;
      const state = this.getCurrentState();
      if (state === previous) return;
      this._state = this.params.state = state;
      for (const element of this.elements.values()) {
        // A listener of the param may have changed the state again.
        if (Interfaces.check(element, 'IStateElement')) element.state = this._state;
      }
      this.drawState(state, previous);
      if (previous !== undefined && this.hasLayouts) this.drawLayout();
      this.callEvent(SimpleCall.STATE, state);
    }

    drawState(_current: string, _previous?: string): void {}

    override drawLayout(): void {
      super.drawLayout();
      const area = this.hitArea;
      if (!(area instanceof HitArea)) return;
      const { top, left, right, bottom, gap } = this._hitPadding.convert(Resolution.conv, this);
      area.x = -(left || gap);
      area.y = -(top || gap);
      area.width = this.width - area.x + (right || gap);
      area.height = this.height - area.y + (bottom || gap);
    }

    private takes(data: ClickData): boolean {
      return this.enabled && this._touchable && !this.checkToStopInteraction(data);
    }

    private awaitRelease(awaits: boolean): void {
      if (awaits === this._awaitsRelease) return;
      this._awaitsRelease = awaits;
      for (const type of [MouseCall.UP, MouseCall.LEAVE]) {
        if (awaits) Resolution.stage.addEvent(type, this.eventListenerUp, this);
        else Resolution.stage.removeEvent(type, this.eventListenerUp, this);
      }
    }
  }

  Interfaces.mark(MouseStateMixin, 'IStateElement', 'IPermanentState', 'IEnableElement', 'IClickComponent');
  return MouseStateMixin;
}

export type MouseStateComponent = InstanceType<ReturnType<typeof MouseStateMixin>>;

/*
 * Gives control tests a stage with predictable skins, text sizes and time. `useControls` registers
 * hooks that run around each test, so it has to be called before the tests run, not inside one.
 * Its helpers share the stage and the clock: `show` adds a control and draws it, `wait` moves
 * timers and tweens on together. `tap` and `trace` work on any event source, to send a click and
 * to record what follows.
 */
import { gsap } from 'gsap';
import { afterEach, beforeEach, vi } from 'vitest';
import { SkinsManager } from '../assets/skins/SkinsManager';
import type { IEventCaller } from '../core/events/Interfaces';
import { Size } from '../core/geometry/Size';
import { XPath } from '../core/xml/XPath';
import type { ActionData } from '../display/objects/ActionSupport';
import { InteractiveContainer } from '../display/objects/InteractiveContainer';
import type { BaseContainer } from '../display/renderer/base';
import type { SkinObject } from '../display/skins/SkinObject';
import { Resolution } from '../display/stage/Resolution';
import { ControlsConfigurator } from '../display/style/ControlsConfigurator';
import { QVStyleSheet } from '../display/style/QVStyleSheet';
import { useTestStage } from '../framework/components/testStage';
import { HTMLTextField } from '../text/field/HTMLTextField';

class TestSkin extends InteractiveContainer {
  readonly ICoreSize = true;

  getCoreSize(): Size {
    return new Size(30, 20);
  }
}

/**
 * Creates a stage for controls. A text is 10 wide for each character and 20 high. The text styles are "own"
 * and "fallback".
 * Every skin exists unless its name contains "missing". Skins are 30 by 20 and named "skin:state".
 */
export function useControls(styles = '') {
  let stage: ReturnType<typeof useTestStage>;
  /** In seconds. */
  let clock = 0;
  beforeEach(() => {
    vi.useFakeTimers();
    // Takes gsap off its own ticker, so that tweens move only when `updateRoot` is called with
    // `clock`. The clock isn't set back between tests, so gsap's time never runs backwards.
    gsap.ticker.remove(gsap.updateRoot);
    gsap.updateRoot(clock);
    stage = useTestStage();
    vi.spyOn(Resolution, 'registerAnimation').mockReturnValue();
    vi.spyOn(SkinsManager, 'hasSource').mockImplementation((_, skin) => !!skin && !skin.includes('missing'));
    vi.spyOn(SkinsManager, 'storeSkin').mockImplementation(skin => skin?.removeFromParent());
    vi.spyOn(SkinsManager, 'getSkin').mockImplementation(
      (_, skin, state) =>
        Object.assign(new TestSkin(), { name: `${skin}:${state}` }) as unknown as SkinObject,
    );
    vi.spyOn(HTMLTextField.prototype, 'redrawContents').mockImplementation(function (this: HTMLTextField) {
      // A text of 5 characters is 50 wide. With `minWidth` 80 it is 80, and with `maxWidth` 30 it
      // is 30, because the upper limit is applied last. A `maxWidth` of 0 means no limit.
      const width = Math.min(Math.max(this._label.length * 10, this.minWidth), this.maxWidth || Infinity);
      if (this.isAutoSize) this.renderSize(width, 20);
      this._requiresRedraw = false;
    });
    ControlsConfigurator.initialize('com', XPath.XMLStringToJSON(`<styles>${styles}</styles>`)!, {});
    QVStyleSheet.initialize(
      'com',
      XPath.XMLStringToJSON('<formats><style id="own"/><style id="fallback"/></formats>'),
    );
  });
  afterEach(() => {
    // Destructors run first, while the stubs and the fake timers are still in place.
    for (const child of stage.removeChildren() as InteractiveContainer[]) child.destructor();
    vi.useRealTimers();
    vi.restoreAllMocks();
  });
  return {
    // A getter, because the stage doesn't exist yet when `useControls` returns and is a new one in
    // each test.
    get stage() {
      return stage;
    },

    /** Sets the properties of a control and draws it. */
    show<T extends BaseContainer>(control: T, properties: Partial<T> = {}): T {
      // The properties are assigned before the control joins the stage.
      stage.addChild(Object.assign(control, properties));
      stage.pass();
      return control;
    },

    /** Runs timers and tweens for this time in milliseconds, then draws. */
    wait(time: number): void {
      // Small steps let timers and tweens take turns, as a timer may start a tween. For 25 ms the
      // steps are 10, 10 and 5.
      for (let left = time; left > 0; left -= 10) {
        vi.advanceTimersByTime(Math.min(left, 10));
        gsap.updateRoot((clock += Math.min(left, 10) / 1000));
      }
      stage.pass();
    },
  };
}

export function tap(control: Pick<IEventCaller, 'callEvent'>): void {
  for (const type of ['mouseDown', 'mouseUp', 'mouseClick']) control.callEvent(type);
}

/** Records the events of these types. Actions are recorded as "action:name". */
export function trace(source: Pick<IEventCaller, 'addEvent'>, ...types: string[]): string[] {
  const events: string[] = [];
  const note = (type: string, _target: unknown, data: ActionData | null) =>
    events.push(data?.action ? `${type}:${data.action}` : type);
  for (const type of types) source.addEvent(type, note);
  // The caller gets the live list, which keeps growing as events arrive.
  return events;
}

// @vitest-environment happy-dom
import { gsap } from 'gsap';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { XPath } from '../../core/xml/XPath';
import { Resolution } from '../../display/stage/Resolution';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { openSession } from '../../format/testSession';
import { useTestStage } from '../../framework/components/testStage';
import { HTMLTextField } from '../../text/field/HTMLTextField';
import { CurrencySlider } from './CurrencySlider';
import { Slider } from './Slider';
import { SliderRail } from './SliderRail';

const STYLES = '<styles><control class="SliderRail"><thumbSize width="20" height="20" /></control></styles>';

let stage: ReturnType<typeof useTestStage>;
let events: string[];

/** The slider ranges from 0 to 1000, with one pixel for each unit. */
function add(properties: Partial<Slider>): Slider {
  // The maximum comes first, so a test's own properties can override it. The listeners are added
  // after the slider is on the stage, so the log leaves out events from its setup.
  const slider = stage.addChild(Object.assign(new Slider(), { maximum: 1000 }, properties));
  slider.rail.setSize(1000, 20);
  for (const type of ['change', 'complete']) slider.addEvent(type, () => void events.push(type));
  return slider;
}

/**
 * Advances the faked timeouts and the GSAP clock together in steps of 10 ms, so that timeouts and
 * tweens that depend on each other run in a realistic order. A wait of 200 takes 20 steps.
 */
function wait(ms: number): void {
  for (let passed = 0; passed < ms; passed += 10) {
    vi.advanceTimersByTime(10);
    gsap.updateRoot(gsap.globalTimeline.time() + 0.01);
  }
}

const press = ({ rail }: Slider, x: number) => rail.callEvent('mouseDown', { localX: x, stageX: x });

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Takes GSAP off its own ticker, so that tweens move only when `wait` advances them.
  gsap.ticker.remove(gsap.updateRoot);
  for (const level of ['info', 'warn'] as const) vi.spyOn(QVLog, level).mockReturnValue();
  vi.spyOn(HTMLTextField.prototype, 'redrawContents').mockReturnValue();
  vi.spyOn(SkinsManager, 'getSkin').mockReturnValue(undefined);
  ControlsConfigurator.initialize('com', XPath.XMLStringToJSON(STYLES)!, {});
  stage = useTestStage();
  // After an invalid entry, the slider listens for the next press on `Resolution.stage`, so the
  // test stage has to be attached.
  Resolution.attach(Resolution.stage);
  events = [];
});

afterEach(() => {
  stage.destructor();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

// 37.4 is 1.496 steps of 25, which rounds to one step. 351 is 149 away from 500 but 151 from 200.
// A drag into a forbidden range ends at the nearer limit: 100 for 140, and 200 for 160.
test.each<[Partial<Slider>, number, number]>([
  [{ snapInterval: '25' }, 37.4, 25],
  [{ snapInterval: '100|200|500' }, 351, 500],
  [{ forbidden: [[100, 200]] }, 140, 100],
  [{ forbidden: [[100, 200]] }, 160, 200],
  [{}, 5000, 1000],
])('with %o a drag to %d ends at %d', (properties, x, value) => {
  const slider = add(properties);
  press(slider, 0);
  stage.callEvent('mouseMove', { stageX: x });
  // Leaving the stage ends the drag, so the move back to 0 must change nothing and log no second
  // "change".
  stage.callEvent('mouseLeave');
  stage.callEvent('mouseMove', { stageX: 0 });
  expect([slider.value, slider.input!.text, events]).toEqual([value, String(value), ['change']]);
});

test('a tap moves past forbidden values, and so does the wheel on desktop', () => {
  vi.spyOn(AppInfo, 'mobile', 'get').mockReturnValue(false);
  const slider = add({
    value: 50,
    forbidden: [
      [100, 200],
      [250, 400],
    ],
  });
  // A drag to 140 would end at 100, the nearer limit. A tap keeps its direction, upwards from 50,
  // and so reaches 200.
  press(slider, 140);
  wait(200);
  expect(slider.value).toBe(200);
  slider.rail.callEvent('mouseWheel', { delta: 1, stopPropagation() {} });
  wait(200);
  expect(slider.value).toBe(400);
});

test('a held tap moves step by step until just after the finger, or until it is released', () => {
  const slider = add({ snapInterval: '10', snapChangeOnClick: true });
  press(slider, 54);
  // The steps of 10 stop at 60, the first one past 54. The second press gets two more steps within
  // 200 ms, to 80, before its release.
  wait(2000);
  expect(slider.value).toBe(60);
  press(slider, 500);
  wait(200);
  stage.callEvent('mouseUp');
  wait(2000);
  expect(slider.value).toBe(80);
});

test('on desktop, an invalid entry stays as typed until the next press, while the rail has an allowed value', () => {
  vi.spyOn(AppInfo, 'mobile', 'get').mockReturnValue(false);
  const slider = add({ minimum: 100, value: 100, snapInterval: '50' });
  const input = slider.input!;
  input.focus();
  const field = document.activeElement as HTMLTextAreaElement;
  const enter = (text: string) => {
    field.value = text;
    field.dispatchEvent(new Event('input'));
    field.dispatchEvent(new KeyboardEvent('keydown', { code: 'Enter' }));
    return [slider.value, input.text, input.error, events.splice(0)];
  };
  // The interval of 50 does not apply to typed values, so 430.5 stays.
  expect(enter('430,5')).toEqual([430.5, '430,5', false, ['change', 'complete']]);
  // Typing gives the first "change". Enter then finds the entry invalid, which gives another
  // "change" in place of "complete".
  expect(enter('.')).toEqual([100, '.', true, ['change', 'change']]);
  expect(enter('1200')).toEqual([1000, '1200', true, ['change', 'change']]);
  stage.callEvent('mouseDown', { subTargets: [] });
  expect([input.text, input.error, events]).toEqual(['1000', false, ['change']]);
  expect(stage.hasEvents('mouseDown')).toBe(false);
});

test('a vertical rail increases upwards, by a tap and by a drag', () => {
  const rail = stage.addChild(Object.assign(new SliderRail(), { direction: 'vertical', maximum: 100 }));
  rail.setSize(10, 200);
  const state = () => [rail.value, rail.getThumbPositionX(), rail.getThumbPositionY()];
  // With 200 pixels for 100 units, the value 0 lies at the bottom, at y = 200. The tap at 150 is
  // 50 pixels up, which is 25, and the drag to 50 ends 150 pixels up, which is 75.
  expect(state()).toEqual([0, 5, 200]);
  rail.callEvent('mouseDown', { localY: 150, stageY: 150 });
  wait(200);
  expect(state()).toEqual([25, 5, 150]);
  rail.callEvent('mouseDown', { localY: 150, stageY: 150 });
  stage.callEvent('mouseMove', { stageY: 50 });
  expect(state()).toEqual([75, 5, 50]);
});

// With a big blind of 0.5, the value 20 is shown as 20 / 0.5 = 40 BB, and a typed 100 is read back
// as 100 * 0.5 = 50.
test.each([
  ['', '$20', '20', '42,5', 42.5, '$42.50'],
  ['blinds:0.5', '40\u00a0BB', '40', '100', 50, '100\u00a0BB'],
])(
  'on desktop, money with the display "%s" is shown, edited and read back',
  (display, shown, edited, typed, value, after) => {
    vi.spyOn(AppInfo, 'mobile', 'get').mockReturnValue(false);
    openSession();
    const slider = Object.assign(new CurrencySlider(), { minimum: 10, maximum: 100, value: 20 });
    slider.setMode('USD', display);
    const input = stage.addChild(slider).input!;
    expect(input.text).toBe(shown);
    input.focus();
    // Focus swaps the formatted text for a plain number, but must leave the value at 20.
    expect([input.text, slider.value]).toEqual([edited, 20]);
    const field = document.activeElement as HTMLTextAreaElement;
    field.value = typed;
    field.dispatchEvent(new Event('input'));
    expect([slider.value, input.error]).toEqual([value, false]);
    input.unfocus();
    expect([slider.value, input.text, input.error]).toEqual([value, after, false]);
  },
);

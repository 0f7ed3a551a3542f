// @vitest-environment happy-dom
import { gsap } from 'gsap';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { SliderUtils } from '../../controls/sliders/SliderUtils';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import {
  describeComponents,
  heard,
  make,
  part,
  pointer,
  settle,
  useScene,
  type Described,
} from '../testComposite';
import { FormatService } from '../../format/FormatService';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';
import type { CompositeSlider } from './CompositeSlider';

/**
 * Turns a map of names and types into the markup of optional params that are also properties of
 * the component, so tests can assign them directly.
 */
const properties = (types: Record<string, string>) =>
  Object.entries(types)
    .map(([name, type]) => `<${name} type="${type}" property="true" optional="true"/>`)
    .join('');
/**
 * Shared by the components that react to the pointer. They are enabled unless a test says
 * otherwise.
 */
const POINTER = `<enabled type="boolean" property="true" default="true"/>${properties({ permanentState: 'string', action: 'string' })}`;
const RANGE = properties({ value: 'number', minimum: 'number', maximum: 'number', forbidden: 'array' });
/**
 * The params and the elements of a slider, spread into two descriptions below. The "$" values bind
 * the rail to the params of the slider.
 */
const SLIDER = [
  RANGE + properties({ action: 'string', roundDigit: 'number' }),
  '<build><rail name="rail" width="120" value="$value" minimum="$minimum" maximum="$maximum" forbidden="$forbidden"/><field name="input"/></build>',
] as const;
/**
 * Describes a component whose class name is "Composite" plus the given type. Styles and elements
 * go into the last argument.
 */
const described = (id: string, type: string, params: string, more = '') =>
  `<c id="${id}" class="Composite${type}"><params>${params}</params>${more}<layout empty="true"/></c>`;

// Registers the descriptions once for all tests. The rail has a width of 120 in the slider and
// paddings of 10, so with the range 0 to 100 one pixel is one unit of value.
describeComponents(
  [
    described('button', 'Button', POINTER, '<styles><Padding id="hitArea" left="4" gap="10"/></styles>'),
    described('toggle', 'ToggleButton', POINTER),
    described(
      'cell',
      'Cell',
      POINTER + properties({ data: 'object' }),
      '<build><button name="inner" action="redirect|a?b|c"/></build>',
    ),
    described(
      'rail',
      'SliderRail',
      `${RANGE}<direction type="string" default="horizontal"/>${properties({ snapIntervals: 'string', snapChangeOnClick: 'boolean' })}`,
      '<styles><Padding id="thumbPadding" left="10" right="10" top="10" bottom="10"/></styles><build><Shape name="thumb" width="20" height="20"/></build>',
    ),
    described('slider', 'Slider', ...SLIDER),
    described('money', 'CurrencySlider', ...SLIDER),
    described('level', 'PlayerLevel', properties({ data: 'object', levelName: 'string' })),
    described('field', 'Input', POINTER + properties({ text: 'string', error: 'boolean' })),
    described(
      'steps',
      'StepSelector',
      POINTER + properties({ dataProvider: 'list', selectedIndex: 'number', selectedItem: 'object' }),
      '<build><button name="plus" action="plus"/></build>',
    ),
    described(
      'timer',
      'Timer',
      properties({ minimum: 'number', maximum: 'number', now: 'number', value: 'number', hours: 'boolean' }),
    ),
    described(
      'bar',
      'ProgressBar',
      `${RANGE}<direction type="string" default="horizontal"/>${properties({ waiting: 'boolean', type: 'string' })}`,
      '<build><Shape name="lineActive"/></build>',
    ),
  ].join(''),
);

let scene: ReturnType<typeof useScene>;
// The void operator discards the scene as a return value, because vitest treats a function
// returned by this hook as a cleanup.
beforeEach(() => void (scene = useScene()));
afterEach(() => {
  // Comes before the expectation, so that real timers return even if that one fails.
  vi.useRealTimers();
  // Makes a test fail if the scene has collected an error, even when its own expectations hold.
  expect(scene.errors).toEqual([]);
});

/** Raises an event on all objects of the path, starting with the innermost one. */
function touch(type: string, path: Described[], more = {}): void {
  // The path is given from the outermost to the innermost object and is reversed here. The stage
  // always comes last, so an empty path stands for a pointer outside all components.
  for (const target of [...path.toReversed(), scene.stage]) target.callEvent(type, pointer(path, more));
}

/**
 * Jumps to the end of the tweens and runs their onComplete, so tests don't depend on the clock of
 * gsap.
 */
const endTweens = (target: object) => gsap.getTweensOf(target).forEach(tween => tween.progress(1));

describe('buttons and cells', () => {
  it('end a press that is released over another button', () => {
    const [first, second] = [make('button'), make('button')];
    const states = heard(first, 'STATE');
    // A press with another button must not count, so only one "down" is expected below.
    touch('mouseDown', [first], { button: 2 });
    touch('mouseDown', [first]);
    touch('mouseUp', [second]);
    // The first button isn't in the path of the release and learns of it through the stage. Its
    // listener there must be gone afterwards.
    expect([states, scene.stage.hasEvents('mouseUp')]).toEqual([['down', 'up'], false]);
  });

  it('forget a press when they are disabled, and extend their hit area by the style', () => {
    const button = make('button', { width: 100, height: 50 });
    const states = heard(button, 'STATE');
    touch('mouseDown', [button]);
    button.enabled = false;
    button.enabled = true;
    // The button is "up" after it is enabled again, and not still "down" from the earlier press.
    expect(states).toEqual(['down', 'disabled', 'up']);
    // The style names only the left side, and its gap of 10 applies to the other three. The width
    // is 100 + 4 + 10 and the height 50 + 10 + 10.
    expect(button.hitArea).toMatchObject({ x: -4, y: -10, width: 114, height: 70 });
  });

  it('change their selection before they raise the action', async () => {
    const toggle = make('toggle', { action: 'go' });
    const trace: string[] = [];
    // Both listeners write to one list, so it proves the order as well as the state at each event.
    for (const type of ['select', 'action'])
      toggle.addEvent(type, () => trace.push(`${type} ${toggle.state}`));
    touch('mouseClick', [toggle]);
    await settle();
    expect(trace).toEqual(['select selectedUp', 'action selectedUp']);
  });

  it('leave a click to the button inside, and pass on its action with the row', async () => {
    const cell = make('cell', { action: 'open', data: { id: 7 } });
    const inner = part(cell, 'inner');
    const actions = heard(cell, 'action');
    touch('mouseDown', [cell, inner]);
    // The press passes the inner button first and then the cell, which must stay "up".
    expect([cell.state, inner.state]).toEqual(['up', 'down']);
    touch('mouseClick', [cell, inner]);
    await settle();
    // Only the first bar separates the action from its url, so the second one stays in the url.
    // The cell adds its row, and its own action "open" isn't raised.
    expect(actions).toEqual([
      { action: 'redirect', url: 'a?b|c', cell: { id: 7 }, subTargets: [inner], currentTarget: inner },
    ]);
  });

  it('ignore touches without a row or while the list scrolls, even if a new row arrives', () => {
    const cell = make('cell');
    // Presses the cell and returns whether it reacted.
    const pressed = () => (touch('mouseDown', [cell]), cell.state === 'down');
    expect(pressed()).toBe(false);
    cell.data = { id: 1 };
    expect(pressed()).toBe(true);
    cell.startScrolling();
    // The new row must not lift the block. Only stopScrolling does.
    cell.data = { id: 2 };
    expect(pressed()).toBe(false);
    cell.stopScrolling();
    expect(pressed()).toBe(true);
  });
});

describe('sliders', () => {
  // The list forbids the single value 5 and the interval from 10 to 20. Without "nearest", the old
  // value decides: 15 goes up to 20 from 8 and down to 10 from 25. With it, the middle goes down,
  // and 16 goes up. In the last case, 20 is closer to 17 but lies above the maximum of 18.
  it.each([
    [15, 8, 100, false, 20],
    [15, 25, 100, false, 10],
    [15, 0, 100, true, 10],
    [16, 0, 100, true, 20],
    [5, 3, 100, false, 3],
    [150, 0, 100, false, 100],
    [17, 0, 18, true, 10],
  ])('correct %d (from %d, at most %d, nearest %s) to %d', (value, old, maximum, nearest, result) => {
    expect(SliderUtils.correctValue(value, old, 0, maximum, [[5], [10, 20]], nearest)).toBe(result);
  });

  // Several numbers are the allowed values, while a single number is a step. Between 20 and 50,
  // the middle 35 goes down, but 37.5 with step 5 goes up to 40. The result 0.3 must be exact,
  // although 3 * 0.1 isn't in floating point.
  it.each([
    [35, '10|20|50', 20],
    [36, '10|20|50', 50],
    [37.5, '5', 40],
    [0.29, '0.1', 0.3],
    [37, '', 37],
  ])('snap %d by "%s" to %d', (value, snap, result) =>
    expect(SliderUtils.getSnapValue(value, snap)).toBe(result),
  );

  it.each([
    ['slider', 55.5],
    ['money', 56],
  ])('of type "%s" follow a drag to %d, and report each step once', (type, value) => {
    // Replaces the formatting with the plain number, so that both types can be compared with the
    // same expectation.
    vi.spyOn(FormatService, 'format').mockImplementation((_format, amount) => String(amount));
    const slider = make(type, { value: 20, minimum: 0, maximum: 100, action: 'bet' });
    const rail = part(slider, 'rail');
    const actions = heard(slider, 'action');
    touch('mouseDown', [rail], { localX: 30, stageX: 30 });
    // The pointer has moved by 35.5 from the start at 30, which adds 35.5 to the value 20. The
    // type "money" reports 56 for it.
    touch('mouseMove', [], { stageX: 65.5 });
    touch('mouseUp', []);
    // This move comes after the release and must change nothing.
    touch('mouseMove', [], { stageX: 90 });
    // The thumb is placed on whole pixels: 55.5 - 10 rounds to 46, and the padding of 10 makes it
    // 56.
    expect([slider.value, part(slider, 'input').text, part(rail, 'thumb').x]).toEqual([
      value,
      `${value}`,
      56,
    ]);
    slider.value = 10;
    // A value set from outside updates the text but raises no action, so the drag's single
    // "bet_change" is all that was heard.
    expect([part(slider, 'input').text, actions]).toEqual(['10', [{ action: 'bet_change' }]]);
  });

  it.each([
    ['12,5', 12.5, false],
    ['-3', 0.25, true],
    ['99', 17.77, true],
    ['17.76', 17.77, false],
    ['1e999', 17.77, true],
  ])('accept the typed %s as %d, within their range', (text, value, error) => {
    const slider = make<CompositeSlider>('slider', {
      value: 1,
      minimum: 0.25,
      maximum: 17.77,
      roundDigit: 1,
    });
    // The slider hasn't written this text itself, so it counts as typed.
    part(slider, 'input').params.text = text;
    expect(slider.value).toBe(value);
    // The third column is the expected error, so the check must give the opposite.
    expect(slider.checkCorrectValue(slider.inputToValue(text))).toBe(!error);
  });

  it('move step by step towards a held press', () => {
    vi.useFakeTimers();
    const rail = make('rail', {
      value: 20,
      minimum: 0,
      maximum: 100,
      width: 120,
      snapIntervals: '10',
      snapChangeOnClick: true,
    });
    const values: number[] = [];
    // The press at 67 is 57 units along the travel and snaps to 60.
    touch('mouseDown', [rail], { localX: 67 });
    // Each round finishes the animation of one step, notes the value and lets the delay of the
    // next step run out.
    for (let step = 0; step < 7; step++) {
      endTweens(rail);
      values.push(rail.value);
      vi.advanceTimersByTime(150);
    }
    // The steps end at 70 and stay there. The listener on the stage is gone although no release
    // was raised.
    expect([values, scene.stage.hasEvents('mouseUp')]).toEqual([[30, 40, 50, 60, 70, 70, 70], false]);
  });

  it('have the minimum at the bottom if they are vertical', () => {
    const rail = make('rail', { value: 0, minimum: 0, maximum: 100, height: 110, direction: 'vertical' });
    // Adding half of the thumb gives its centre. With a height of 110 and paddings of 10, it moves
    // between 100 at the bottom and 10 at the top.
    expect([0, 100].map(value => part(Object.assign(rail, { value }), 'thumb').y + 10)).toEqual([100, 10]);
  });
});

it('a step selector stops at the end of its list, and adapts when the list gets shorter', async () => {
  const dataProvider = new ArrayCollection([{ n: 0 }, { n: 1 }, { n: 2 }]);
  const steps = make('steps', { dataProvider, selectedIndex: 1, action: 'seats' });
  const actions = heard(steps, 'action');
  // The first click selects the last item. The second would leave the list, so it raises no
  // further action.
  for (const _ of [1, 2]) touch('mouseClick', [steps, part(steps, 'plus')]);
  await settle();
  expect([steps.selectedItem, actions]).toEqual([{ n: 2 }, [{ action: 'seats_change' }]]);
  // Removes the selected item, after which the selection must fall back to the new last one.
  dataProvider.removeItemAt(2);
  expect([steps.selectedIndex, steps.selectedItem]).toEqual([1, { n: 1 }]);
});

it('a timer counts whole seconds and completes once, even without a delay', () => {
  vi.useFakeTimers();
  const timer = make('timer');
  const completes = heard(timer, 'complete');
  // 30 of the 60 seconds have already passed by the given clock, so 30 remain.
  timer.setDelay(60_000, 1000, 31_000);
  vi.advanceTimersByTime(28_500);
  // After 28.5 seconds, 1.5 are left, which rounds to 2000 milliseconds.
  expect([timer.value, completes.length]).toEqual([2000, 0]);
  vi.advanceTimersByTime(5000);
  // Without a delay, the countdown completes within the call. The time that follows must not
  // complete it again, so two are expected in total.
  timer.setDelay(0, 0, 0);
  vi.advanceTimersByTime(5000);
  expect([timer.value, completes.length]).toEqual([0, 2]);
});

it('a level changes its name when the server does', () => {
  // The level is created before its names arrive, so it has to react to the later configuration.
  // Its text "3" must match the number 3.
  const level = make('level', { data: { level: '3' } });
  ClientAppearanceManager.initLevelConfig({ levels: [{ priority: 3, name: 'Plata', iconId: 'i' }] } as never);
  expect(level.params.levelName).toBe('Plata');
});

it('a progress bar shows its progress, and pulses while it waits', () => {
  const bar = make('bar', { width: 100, height: 10, value: 50, minimum: 0, maximum: 200, type: 'dec' });
  const line = part(bar, 'lineActive');
  // The value is a quarter of the range, and this type shows the remainder, so the mask covers 75
  // of 100.
  expect(line.mask).toMatchObject({ width: 75 });
  bar.waiting = true;
  for (const elapsed of [1190, 105]) scene.stage.callEvent('enterFrame', elapsed);
  expect(line.alpha).toBeCloseTo(0.67);
  // The bar is destroyed while it still waits, and must take its frame listener off the stage.
  bar.destructor();
  expect(scene.stage.hasEvents('enterFrame')).toBe(false);
});

it('a long press raises its own action instead of a click', async () => {
  const button = make('button', { action: 'go', mixins: 'ClampClick', clampAction: 'held', clampTime: 1 });
  const actions = heard(button, 'action');
  touch('mouseDown', [button]);
  // Called directly, so the test doesn't have to wait for the clamp time.
  button.eventListenerClamp();
  touch('mouseUp', [button]);
  touch('mouseClick', [button]);
  await settle();
  // The click that follows the long press must not raise "go" as well.
  expect([actions, button.state]).toEqual([[{ action: 'held' }], 'up']);
  // An ordinary press afterwards shows that the long one has left no state and no listener behind.
  touch('mouseDown', [button]);
  touch('mouseUp', [button]);
  expect([button.state, scene.stage.hasEvents('mouseUp')]).toEqual(['up', false]);
});

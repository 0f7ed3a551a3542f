/*
 * Tests the redraw queue against a plain event caller that takes the place of `Resolution.stage`.
 * `frame` raises its "render" event, and `item` builds objects whose `redraw` writes their name to
 * `drawn`, so that the tests can compare lists of names. The queue is module state shared by all
 * tests.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';
import { RenderManager } from './RenderManager';

/**
 * Hoisted, because the mock factories below are moved above the other code. The stage is filled in
 * later, since it needs the imported `EventCaller`.
 */
const { place, ticker } = vi.hoisted(() => ({
  place: {} as { stage: EventCaller },
  ticker: { FPS: 2, minFPS: 1 },
}));
vi.mock('./Resolution', () => ({ Resolution: place }));
vi.mock('pixi.js', () => ({ Ticker: { system: ticker } }));

place.stage = new EventCaller();
const frame = () => place.stage.callEvent('render');
let drawn: string[];
const item = (name: string, redraw?: () => void) => ({
  name,
  redraw() {
    drawn.push(name);
    redraw?.();
  },
});

beforeEach(() => {
  // Empties the queue of the previous test while `drawn` is still the old list.
  frame();
  drawn = [];
  QVLog.clearLogs();
  vi.spyOn(console, 'error').mockReturnValue();
});

it('redraws each item once, starting with the last one, and leaves new items for the next frame', () => {
  const c = item('c');
  const a = item('a', () => RenderManager.render(c));
  const b = item('b', () => RenderManager.render(a));
  // The second `a` is ignored, so the queue is c, a, b and is taken from its end. Meanwhile `b`
  // adds `a` and `a` adds `c` for the next frame, which therefore starts with `c`.
  for (const one of [c, a, b, a]) RenderManager.render(one);
  frame();
  expect(drawn.splice(0)).toEqual(['b', 'a', 'c']);
  frame();
  expect(drawn.splice(0)).toEqual(['c', 'a']);
  frame();
  expect(drawn.splice(0)).toEqual(['c']);
  frame();
  expect(drawn).toEqual([]);
});

it('listens to the stage only while items are waiting', () => {
  const a = item('a');
  RenderManager.render(a);
  RenderManager.cancel(a);
  expect(place.stage.hasEvents('render')).toBe(false);
  RenderManager.render(a);
  frame();
  expect([drawn, place.stage.hasEvents('render')]).toEqual([['a'], false]);
});

it('hidden items wait until they are visible', () => {
  const label = { ...item('label'), unseen: true };
  for (const one of [label, item('a')]) RenderManager.render(one);
  RenderManager.release();
  frame();
  expect(drawn.splice(0)).toEqual(['a']);
  label.unseen = false;
  frame();
  frame();
  expect(drawn).toEqual(['label']);
});

it('`release` redraws everything immediately, even during another redraw', () => {
  const d = item('d');
  const c = item('c', () => RenderManager.render(d));
  const b = item('b', () => {
    RenderManager.render(c);
    // The nested call empties the list that just received `c`, and also takes `d`, which joins
    // while it runs. `a` stays in the outer list until `b` has returned.
    RenderManager.release();
    drawn.push('/b');
  });
  RenderManager.render(item('a'));
  RenderManager.render(b);
  RenderManager.release();
  expect(drawn).toEqual(['b', 'c', 'd', '/b', 'a']);
});

it('continues after an item that fails', () => {
  const broken = item('broken', () => {
    throw new Error('no skin');
  });
  RenderManager.render(item('a'));
  RenderManager.render(broken);
  frame();
  RenderManager.render(broken);
  frame();
  expect(drawn).toEqual(['broken', 'a', 'broken']);
  expect(QVLog.getLogs()['com']).toHaveLength(2);
});

it('logs an item once if it is redrawn in each frame', () => {
  const parent = { name: 'window', parent: { name: 'root' } };
  const busy = { ...item('busy'), parent };
  // At 2 FPS the limit is 60 * 2 = 120 redraws in a row. The 121st is logged, and the remaining
  // four aren't, because the name is already reported. In the slow frame the count is 51, and
  // `minFPS` keeps the limit at 60 * 1.
  for (let i = 0; i < 125; i++) {
    // The frame rate drops for a moment.
    ticker.FPS = i === 50 ? 0.1 : 2;
    if (i === 100) expect(QVLog.getLogs()['com'] ?? []).toEqual([]);
    RenderManager.render(busy);
    frame();
  }
  expect(QVLog.getLogs()['com']).toEqual([expect.stringMatching(/Too many redraws busy window root$/)]);
});

// @vitest-environment happy-dom
import { Container } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import { Interfaces } from '../../core/events/Interfaces';
import { HitArea } from '../objects/HitArea';
import { InteractiveContainer } from '../objects/InteractiveContainer';
import type { StageEventSystem } from '../renderer/StageEventSystem';
import { CanvasClickArea } from './CanvasClickArea';
import { CanvasStage } from './CanvasStage';
import { Resolution } from './Resolution';

class Holder extends InteractiveContainer {}
Interfaces.mark(Holder, 'IOverlayStageComponent');

test('there is an invisible element over each visible control', () => {
  vi.spyOn(console, 'log').mockReturnValue();
  Resolution.attach(new CanvasStage());
  const layer = new Container({ scale: 0.5 });
  const view = document.createElement('canvas');
  view.id = 'web';
  document.body.append(view);
  let target: HTMLElement | undefined;
  // With a resolution of 1, the stub keeps the size of the click area unscaled. It also captures
  // the root element whose children are measured below.
  const events = { resolution: 1, setTargetElement: (element: HTMLElement) => void (target = element) };
  const area = new CanvasClickArea(layer, view, events as unknown as StageEventSystem);
  const elements = () =>
    [...target!.children].map(child => {
      const { left, top, width, height, display } = (child as HTMLElement).style;
      return display || [left, top, width, height].map(Number.parseFloat).join(' ');
    });

  const button = new InteractiveContainer();
  button.setPosition(600, 400);
  button.hitArea = new HitArea(10, 20, 100, 40);
  const holder = new Holder();
  layer.addChild(new Container(), button, holder);
  area.refresh();
  // The layer scale of 0.5 applies to position and hit area: (600 + 10) * 0.5 = 305 and (400 + 20)
  // * 0.5 = 210. The plain container is skipped, and the holder gets no element of its own.
  expect(elements()).toEqual(['305 210 50 20']);

  const inner = new InteractiveContainer();
  inner.setSize(20, 10);
  holder.addChild(inner);
  // No explicit refresh is needed, because the area listens for children added to the holder.
  expect(elements()).toEqual(['305 210 50 20', '0 0 10 5']);
  holder.visible = false;
  button.visible = false;
  // The inner control's own flag is unchanged. It is hidden because the check climbs through its
  // parents and stops at the holder.
  expect(elements()).toEqual(['none', 'none']);
  layer.removeChild(holder);
  area.refresh();
  // The refresh dropped the listeners on the removed holder, so this child gets no element. Only
  // the hidden button remains.
  holder.addChild(new InteractiveContainer());
  expect(elements()).toEqual(['none']);
});

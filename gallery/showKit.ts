/*
 * Opens a screen from the XML of the kit and listens to the actions of its elements, so that a
 * label can show which controls have reacted.
 */
import { Interfaces } from '../src/core/events/Interfaces';
import { SimpleCall } from '../src/core/events/SimpleCall';
import type { ActionData } from '../src/display/objects/ActionSupport';
import type { GalleryScene } from './GalleryEntry';
import kit from './samples/kit.xml?raw';
import { showScreen } from './showScreen';

/** Shows a page of the kit. Its element "heard" lists the latest actions of its controls. */
export async function showKit(
  scene: GalleryScene,
  build: string,
  layout = '',
): ReturnType<typeof showScreen> {
  const shown = await showScreen(scene, kit, build, {}, layout);
  const { elements } = shown.screen;
  const heard = Interfaces.cast(elements.get('heard'), 'ILabelElement');
  const actions: string[] = [];
  // After seven actions the label shows the third to the seventh. A call without data adds no
  // action, and a page without the label can still be shown.
  const hear = (_type: string, _target: unknown, data: ActionData | null) => {
    if (data) actions.push(data.action);
    if (heard) heard.label = `Heard: ${actions.slice(-5).join(' ')}`;
  };
  // Elements that cannot send events are skipped.
  for (const element of elements.values())
    Interfaces.cast(element, 'IEventCaller')?.addEvent(SimpleCall.ACTION, hear);
  return shown;
}

import { Interfaces } from '../../core/events/Interfaces';

/** Scrolls all scrollable areas to the top when a view is opened again. Lists keep their position. */
export function beginAtTop(elements: Iterable<unknown>): void {
  for (const element of elements)
    if (Interfaces.check(element, 'IScrollableContent')) element.scroller.vPosition = 0;
}

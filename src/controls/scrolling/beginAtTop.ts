import { Interfaces } from '../../core/events/Interfaces';

/** For what is opened anew: its scrolling areas may still stand where they were left. Lists keep their place. */
export function beginAtTop(elements: Iterable<unknown>): void {
  for (const element of elements)
    if (Interfaces.check(element, 'IScrollableContent')) element.scroller.vPosition = 0;
}

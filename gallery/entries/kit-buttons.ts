import { Interfaces } from '../../src/core/events/Interfaces';
import { SimpleCall } from '../../src/core/events/SimpleCall';
import type { GalleryEntry } from '../GalleryEntry';
import { showKit } from '../showKit';

/** All buttons in their normal, pressed and disabled states. Also badges, a countdown and progress bars. */
export default {
  group: 'controls',
  title: 'Buttons',
  async show(scene) {
    const { screen, close } = await showKit(scene, 'KitButtons');
    Interfaces.cast(screen.elements.get('timer'), 'ITimer')?.setDelay(252_000, 1, 1);
    const refresh = Interfaces.cast(screen.elements.get('refresh'), 'ITButton');
    refresh?.addEvent(SimpleCall.ACTION, () => (refresh.enabled = false));
    return close;
  },
} satisfies GalleryEntry;

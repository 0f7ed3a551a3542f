/*
 * Opens the login markup through showScreen with an empty data object and returns the close
 * function.
 */
import type { GalleryEntry } from '../GalleryEntry';
import login from '../samples/login.xml?raw';
import { showScreen } from '../showScreen';

/** Where players come in. */
export default {
  group: 'screens',
  title: 'The login',
  async show(scene) {
    return (await showScreen(scene, login, 'LoginScreen', {}, 'Login')).close;
  },
} satisfies GalleryEntry;

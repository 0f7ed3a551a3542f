/*
 * Opens the lobby markup through showScreen with fixed sample data and hands back the close
 * function that it gets. Each top-level key of the data is one block of values for the screen.
 */
import type { GalleryEntry } from '../GalleryEntry';
import lobby from '../samples/lobby.xml?raw';
import { showScreen } from '../showScreen';

/** The kind tells the mark at the left. */
const table = (kind: number, title: string, subtitle: string, stakes: readonly number[], pot: string) => ({
  kind,
  title,
  subtitle,
  low: stakes[0],
  high: stakes[1],
  wallet: 'USD',
  pot,
});

/**
 * Keys written after a spread add to the common table fields. Lyra is marked full and has no
 * button text.
 */
const DATA = {
  player: { title: 'you_there', level: 12, online: '4 218', amount: 1284.5, wallet: 'USD' },
  jackpot: { amount: 48210.75, wallet: 'USD' },
  andromeda: { ...table(0, 'Andromeda', "Hold'em NL", [1, 2], '$84'), button: '5/6' },
  lyra: { ...table(1, 'Lyra', 'Omaha PL', [0.5, 1], '$51'), full: true },
  boost: { ...table(2, 'Boost Vega', "Hold'em NL · Boost", [0.25, 0.5], '$18'), button: '212' },
  cygnus: { ...table(0, 'Cygnus', "Hold'em NL", [0.25, 0.5], '$12'), button: '4/9' },
  pavo: { ...table(3, 'Pavo', 'Pineapple open-face', [1, 1], '—'), button: '2/3' },
  corvus: { ...table(1, 'Corvus', 'Omaha 5 PL', [1, 2], '$97'), button: '3/6' },
};

/** The lobby with its cash tables. */
export default {
  group: 'screens',
  title: 'The lobby',
  async show(scene) {
    return (await showScreen(scene, lobby, 'LobbyScreen', DATA, 'Screen')).close;
  },
} satisfies GalleryEntry;

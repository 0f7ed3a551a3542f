// Available items to throw, and the pause between two throws.
import { ClientPermissions } from '../../../data/ClientPermissions';
import { PokerPermissions } from '../../../net/vocabulary/keys/PokerPermissions';
import type { ThrowableEntry } from './ThrowableItem';

const item = (image: string, action: string): ThrowableEntry => ({
  frame: 'throwable_item',
  image,
  action,
  enabled: true,
});
const button = (image: string, action: string): ThrowableEntry => ({
  frame: 'throwable_button',
  image,
  action,
  enabled: true,
  repeats: true,
});

const ITEMS = [
  item('throwableItemTomato', 'tomato'),
  item('throwableItemBaseballBat', 'baseball_bat'),
  item('throwableItemAxe', 'axe'),
  item('throwableItemThumbUp', 'thumb_up'),
  item('throwableItemFirework', 'firework'),
  item('throwableItemBeer', 'beer'),
];

export const PREVIOUS = button('buttonIconPrev', 'prev');
export const NEXT = button('buttonIconNext', 'next');

/** True if the operator wants restrictions: no axe, and longer pauses. */
const isMild = () => ClientPermissions.checkPermission(PokerPermissions.THROWABLE_OBJECT_BRANO);

export const throwables = (): ThrowableEntry[] => ITEMS.filter(({ action }) => action !== 'axe' || !isMild());

/** Pause after a throw, in milliseconds. */
export const coolDownTime = (): number => (isMild() ? 10_000 : 5000);

/*
 * Offers a grid of buttons that trigger notices, dialogs and two full-screen views. A table maps
 * each button's label to the function that it runs, so a new case needs one more item there. The
 * views are created first, but they join the root after the buttons and therefore lie above them.
 */
import { Button } from '../../src/controls/buttons/Button';
import { InteractionNode } from '../../src/dialogs/layer/InteractionNode';
import { Content } from '../../src/framework/components/Content';
import { PokerInteraction } from '../../src/net/dialogs/PokerInteraction';
import { Composite } from '../../src/shell/notices/Composite';
import { NotificationNode } from '../../src/shell/notices/NotificationNode';
import { NotificationNodeMobile } from '../../src/shell/notices/NotificationNodeMobile';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

const LONG = 'The Spring Race has begun. Finish missions at any cash table to earn points. '.repeat(6);

/** Elements that appear above every page. */
export default {
  group: 'controls',
  title: 'Notices and the loading screen',
  async show({ root, width, height }) {
    await loadClient();
    const stack = Object.assign(new NotificationNodeMobile(), { theme: 'com' });
    const desk = Object.assign(new Content(), { theme: 'com' });
    const list = desk.addChild(new NotificationNode());
    const layer = Object.assign(new InteractionNode(), { theme: 'com' });
    const busy = Composite.WaitingScreen();
    const hand = Composite.SafariFSScreen();
    // The handler doesn't look at which action arrived. It names the connection dialog as the one
    // to hide.
    layer.addEvent('action', () => layer.hideDialog(PokerInteraction.DIALOG_CONNECTION));
    let count = 0;
    const link = { id: '1', linkName: 'Open the lobby', webLink: '/go/tournament?id=1', iconSize: 64 };
    const shows: Record<string, () => unknown> = {
      // The id stays 'any' while the text changes. The counter is shared with the Desktop case, so
      // a tap here and then one there give 'Notice 1' and the id 'd2'.
      Plain: () => stack.showNotification('any', 'info', 1, `Notice ${++count}`),
      Countdown: () =>
        stack.showNotification(
          't',
          'time',
          1,
          '<b>Evening Bounty</b> starts in %time%',
          105_000,
          'go',
          'close',
          link,
        ),
      Long: () => stack.showNotification('long', 'mail', 2, LONG),
      Hint: () =>
        stack.showNotification('ui', 'top|center', 0, '{locale|STR_MOBILE_INSTALL_INSTRUCTION}', 3000),
      Desktop: () =>
        list.showNotification(`d${++count}`, 'info', 0, 'A mission is done', -2, '', 'close', {
          ...link,
          isMissionAward: true,
        }),
      Connection: () => layer.showDialog({ ...PokerInteraction.connection(false) }),
      Server: () => layer.showDialog(PokerInteraction.DIALOG_CUSTOM_LOGIN_URL),
      Push: () => layer.showDialog(PokerInteraction.DIALOG_NOTIFICATION_REQUEST),
      // The comma runs both calls in one expression: the view appears at once, and a timer hides
      // it after three seconds.
      Busy: () => (busy.show(), setTimeout(() => busy.hide(), 3000)),
      'Full screen': () => (hand.show(), setTimeout(() => hand.hide(), 6000)),
    };
    for (const [index, [label, show]] of Object.entries(shows).entries()) {
      const button = root.addChild(
        Object.assign(new Button(), { theme: 'com', skin: 'buttonNeutral', label, action: label }),
      );
      button.setSize(216, 80);
      // Three buttons stand in a row. Desktop has index 4, which is column 1 and row 1, so it is
      // at 252, 396.
      button.setPosition(24 + (index % 3) * 228, 300 + Math.floor(index / 3) * 96);
      button.addEvent('action', show);
    }
    // The order is the stacking order, so the last view lies above the others.
    for (const view of [desk, layer, stack, busy, hand]) root.addChild(view).setSize(width, height);
    // The list is a child of desk and not of the root, so the loop above doesn't reach it.
    list.setSize(width, height);
    // The entry can close before a timer has fired, so both views are hidden here too.
    return () => (busy.hide(), hand.hide());
  },
} satisfies GalleryEntry;

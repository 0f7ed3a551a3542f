/*
 * Offers one button per table dialog and a layer above them that shows the dialog asked for. A tap
 * builds a new record and passes it to the layer; the answer comes back as an action event, is
 * stored on window and normally closes the dialog. The client must be loaded and the orientation
 * set before the layer and buttons are created.
 */
import { Button } from '../../src/controls/buttons/Button';
import { SimpleCall } from '../../src/core/events/SimpleCall';
import { DataService } from '../../src/data/DataService';
import { InteractionNode } from '../../src/dialogs/layer/InteractionNode';
import type { ActionData } from '../../src/display/objects/ActionSupport';
import { PokerInteraction as Open } from '../../src/net/dialogs/PokerInteraction';
import { DataKeyCore } from '../../src/net/vocabulary/keys/DataKeyCore';
import { TargetBalance } from '../../src/sessions/balance/TargetBalance';
import { GameDetails } from '../../src/sessions/table/state/GameDetails';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

/**
 * The imports make this code a module, so a global block is needed to add a property to Window.
 */
declare global {
  interface Window {
    /** The answers of the dialogs, without the functions that handle them. */
    tableAnswers: Record<string, unknown>[];
  }
}

const details = Object.assign(new GameDetails(), { mode: 'USD', stacksHigh: 2, maxBuyIn: 400, tableId: '7' });

/**
 * Fields in more are spread last and can replace the defaults, such as the limits of 80 and 400.
 */
function buyChips(total: number, more = {}) {
  const balance = Object.assign(new TargetBalance('USD'), { total });
  return Open.buyChips({ details, balance, min: 80, max: 400, step: '2', ...more });
}

/**
 * The cap grows with the number of players: 2, 3 and 5 give 1, 1.5 and 2.5.
 */
const rakeSettings = [2, 3, 5].map(players => ({ players, rake: 0.05, perPot: 1, maxRake: players / 2 }));

/**
 * Repeated 20 times to get a text long enough to test a dialog with much content, with a link at
 * its end.
 */
const TERMS = `${'One player to a hand, and no talk of cards in play. '.repeat(20)}<a href="about:blank">More</a>`;

/**
 * The keys become button labels. The values are functions, so each tap gets its own record and not
 * one that an earlier dialog has used.
 */
const DIALOGS = {
  // Here 6000 of the 30000 have passed, since 6001 - 1 = 6000.
  Buy: () => buyChips(1284.5, { time: 30_000, startTime: 1, currentTime: 6001 }),
  Group: () => buyChips(700, { groupId: '3', entries: 4, needPassword: true }),
  // A balance of 42 lies below the minimum of 80.
  Poor: () => buyChips(42),
  Limit: () => buyChips(1000, { lossAmountLeft: 0 }),
  // The time is over before the dialog opens: 4999 have passed and only 1000 were given.
  Late: () => buyChips(1000, { time: 1000, startTime: 1, currentTime: 5000 }),
  Secret: () => Open.password('', 'Andromeda', 'This table has a password.', '7'),
  Lists: () => Open.joinGroupWaitingList('3', 2),
  Quit: () => Open.leaveTable(1, true, false),
  Note: () => Open.playerNote('mara_k', '12', 'Three-bets light &amp; gives up', '1'),
  Rake: () => Open.rakeStructure(details, { rakeSettings }),
  Manage: () => Open.manageTable({ expirationValues: [6, 12, 24], expirationSelected: 12 }),
  Terms: () => Open.error(undefined, TERMS),
};

export default {
  group: 'screens',
  title: 'The table: dialogs',
  async show({ root, width, height }) {
    await loadClient();
    DataService.setData(DataKeyCore.ORIENTATION, width > height ? 'Landscape' : 'Portrait');
    const layer = Object.assign(new InteractionNode(), { theme: 'com', name: 'interaction' });
    Object.entries(DIALOGS).forEach(([label, record], index) => {
      const button = Object.assign(new Button(), {
        theme: 'com',
        skin: 'buttonNeutral',
        label,
        action: label,
      });
      button.addEvent(SimpleCall.ACTION, () => layer.showDialog(record()));
      root.addChild(button).setSize(160, 80);
      // Four buttons fill a row. Index 5 lands in column 1 of row 1, at x 16 + 176 = 192 and y 16
      // + 96 = 112.
      button.setPosition(16 + (index % 4) * 176, 16 + Math.floor(index / 4) * 96);
    });
    // Added after the buttons, so that dialogs are drawn above them.
    root.addChild(layer).setSize(width, height);
    window.tableAnswers = [];
    layer.addEvent(SimpleCall.ACTION, (_type: string, _target: unknown, data: ActionData) => {
      // Stores a copy without the two target fields, which point to live display objects.
      window.tableAnswers.push({ ...data, subTargets: undefined, currentTarget: undefined });
      // Asking for a new balance is no final answer, so that dialog stays open. Any other action
      // hides the dialog with the id in the data.
      if (data.action !== 'refreshBalance') layer.hideDialog(String(data['id']));
    });
  },
} satisfies GalleryEntry;

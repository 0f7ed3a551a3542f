/*
 * Runs the real actions manager against a sample table without a server. The turn function parses
 * an offer into the bets, shows its buttons and restarts the time bank; the hear function receives
 * the actions of the table's elements and decides what comes next. Both share the step counter's
 * scene: the first turn faces a bet, and later taps go through the other offers, then the
 * pre-actions, and round again.
 */
import { Interfaces } from '../../src/core/events/Interfaces';
import { SimpleCall } from '../../src/core/events/SimpleCall';
import type { ActionData } from '../../src/display/objects/ActionSupport';
import { PokerQuickAction } from '../../src/sessions/table/PokerQuickAction';
import type { ITableSession } from '../../src/sessions/table/ITableSession';
import { ActionsStates } from '../../src/sessions/table/state/ActionsStates';
import { PokerBets } from '../../src/sessions/table/state/PokerBets';
import type { OfferedAction } from '../../src/table/actions/ActionsOwner';
import { PokerActionsManager } from '../../src/table/actions/PokerActionsManager';
import { MobileGameSlider } from '../../src/table/widgets/MobileGameSlider';
import { TimeBankMobile } from '../../src/table/widgets/TimeBankMobile';
import type { GalleryEntry } from '../GalleryEntry';
import { SampleTable } from '../SampleTable';

const STACK = 184;
const POT = 26;

const FACING_A_BET: OfferedAction[] = [
  { name: 'Fold' },
  { name: 'Call', amount: 12 },
  { name: 'Raise', min: 24, max: STACK },
];

/**
 * The order matters: the position of an offer in this list decides when it appears and whether it
 * gets a timer.
 */
const OTHER_OFFERS: OfferedAction[][] = [
  [{ name: 'Fold' }, { name: 'Check' }, { name: 'Bet', min: 2, max: STACK }],
  [{ name: 'PostBigBlind', amount: 2, dead: 1 }, { name: 'WaitForBigBlind' }, { name: 'SitOut' }],
  [{ name: 'JoinGame' }, { name: 'JWL', waitingInfo: '{locale|STR_WAITING_COUNT}: 3' }],
];

/**
 * The real action buttons, bet slider and pre-actions. A tap on a button shows the next choices, and a
 * pre-action starts its turn.
 */
export default {
  group: 'screens',
  title: 'The table: my turn',
  async show(scene) {
    const table = await SampleTable.show(scene, 6, { stacksHigh: 2 });
    table.lay('as qh', 'qs jd 4c 7h');
    const gameBets = new PokerBets();
    const parts = {
      gameBets,
      actionsStates: new ActionsStates(),
      quickAction: new PokerQuickAction(),
      requests: {},
    };
    // The spread puts parts last, so they replace fields of the same name in table.net. The
    // objects themselves are shared, so what gameBets parses later is also what the manager sees
    // through net.
    const net = { ...table.net, ...parts } as ITableSession;
    const manager = new PokerActionsManager({
      net,
      elements: table.elements,
      config: table.config,
      ownSeat: undefined,
    });
    const bank = table.element('timeBank', TimeBankMobile)!;
    const slider = table.element('betSlider', MobileGameSlider)!;
    net.actionsStates.playerActionsActive = true;
    manager.setMode('USD', 'client');
    manager.setHandStrength('pair of queens', false);

    // The bets are parsed before the buttons are set, so that both describe the same offer when
    // the manager draws it.
    const turn = (offer: OfferedAction[]) => {
      gameBets.parse(offer);
      // The start lies 8 seconds in the past, so the timer begins partly used: 8 of its 30 seconds
      // are already gone.
      const timer = { delay: 30_000, startTime: performance.now() - 8000, runtimeOffset: 0, bank: false };
      // indexOf compares by identity, so callers must pass the arrays declared above, not copies.
      // FACING_A_BET gives -1 and the first other offer gives 0, so both get the timer; the offers
      // at 1 and 2 get null, because posting a blind or joining is not a timed turn here.
      manager.setButtons(offer, STACK, POT, 12, -1, OTHER_OFFERS.indexOf(offer) > 0 ? null : timer);
      bank.visibility.process('game', true);
      bank.visible = bank.active = true;
      bank.setTimeLabel(30);
    };
    let step = 0;
    const hear = (_type: string, _target: unknown, { action }: ActionData) => {
      // The named actions are tested before the general check, so they never advance the step. A
      // pre-action waits 3 seconds before its turn starts, and the destroyed test stops that late
      // call when the scene has been closed in the meantime.
      if (action === 'betSlider_change') manager.setSliderChanges(slider.value);
      else if (action === 'TimeBank') bank.startTimeBank(30_000, 0, 0);
      else if (action === 'quickActions') setTimeout(() => table.destroyed || turn(FACING_A_BET), 3000);
      else if (manager.canGameAction(action)) {
        // The modulus is one more than the number of offers, which leaves one step without an
        // offer. With three offers, steps 0 to 2 show them, step 3 reads index 3, finds undefined
        // and shows the pre-actions, and step 4 starts again at index 0.
        const offer = OTHER_OFFERS[step++ % (OTHER_OFFERS.length + 1)];
        if (offer) turn(offer);
        else
          manager.setQuickButtons([
            { name: 'Fold' },
            { name: 'Call', min: 0, amount: 18 },
            { name: 'Raise', min: 30 },
          ]);
      }
    };
    // Elements for which the cast gives nothing are skipped by the optional call.
    for (const element of table.elements.values())
      Interfaces.cast(element, 'IActionElement')?.addEvent(SimpleCall.ACTION, hear);
    turn(FACING_A_BET);
  },
} satisfies GalleryEntry;

// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { ClampButton } from '../../controls/buttons/ClampButton';
import { TButton } from '../../controls/buttons/TButton';
import { ButtonTimer } from '../../controls/progress/ButtonTimer';
import { tap, useControls } from '../../controls/testControls';
import { AppConfig } from '../../core/settings/AppConfig';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { FocusList } from '../../display/input/FocusList';
import { Resolution } from '../../display/stage/Resolution';
import { ComplexFormat } from '../../format/ComplexFormat';
import { FormatService } from '../../format/FormatService';
import { ActionsConstants } from '../../sessions/table/state/ActionsConstants';
import type { PlayerInfo } from '../../sessions/table/state/records';
import { TestTable, withTables } from '../../sessions/table/testTable';
import { FormatModuleHtml } from '../../text/markup/FormatModuleHtml';
import { MobileGameSlider } from '../widgets/MobileGameSlider';
import { QuickActions } from '../widgets/QuickActions';
import { ActionSounds } from './ActionSounds';
import type { OfferedAction } from './ActionsOwner';
import { PokerActionsManager } from './PokerActionsManager';

withTables();
const scene = useControls();

// "Raise to" is on by default here, so raise labels include the chips already bet. A test that
// needs the other wording overrides the setting itself.
beforeEach(() => {
  FormatService.register(new FormatModuleHtml());
  vi.spyOn(Resolution, 'focus', 'get').mockReturnValue(new FocusList(scene.stage));
  AppSettings.setRecord(PokerSettings.TABLE_USE_RAISE_TO, true);
});

/**
 * These positions take priority over the order in the offer. Actions without an entry, such as
 * Fold or Call, use their index in the list.
 */
const POSITIONS = { Bet: 2, ChangeCards: 1, AcceptBuyInsurance: 2, SitIn: 5, Discard: 9 };
const CONFIG = `<configs><uiGameButtonsPositions>${Object.entries(POSITIONS)
  .map(([name, position]) => `<${name} position="${position}"/>`)
  .join('')}</uiGameButtonsPositions></configs>`;
const plain = (names: string): OfferedAction[] => names.split(' ').map(name => ({ name }));
/**
 * A button shows `dataLabel` if it is set, otherwise `label`. The manager moves the text from one
 * to the other when the clock starts, so both have to be read.
 */
const textOf = (button: TButton) =>
  ComplexFormat.getLabel('{textOnly|%0}', [button.dataLabel || button.label]);

/**
 * Builds a joined table with real controls and a manager. The manager finds each control by its
 * name in `elements`, so the names here must match the ones it looks up. Four pre-action buttons
 * are created, because some layouts use the fourth.
 */
function table() {
  const net = TestTable.joined();
  const slots = ActionsConstants.GB_MAP.map(slot =>
    scene.show(new ClampButton(), { name: `buttonGame${slot}`, skin: 'own', clampTime: 1, visible: false }),
  );
  const quick = scene.show(new QuickActions(), { name: 'quickActions' });
  for (let count = 0; count < 4; count++)
    quick.addChild(Object.assign(new TButton(), { skin: 'own', toggle: true, visible: false }));
  const slider = scene.show(new MobileGameSlider(), { name: 'betSlider' });
  const timer = scene.show(new ButtonTimer(), { name: 'buttonTimer' });
  const buyChips = scene.show(new TButton(), { name: 'buyChips', skin: 'own' });
  const elements = new Map(
    [...slots, quick, slider, timer, buyChips].map(element => [element.name, element]),
  );
  const config = new AppConfig(XPath.XMLStringToJSON(CONFIG) ?? null);
  const manager = new PokerActionsManager({ net, elements, config, ownSeat: undefined });
  manager.setMode('USD', 'client');
  // Writes a row of buttons as text, with "-" for a hidden one. Hidden buttons at the end are cut,
  // but the pattern needs a space before the dash, so a row without visible buttons still gives a
  // single "-".
  const actions = (buttons: readonly TButton[]) =>
    buttons
      .map(button => (button.visible ? button.action : '-'))
      .join(' ')
      .replace(/( -)+$/, '');
  return {
    net,
    manager,
    slots,
    quick,
    slider,
    buyChips,
    shown: () => actions(slots),
    ahead: () => actions(quick.elements),
    // Plays a whole turn: the bets are parsed first, because the labels and the slider read their
    // amounts from `gameBets`. The turn has a balance of 500, a pot of 200, and a cap of -1, which
    // leaves the stored cap as it is. The clock gets 15 seconds.
    offer(offered: OfferedAction[], myBet = 0) {
      net.gameBets.parse(offered);
      net.gameBets.myBet = myBet;
      manager.setButtons(offered, 500, 200, 50, -1, {
        delay: 15_000,
        startTime: performance.now(),
        runtimeOffset: 0,
        bank: false,
      });
    },
  };
}

// "None" shows nothing but keeps its place, so Check lands in the second slot. "Fold Bet Open"
// tests a collision: Bet is configured for position 2, which is also the index of Open, so Open
// moves to the first free slot, 1. On phones the list ends after three buttons, except for extras
// such as Parole.
test.each([
  ['Fold Call Raise SitOut', 'Fold Call Raise'],
  ['Fold Call Raise Parole', 'Fold Call Raise Parole'],
  ['None Check', '- Check'],
  ['FastFold Fold Call', 'Fold Call'],
  ['Fold Bet Open', 'Fold Open Bet'],
  ['BuyInsurance', 'RejectBuyInsurance - AcceptBuyInsurance'],
])('the offer %s shows the buttons %s', (names, buttons) => {
  const { offer, shown, manager } = table();
  const offered = plain(names);
  offer(offered);
  expect(shown()).toBe(buttons);
  // The offer belongs to the game state, so the manager must work on a copy when it drops or
  // replaces entries.
  expect(offered).toEqual(plain(names));
  manager.hideButtons();
  expect([shown(), manager.getGameAction(0)]).toEqual(['-', undefined]);
});

// Fold is first in the list, but the clock moves to Check as the default action. After 3 of 15
// seconds it shows 12s. A change of the wallet mode draws the same offer again without new timer
// parameters, so the time must not start over.
test('the clock is on Check, and continues when the labels change', () => {
  const { offer, slots, manager } = table();
  offer(plain('Fold Check Bet'));
  scene.wait(3000);
  expect(slots.slice(0, 2).map(textOf)).toEqual(['Fold', expect.stringMatching(/^Check\s*12s$/)]);
  manager.setMode('USD', 'none');
  expect(textOf(slots[1]!)).toMatch(/^Check\s*12s$/);
  expect([0, 1, 2, 3].map(position => manager.getGameAction(position))).toEqual([
    'Fold',
    'Check',
    'Bet',
    undefined,
  ]);
});

// A hotkey stands for a place on the screen, not for an index in the offer. SitIn has position 5,
// but the third key presses it. The fee of 1 matters for "BuyInsurance": without an amount or a
// fee, its accept button would be disabled.
test.each([
  ['Fold Call', 'Fold Call -'],
  ['Fold Bet', 'Fold - Bet'],
  ['BuyInsurance', 'RejectBuyInsurance - AcceptBuyInsurance'],
  ['ChangeCards', '- ChangeCards -'],
  ['SitIn', '- - SitIn'],
])('for %s, the hotkeys from left to right press %s', (names, pressed) => {
  const { offer, manager } = table();
  offer(plain(names).map(action => ({ ...action, fee: 1 })));
  const actions = [0, 1, 2].map(key => manager.getGameAction(key) ?? '-');
  expect(actions.join(' ')).toBe(pressed);
});

// "Discard" is drawn as disabled each time, and is enabled afterwards if cards are selected. The
// change of mode draws it again, so this checks that the second step also runs then.
test('hotkeys ignore disabled buttons, and "Discard" stays enabled after a change of its label', () => {
  const { offer, manager, net } = table();
  offer([{ name: 'BuyInsurance', amount: 0, fee: 0 }]);
  expect([0, 2].map(position => manager.getGameAction(position))).toEqual(['RejectBuyInsurance', undefined]);
  offer(plain('Discard'));
  expect(manager.getGameAction(2)).toBeUndefined();
  net.gameBets.selectedCards = [{ id: 0, value: 'as' }];
  manager.setMode('USD', 'none');
  expect(manager.getGameAction(2)).toBe('Discard');
});

// The dial shows the total for a raise, but the bet stores what is added: 100 on the dial with 20
// in gives 80. Open and Chaal store the dial value itself. The pot of 300 is 200 plus twice the
// call of 50. The value -1 means a closed slider and must not change the bet, and neither may a
// change after the buttons are hidden.
test.each([
  ['Raise', 'raise', 80],
  ['Open', 'open', 100],
  ['Chaal', 'chaal', 100],
] as const)('with 20 in, the dial at 100 reads 100 for %s and sends %s %i', (name, field, amount) => {
  const { offer, manager, net, slots, slider } = table();
  offer([{ name: 'Fold' }, { name: 'Call', amount: 50 }, { name, min: 40, max: 200 }], 20);
  expect(slider.totalPot).toBe(300);
  manager.setSliderChanges(100);
  manager.setSliderChanges(-1);
  manager.invalidateComplexLabel();
  expect([net.gameBets[field], slider.value, textOf(slots[2]!)]).toEqual([
    amount,
    100,
    expect.stringMatching(/\$100$/),
  ]);
  manager.hideButtons();
  manager.setSliderChanges(150);
  expect(net.gameBets[field]).toBe(amount);
});

// The pot bet adds 300, which is 200 plus twice the call of 50. With "raise to", the slider shows
// 320, because 20 are already in. Chaal has no "raise to" label, so it stays at 300 with the same
// setting. The stored bet is 300 in all three cases.
test.each([
  ['Raise', true, 320],
  ['Raise', false, 300],
  ['Chaal', true, 300],
])('the mark "POT" bets the pot: for %s with "raise to" %s, the slider shows %i', (name, raiseTo, amount) => {
  AppSettings.setRecord(PokerSettings.TABLE_USE_RAISE_TO, raiseTo);
  const { offer, manager, net, slider } = table();
  offer([{ name: 'Fold' }, { name: 'Call', amount: 50 }, { name, min: 100, max: 300 }], 20);
  const pot = slider.rail.getNewValue(['pot', '1']);
  manager.setSliderChanges(pot);
  expect([pot, slider.maximum, net.gameBets[name === 'Raise' ? 'raise' : 'chaal']]).toEqual([
    amount,
    amount,
    300,
  ]);
});

// Both actions have a range, and the slider belongs to the later one. It starts at 100, the
// minimum of that action, and moving it to 150 must leave Open at its own 50.
test.each(['Raise', 'Bet'])('the slider for "%s" does not change the amount of another button', name => {
  const { offer, manager, net, slider } = table();
  const other = { name: 'Open', min: 50, max: 300 };
  offer([{ name: 'Fold' }, other, { name, min: 100, max: 200 }]);
  expect(slider.value).toBe(100);
  manager.setSliderChanges(150);
  const { open, raise, bet } = net.gameBets;
  expect([open, raise || bet]).toEqual([50, 150]);
});

// Each call passes a new array, so the buttons are built again, and a selection survives just
// through `net.quickAction`. The steps depend on each other: every one starts with the selection
// that the previous one left.
test('a pre-action is only valid for its amount, and is updated with the offer', () => {
  const { manager, quick, net, ahead } = table();
  const facing = (amount: number) => [
    { name: 'Fold' },
    { name: 'Call', amount },
    { name: 'Raise', min: amount * 2 },
  ];
  manager.setQuickButtons(plain('Fold Check Bet'));
  expect(ahead()).toBe('CheckFold Check Bet');
  tap(quick.elements[0]!);
  manager.setQuickButtons(facing(20));
  expect([ahead(), quick.selectedAction]).toEqual(['Fold Call Raise', 'Fold']);
  // On the next street, the player can check again.
  manager.setQuickButtons(plain('Fold Check Bet'));
  expect([net.quickAction.action, quick.selectedAction]).toEqual(['CheckFold', 'CheckFold']);
  // A player who has checked can no longer bet, but may act first on the next street.
  manager.setQuickButtons(plain('Fold Check'));
  expect([ahead(), quick.selectedAction, net.quickAction.action]).toEqual([
    'CheckFold',
    'CheckFold',
    'CheckFold',
  ]);
  manager.setQuickButtons(facing(20));
  tap(quick.elements[1]!);
  manager.setQuickButtons(facing(20));
  expect([quick.selectedAction, net.quickAction.amount]).toEqual(['Call', 20]);
  // The call was selected for 20. Now it costs 40, so the selection is cleared instead of
  // accepting the higher price.
  manager.setQuickButtons(facing(40));
  expect([quick.selectedAction, net.quickAction.action]).toEqual(['', '']);

  // Without a raise in the offer, "RaiseAny" has no button. It becomes a plain call with the
  // current amount of 40.
  net.quickAction.action = 'RaiseAny';
  manager.setQuickButtons(facing(40).slice(0, 2));
  expect([ahead(), quick.selectedAction, net.quickAction.amount]).toEqual(['Fold Call', 'Call', 40]);
  manager.setQuickButtons(plain('AcceptMultiBoards'));
  expect(ahead()).toBe('- - - AcceptMultiBoards');
});

// The second key is pressed twice: the first press selects Call and the last one cancels it. The
// third button is hidden for this offer, so its key leaves Call selected.
test('hotkeys select and cancel a pre-action, and ignore hidden buttons', () => {
  const { manager, quick, net } = table();
  manager.setQuickButtons(plain('Fold Call'));
  const press = (index: number) => {
    quick.callEvent('hotkey', { action: `gameQuick${index}` });
    return net.quickAction.action;
  };
  expect([0, 1, 2, 1].map(press)).toEqual(['Fold', 'Call', 'Call', '']);
});

// "FastFold" uses the first game button, so the pre-action row leaves its own Fold place empty. It
// also counts as an available action before the turn. In the turn, the long press is on Fold and
// not on Call.
test('at a fast-fold table, the fold before the turn is a button, and the fold in turn has a long press', () => {
  const { manager, net, ahead, shown, offer, slots } = table();
  net.details.boostPoker = net.requests.useFastFold = true;
  manager.setQuickButtons(plain('Fold Call Raise'));
  expect([shown(), ahead(), manager.canGameAction('FastFold')]).toEqual(['FastFold', '- Call Raise', true]);
  offer(plain('Fold Call'));
  expect(slots.slice(0, 2).map(button => button.clampAction)).toEqual(['CTRLFold', '']);
});

// A `mySeat` of -1 is an observer, and 0 is already a valid seat. Only the waiting list permission
// is granted. Player 3 is the user: when player 2 leaves, the entries are numbered again and the
// user moves up to place 2.
test("observers can join, wait and stop waiting, and seated players don't see these buttons", () => {
  const { manager, net, shown } = table();
  const granted: string[] = [Permissions.ORVANE_FEATURES_CLIENT_WAITING_LIST];
  vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => granted.includes(String(name)));
  const buttons = (free: boolean) => (manager.setWaitingListButtons(free, false), shown());
  const playerInfo = { nickname: 'ann' } as PlayerInfo;
  net.status.mySeat = -1;
  expect([buttons(true), buttons(false)]).toEqual(['JoinGame', 'JWL']);
  for (const id of [1, 2, 3]) manager.setWaitingPlayer({ id, me: id === 3, playerInfo });
  manager.setWaitingPlayer({ id: 2, me: false, playerInfo: null });
  expect(manager.waitingList).toMatchObject({ myPlace: 2, entries: [{ Number: 1 }, { Number: 2 }] });
  expect(buttons(false)).toBe('LWL');
  net.details.groupMyWaitingListEntries = 1;
  expect(buttons(false)).toBe('LAWL');
  net.status.mySeat = 0;
  expect(buttons(false)).toBe('-');
});

// The part before "#" names the button and the part after it the action. `buyChips` is turned off
// with -1, so the button uses `rebuy`. After the destructor, the same change must not reach the
// button.
test('a menu button uses its first available action, until the manager is destroyed', () => {
  const { manager, net, buyChips } = table();
  net.actionsStates.setMenuButton('buyChips#rebuy', 1);
  net.actionsStates.setMenuButton('buyChips#buyChips', -1);
  expect([buyChips.visible, buyChips.enabled, buyChips.action]).toEqual([true, true, 'rebuy']);
  manager.destructor();
  net.actionsStates.setMenuButton('buyChips#rebuy', -1);
  expect(buyChips.visible).toBe(true);
});

// The order of the names matters: the second Raise gets another voice with the same arguments, so
// earlier actions count. Only `voiceCall_3` exists as a source for this table, and its index 3
// selects it. A balance of 0 turns the voice of a call into the all-in voice. Voices play while
// `VOICE_MUTE` is true; with false, only the sound remains.
test('actions play a sound and a voice for the situation', () => {
  vi.mocked(SkinsManager.hasSource).mockImplementation((_, name) => name === 'voiceCall_3');
  AppSettings.setRecord(PokerSettings.VOICE_MUTE, true);
  const heard = (name: string, balance = 5) => {
    const play = vi.fn();
    ActionSounds.play({ name }, { balance, theme: '', tableIndex: 3 }, { play });
    return play.mock.calls.map(([id]) => id).join(' ');
  };
  expect([
    ...['PostBigBlind', 'Raise', 'Raise', 'Call', 'Fold'].map(name => heard(name)),
    heard('Call', 0),
  ]).toEqual([
    'soundBet',
    'soundRaise voiceRaise',
    'soundRaise voiceReRaise',
    'soundBet voiceCall_3',
    'voiceFold',
    'soundBet voiceAllIn',
  ]);
  AppSettings.setRecord(PokerSettings.VOICE_MUTE, false);
  expect(heard('Check')).toBe('soundCheck');
});

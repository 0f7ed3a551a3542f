// One hand of each family of games, from the lobby to the end of the hand.
import { expect } from 'vitest';
import { GAMES } from '../../practice/rules/GameRules';
import {
  atTable,
  BUTTONS,
  holdHands,
  playOn,
  reload,
  seeStacks,
  serverStacks,
  sitDown,
  tell,
  tellState,
} from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';

type Settings = Parameters<typeof atTable>[0];

/**
 * Source text instead of a function, because pickCard appends a card's place before the page
 * evaluates it. The search goes depth first and stops at the first node with a truthy `raised`.
 * Without one, the appended `?.` makes the comparison false, so the wait goes on.
 */
const OWN_ROW = `(function find(node) { return node.raised ? node : node.children?.map(find).find(Boolean); })(__PIXI_APP__.stage)`;

/** Taps one of the player's own cards, which are the lowest on the screen. */
async function pickCard(player: Player, place: number): Promise<void> {
  // The tap at a point doesn't wait until the table takes touches and the cards are still.
  await player.until('the table to take touches', async () => !(await player.see('#seatsBuilder')).locked);
  // Waits for the end position of this one card. Its box is measured only once below, so a moving
  // card would leave the tap at an old position.
  await player.until('the cards to have risen', () =>
    player.page.evaluate(`${OWN_ROW}?.cards[${place}].y === -40`),
  );
  await player.picture('cards to pick');
  const seen = await player.page.evaluate(() => globalThis.probe.look());
  // Other cards on the table are of the type MobileCard too, so the entries before the player's
  // stack are dropped. `place` then counts from 0 within that stack.
  const row = seen.findIndex(({ type }) => type === 'PokerSelectionCardStack');
  const { box } = seen.slice(row).filter(({ type }) => type === 'MobileCard')[place]!;
  await player.tap({ x: box.x + box.width * 0.3, y: box.y + box.height * 0.4 });
}

/**
 * Wraps one scripted hand in a journey. `play` may stop in the middle of the hand, because playOn
 * runs afterwards and the stacks are compared last. The caller's settings are spread last and win
 * over the defaults: `small: 20` of teen patti replaces 10.
 */
function hand(name: string, settings: Settings, play: (player: Player) => Promise<unknown>): void {
  journey(
    name,
    async player => {
      await sitDown(player, 'Test', 20);
      await player.received('<NewHand');
      holdHands(player);
      await play(player);
      await player.picture('in the hand');
      await playOn(player);
      await seeStacks(player, serverStacks(player));
    },
    atTable({ seats: 2, small: 10, big: 20, house: { 1: 20_00 }, ...settings }),
  );
}

// In Omaha, exactly two of the player's own cards count. The ace and the 2 make a low with 3, 4
// and 8 from the flop on, while the high hand ends as a pair of kings.
hand(
  'omaha hi-lo names both hands',
  {
    rules: GAMES.OMAHA_HIGH_LOW,
    scripts: [{ button: 0, cards: { 0: 'ah 2d kc qs', 1: '9h 9d jc js' }, board: '3c 4d 8s 9c kh' }],
  },
  async player => {
    await playOn(player, '#handStrengthLabel Lo:');
    await player.see('#handStrengthLabel Hi:');
  },
);

hand(
  'a draw changes the selected cards',
  {
    rules: GAMES.DRAW5CARD,
    scripts: [
      {
        button: 0,
        cards: { 0: 'ah ad 7c 4s 2d', 1: 'kh kd 8c 5s 3d' },
        moves: { 1: 'changeCards 8c 5s 3d' },
      },
    ],
  },
  async player => {
    await playOn(player, /<ActiveChange seat="0"[^>]*><Actions><ChangeCards/);
    // After a reload, the client has to show the draw of seat 1 from what the server sends again,
    // not from a message it saw earlier.
    await reload(player);
    await player.see('#seatsBuilder Drew 3');
    await player.see(BUTTONS.call);
    // The first card is next to the buttons for smileys and throws.
    await pickCard(player, 0);
    await pickCard(player, 4);
    await player.tap(BUTTONS.call);
    // An id is the place in the hand, counted from 0, so places 0 and 4 are Ah and 2d.
    expect(await player.sent('<ChangeCards')).toBe(
      '<ChangeCards><Cards><Card id="0" name="Ah"/><Card id="4" name="2d"/></Cards></ChangeCards>',
    );
  },
);

hand(
  'a card can be burned after a reload',
  { burn: true, scripts: [{ button: 0, cards: { 0: 'ah ad 7c' } }] },
  async player => {
    await playOn(player, '#buttonGameDiscard');
    await player.open();
    // Checks every frame in the page, because the message is only visible for some seconds.
    await player.page.waitForFunction(() => {
      const message = /Choose a card to burn|Elige una carta para quemar|Escolha uma carta para queimar/;
      return globalThis.probe.look().some(({ text }) => message.test(text ?? ''));
    });
    await player.see('#buttonGameDiscard');
    await pickCard(player, 2);
    await player.gone('STR_PLAYER_MUST_BURN');
    await player.tap('#buttonGameDiscard');
    expect(await player.sent('<Discard')).toBe('<Discard><Cards><Card id="2" name="7c"/></Cards></Discard>');
  },
);

hand(
  'teen patti shows the cards on request, and pays for a show',
  {
    rules: GAMES.TEEN_PATTI,
    small: 20,
    scripts: [{ button: 0, cards: { 0: 'ah ad ac' }, moves: { 1: 'blind' } }],
  },
  async player => {
    await player.tap('STR_CTRL_GAMECONTROL_SEE_CARDS');
    await player.received('<SeeCards');
    await player.see('STR_CTRL_GAMECONTROL_CHAAL');
    await player.picture('the cards are seen');
    await player.tap('STR_CTRL_GAMECONTROL_SHOW');
    await player.sent('<Show amount');

    // The time for an answer may run out while the connection is down.
    await player.received('<EndHand');
    const answers = '<SideShowAccept seat="1"/><SideShowReject seat="1"/>';
    // The hand is already over, so this turn exists only in the message. It starts at the present
    // moment, because an old start time could use up the 15000 before the question is seen.
    const turn = `seat="0" time="15000" startTime="${Date.now()}"`;
    tell(player, `<ActiveChange ${turn}><Actions>${answers}</Actions></ActiveChange>`);
    const question = /^mara_k (asks|te pide|pede)/;
    await player.see(question);
    tellState(player);
    await player.gone(question);
  },
);

hand(
  'seka is played until the opening',
  { rules: GAMES.SEKA21, small: 20, scripts: [{ button: 0, moves: { 1: 'bet 0.2' } }] },
  async player => {
    await player.see('STR_CTRL_GAMECONTROL_OPEN');
    await player.picture('the opening is offered');
    await player.tap('STR_CTRL_GAMECONTROL_OPEN');
    // Table settings are in cents but messages are not: 0.2 here is the same amount as `small:
    // 20`.
    await player.sent('<Open amount="0.2"');
  },
);

// Seat 1 goes all-in before the flop, so two full boards need all ten cards. Taken five at a time,
// the first leaves the aces ahead, and the second gives seat 1 three kings.
hand(
  'an all-in with a cap is run twice',
  {
    boards: 2,
    cap: 4_00,
    // This long amount must fit next to the cap.
    house: { 1: 1_234_56 },
    scripts: [
      {
        button: 1,
        cards: { 0: 'ah ad', 1: 'kh kd' },
        board: '2c 7d 9s 3h 4c kc 8d 5s js 2d',
        moves: { 1: 'all-in, acceptMultiBoards 2' },
      },
    ],
  },
  async player => {
    await playOn(player, '#dealerCards');
    await player.see('#totalPotLabel Cap');
    await player.see('#seatsBuilder $3.80');
  },
);

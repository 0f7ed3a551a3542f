/*
 * Plays open-face rounds in the browser against a practice dealer, with the player in seat 0. The
 * scripted deals give every card a known id, so `seeCards` can compare the whole lay-out as pairs
 * of slot and id. A street usually runs from `seeHand` through drags and taps to `layOut`, which
 * asks the dealer's own records whether the moves arrived before it presses the button. Situations
 * that are hard to reach by playing, such as a ban or the draw for the dealer, are sent to the
 * client with `tell`.
 */
import { expect } from 'vitest';
import { openFaceTable, pineapple } from '../../practice/ofc/games';
import type { OpenFaceDealer } from '../../practice/ofc/OpenFaceDealer';
import type { Script } from '../../practice/table/Script';
import type { Box } from '../browser/probe';
import {
  atTable,
  awaitValue,
  buyChips,
  cardsOn,
  comeTo,
  holdHands,
  seeStacks,
  tableOf,
  tell,
  tellState,
} from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';

const READY = '#buttonGameReady';
const MOVE = '#buttonGameMove';
const BAR = '#cardsCombinationsBar';

/** The player has seat 0. Cards get the ids 1, 2, 3 … in the order of the deal. */
const withHouse = (scripts: Script[], seats = 2, games = 1) =>
  atTable(
    {
      ...openFaceTable(1_00, pineapple('OFC_PINEAPPLE', { games })),
      seats,
      house: { 1: 100_00, ...(seats > 2 && { 2: 80_00 }) },
      scripts: scripts.map(script => ({ button: seats - 1, ...script })),
    },
    120_000,
    true,
  );

const dealerOf = (player: Player) => tableOf(player).dealer as OpenFaceDealer;

/**
 * Returns once the move button is visible, so cards can be moved right away. With `remember`, the
 * client may post the cap for later rounds without asking again.
 */
async function join(player: Player, remember = false, amount = 150): Promise<void> {
  await comeTo(player);
  await player.tap('#buttonGameGroup');
  await buyChips(player, amount);
  if (remember) await player.tap('#remember');
  await player.tap('#interaction Play');
  await player.see(MOVE);
}

/** Returns the player's movable cards by slot. A card between two slots belongs to none. */
async function readCards(player: Player): Promise<Record<string, string>> {
  const seen = await player.page.evaluate(() => globalThis.probe.look());
  const slots = seen.filter(({ name }) => /^(front|middle|back|hand)\d+$/.test(name));
  // The same names also occur outside `movingCards`, for example on laid cards, so the container
  // decides.
  const cards = seen.filter(({ name, within }) => /^card\d+$/.test(name) && within.includes('movingCards'));
  // A card's box includes its shadow.
  const lies = (card: Box, slot: Box) =>
    Math.hypot(
      card.x - slot.x + (card.width - slot.width) / 2,
      card.y - slot.y + (card.height - slot.height) / 2,
    ) <
    slot.width / 8;
  // `lies` compares the centres of the two boxes, so a shadow that is even on all sides doesn't
  // matter. With a slot 80 wide, a card counts when its centre is less than 10 away. A card that
  // is still moving usually matches no slot and is left out, so `seeCards` keeps waiting for it.
  return Object.fromEntries(
    cards.flatMap(({ name, box }) =>
      slots.filter(slot => lies(box, slot.box)).map(slot => [slot.name, name]),
    ),
  );
}

/** Waits until the cards have these positions, written as "back0:1 hand1:2". */
async function seeCards(player: Player, places: string): Promise<void> {
  // Both sides are sorted, so callers can list the places in any order. The comparison covers the
  // complete lay-out: a card in an unlisted slot makes it fail too.
  const wanted = places.split(' ').toSorted().join(' ');
  const read = async () =>
    Object.entries(await readCards(player))
      .map(([slot, card]) => `${slot}:${card.slice('card'.length)}`)
      .toSorted()
      .join(' ');
  // After a timeout the comparison is repeated with `expect`, which reports the actual places. If
  // the cards have arrived in the meantime, the timeout is still thrown.
  await player
    .until(`the cards at ${places}`, async () => (await read()) === wanted)
    .catch(async error => {
      expect(await read()).toBe(wanted);
      throw error;
    });
}

/**
 * With `first` 6 and the usual three cards this waits for "hand0:6 hand1:7 hand2:8", and for no
 * other movable card in any slot.
 */
const seeHand = (player: Player, first: number, count = 3) =>
  seeCards(player, Array.from({ length: count }, (_, col) => `hand${col}:${first + col}`).join(' '));

/**
 * Returns the seats' results for the front, middle and back row and in total: first the points, then
 * royalties and scoops.
 */
async function readScores(player: Player): Promise<number[][]> {
  // Gives eight lists, two for each of the four score lines. Zeros are dropped, and the rest is
  // sorted as text, so 12 comes before 6. The expected lists must be filtered and sorted in the
  // same way. Which seat a figure belongs to is lost.
  const seen = await player.page.evaluate(() => globalThis.probe.look());
  return ['line1Score', 'line2Score', 'line3Score', 'scoopScore'].flatMap(hint =>
    ['points', 'royalty'].map(figure =>
      seen
        .filter(({ text, within }) => text && within.includes(hint) && within.includes(figure))
        .map(({ text }) => Number(text))
        .filter(Boolean)
        .toSorted(),
    ),
  );
}

/** Presses "Ready" when it is enabled, because the server then knows all moves. */
async function layOut(player: Player, placed: number): Promise<string> {
  // Counted before anything is pressed, so a lay-out from an earlier street can't end the wait.
  const done = player.wire.sent('<LayOut').length;
  // Reads the practice dealer's sheet for seat 0. A held card has a row only after the dealer has
  // processed its move.
  const tried = () =>
    dealerOf(player)
      .sheets.find(({ seat }) => seat === 0)!
      .hand.filter(held => held.row !== undefined);
  await player.until('the moves to be reported', () => tried().length === placed);
  // Looks for the button again on each attempt, because it may not be enabled yet when the dealer
  // already knows the moves. A new message ends the loop, not the tap itself.
  await player.until('the lay-out', async () => {
    if (await player.sees(READY)) await player.tap(READY);
    return player.wire.sent('<LayOut').length > done;
  });
  return player.wire.sent('<LayOut').at(-1)!;
}

/**
 * Seventeen cards are enough for one round: five on the first street and three on each of the four
 * that follow. The ids match the positions, so 4, 6 and 7 are the nines, and 5 and 12 are the
 * twos.
 */
const GOOD_CARDS = 'ah kd qs 9c 2h 9d 9h 3c ks 5c 4d 2s 6s 3d 4s 7d 8c';

journey(
  'an open-face round is played by dragging and tapping, in portrait and landscape',
  async player => {
    await join(player);
    const goOn = holdHands(player);

    // Each player shows the cap of the round instead of a bet, even before the first turn.
    await seeStacks(player, { [tableOf(player).seats[2]!.profile.nickname]: 50 });
    // Sorting sends nothing to the server. The automatic move does, and can be undone.
    await seeHand(player, 1, 5);
    await player.picture('dealt');
    const pressed = Date.now();
    await player.tap(MOVE);
    // Ids start at 1 and places at 0. The automatic move puts the first five cards into the back
    // row in the order of the deal.
    const moves = ['Ah', 'Kd', 'Qs', '9c', '2h'].map(
      (name, place) => `<Move id="${place + 1}" name="${name}" hand="BACK" place="${place}"/>`,
    );
    await player.sent('<MoveCards');
    // The message must not leave before 400 ms have passed since the press.
    expect(Date.now() - pressed).toBeGreaterThanOrEqual(400);
    expect(player.wire.sent('<MoveCards')).toEqual([
      `<MoveCards><Moves>${moves.join('')}</Moves></MoveCards>`,
    ]);
    await player.tap(`${MOVE} Undo`);
    await seeHand(player, 1, 5);
    await player.tap('#buttonGameSortRankSuit');
    // The hearts, 1 and 5, now stand together at the front, followed by the king, the queen and
    // the nine.
    await seeCards(player, 'hand0:1 hand1:5 hand2:2 hand3:3 hand4:4');

    // A drag, a drag that swaps two cards, and selected cards that a tap moves to a row.
    await player.drag('#hand0', '#back0');
    await player.drag('#hand3', '#middle3');
    await player.drag('#hand2', '#middle3');
    // Card 3 went to `middle3` first. Dropping card 2 on it sent card 3 back to `hand2`, where
    // card 2 came from.
    await seeCards(player, 'back0:1 middle3:2 hand1:5 hand2:3 hand4:4');
    await player.drag('#back0', '#front0');
    await player.tap('#hand1');
    await player.tap('#hand2');
    await player.tap('#front2');
    // The two selected cards fill the free places of the row, although the tap was on `front2` and
    // card 1 already lay in `front0`.
    await seeCards(player, 'front0:1 front1:5 front2:3 middle3:2 hand4:4');
    // The front row is full, so its button returns all three cards to the hand.
    await player.tap('#rowButton0');
    await seeCards(player, 'hand0:1 hand1:5 hand2:3 middle3:2 hand4:4');
    // Nothing is selected here, so each tap takes the first card left in the hand: 1, 5, 3 and
    // then 4.
    for (const slot of ['#front0', '#back0', '#middle1', '#back1']) await player.tap(slot);
    await seeCards(player, 'front0:1 back0:5 middle3:2 middle1:3 back1:4');
    expect(await layOut(player, 5)).toContain('<LayOut><Discarded/><Hands><Hand name="FRONT">');

    await seeHand(player, 6);
    // The button moves only two of the three cards, 6 and 7, to the back row, because one card of
    // each later street has to be discarded. Card 8 remains.
    await player.tap('#rowButton2');
    await player.see(`${READY} Discard 1`);
    await player.picture('second street');
    expect(await layOut(player, 2)).toContain('<Discarded><Card name="3c" id="8"/></Discarded>');

    await player.turn();
    // Each entry holds the first id of a street, the slot for a tap and the slot for a drag.
    const streets = [
      [9, '#middle3', '#middle2'],
      [12, '#back4', '#front1'],
      [15, '#middle4', '#front2'],
    ] as const;
    // In the street from 12, the drag takes card 13 from `#hand1` to `front1`. The tap then sends
    // the first remaining card, 12, to `back4`, and 14 is the discard. That two completes the back
    // row as three nines and two twos.
    for (const [first, ...slots] of streets) {
      await seeHand(player, first);
      await player.drag('#hand1', slots[1]);
      await player.tap(slots[0]);
      await player.picture(`cards from ${first}`);
      await layOut(player, 2);
    }

    await player.received('<Winners');
    const { showdowns, hand } = dealerOf(player);
    // Adds up one figure for each seat over all showdowns. A showdown counts from the view of its
    // first seat, so the second seat gets the opposite sign. If seat 0 is first in two of them
    // with 6 and -2, its sum is 4. Zeros are dropped and the sums sorted as in `readScores`.
    const won = (figure: (each: (typeof showdowns)[number]) => number) =>
      [0, 1, 2]
        .map(seat =>
          showdowns.reduce(
            (sum, each) =>
              sum + figure(each) * (Number(each.firstSeat === seat) - Number(each.secondSeat === seat)),
            0,
          ),
        )
        .filter(Boolean)
        .toSorted();
    const { seats } = tableOf(player);
    // The dealer keeps bets in hundredths, while the stacks on the screen are in whole units.
    await seeStacks(
      player,
      Object.fromEntries(hand!.players.map(({ seat, bet }) => [seats[seat]!.profile.nickname, bet / 100])),
    );
    // The order has to follow `readScores`: points and royalties for each row, then the total
    // points, and last the scoops, which the page shows in the royalty place of the total line.
    const scores = [
      ...[0, 1, 2].flatMap(row => [
        won(({ rows }) => rows[row]!.points),
        won(({ rows }) => rows[row]!.royalty),
      ]),
      won(({ points }) => points),
      won(({ scoop }) => scoop),
    ];
    await expect.poll(() => readScores(player)).toEqual(scores);
    // The row of nines and twos is the full house that earns these 6.
    for (const text of ['+6', 'Full house']) await player.see(`#combLow ${text}`);
    await player.picture('scores');

    // The next hand was held back so that the scores stayed on the screen while they were
    // compared.
    goOn();
    await player.tap('#buttonSitOut');
    await player.tap('#buttonGameSit');
    await player.see('#remember');
    // "Back" also answers "Not now", when the question has been visible for a moment.
    player.wire.clear();
    await player.until('no question', async () => {
      await player.press('Escape');
      return !(await player.sees('#remember'));
    });
    // The recorded messages were cleared before "Back" was pressed, so an earlier `<SitOut` can't
    // satisfy this.
    await player.sent('<SitOut');
    await player.see('#buttonGameSit');
  },
  withHouse([{ cards: { 0: GOOD_CARDS } }], 3),
);

journey(
  'a fantasy is sorted with the bar, and the next round begins automatically',
  async player => {
    await join(player, true);
    await seeHand(player, 1, 17);
    const slots = await Promise.all([0, 1, 16].map(async col => (await player.see(`#hand${col}`)).box));
    // Seventeen cards have to overlap, but more than half of each must stay free to tap, and the
    // row must fit between the edges of the screen.
    expect(slots[1]!.x - slots[0]!.x).toBeGreaterThan(slots[0]!.width / 2);
    expect(slots[0]!.x).toBeGreaterThanOrEqual(0);
    expect(slots[2]!.x + slots[2]!.width).toBeLessThanOrEqual(player.page.viewportSize()!.width);

    // Each press selects the next pair instead of the last one.
    await player.tap(`${BAR} #PAIR`);
    await player.tap(`${BAR} #PAIR`);
    await player.tap('#front0');
    // The first press selects the kings, 2 and 6. The second goes on to the nines 7 and 8, and
    // these are the ids that arrive in the front row.
    await player.sent(
      /<Moves><Move id="7" name="9s" hand="FRONT" place="0"\/><Move id="8" name="9d" [^>]*><\/Moves>/,
    );
    await player.tap(`${MOVE} Undo`);
    await player.see(`${MOVE} STR_CTRL_GAMECONTROL_AUTO_MOVE`);

    await player.tap(`${BAR} #buttonGameBarSort`);
    await player.tap(`${BAR} Royal flush`);
    await player.picture('royal flush');
    await player.tap('#rowButton2');
    // The royal flush has already used cards 1 to 5. The nines and eights, 7 to 11, form the full
    // house, and the sixes are the only pair left for the front row.
    await player.tap(`${BAR} #FULL_HOUSE`);
    await player.tap('#middle0');
    await player.tap(`${BAR} #PAIR`);
    await player.tap('#front0');
    await player.tap('#front2');
    // Three, five and five cards are placed, so 4 of the 17 remain. The bar is only there while
    // cards are still to be placed.
    await player.see(`${READY} Discard 4`);
    await player.gone(BAR);
    expect(await layOut(player, 13)).toMatch(/name="BACK"><Cards><Card name="Ah".*<Card name="Th" id="5"\/>/);

    // The royal flush gives the player another fantasy in the same round.
    await seeHand(player, 1, 14);
    // The client still asks a player who presses the button immediately.
    player.practice.switches.slow = { MoveCards: 400 };
    await player.tap(MOVE);
    await player.see(`${READY} Discard 1`);
    // The slowed answer to the automatic move leaves time to press the button before the server
    // has confirmed the cards. The press is repeated until it falls into that time.
    await player.until('the question', async () => {
      await player.tap(READY);
      return player.sees('STR_QST_CONFIRM_LAYOUT');
    });
    await player.tap('#interaction No');
    await player.tap(READY);
    const goOn = holdHands(player);
    await player.tap('#interaction Yes');
    // Placed in the order of the deal, the scripted cards give ten high at the back, jack high in
    // the middle and three aces in front. Rows must not get stronger towards the front, so the
    // hand is dead.
    await player.see('#deadHand');
    await player.picture('dead hand');

    goOn();
    await seeHand(player, 1, 5);
    // Both buttons have to stand at the same height.
    expect((await player.see(MOVE)).box.y).toBe((await player.see(READY)).box.y);
    // Three hands were dealt but only two caps posted, because the second fantasy belongs to the
    // first round.
    expect(player.wire.sent('<PostCap')).toEqual(['<PostCap amount="50"/>', '<PostCap amount="50"/>']);
  },
  withHouse([
    { fantasy: { 0: 17 }, cards: { 0: 'ah kh qh jh th kd 9s 9d 9c 8s 8d 6c 6s 5d 4c 3s 2d' } },
    { cards: { 0: '2c 4d 6h 8s tc 3c 5d 7h 9s jc ah ad ac kd' } },
  ]),
);

journey(
  'a new round begins automatically within half a minute, and later only after a question',
  async player => {
    await join(player, true, 60);
    // A new state without the ban ends it.
    tell(player, '<Ban/>');
    await player.see('STR_BAN_MESSAGE');
    tellState(player);
    await player.gone('STR_BAN_MESSAGE');

    const { nickname } = tableOf(player).seats[1]!.profile;
    await player.tap(nickname);
    await player.tap('#buttonBuddy');
    await awaitValue(player, 'buttonBuddy', 'action', 'removeBuddies');
    await seeStacks(player, { [nickname]: 50 });
    await player.tap({ x: player.page.viewportSize()!.width / 3, y: 12 });
    await player.gone('#hudPanel');
    const call = (startTime: number) =>
      tell(
        player,
        `<MutualActions time="9000" startTime="${startTime}"><Seats><Seat id="0"/></Seats></MutualActions>`,
      );
    // The client sees the end of the round between these two times.
    const before = Date.now();
    tell(player, '<EndHand endRound="true"/>');
    await seeStacks(player, { [tableOf(player).seats[0]!.profile.nickname]: 60 });
    const after = Date.now();

    player.wire.clear();
    // The start time travels in the message, so nothing has to wait half a minute. Wherever the
    // client saw the end between `before` and `after`, this start is at most 29 seconds later, and
    // the next one at least 31. The limit of 30 lies between them.
    call(before + 29_000);
    expect(await player.sent('<PostCap')).toBe('<PostCap amount="50"/>');
    expect(await player.sees('#remember')).toBe(false);
    call(after + 31_000);
    await player.see('#remember');
    // Still one cap: the second call has only asked the question.
    expect(player.wire.sent('<PostCap')).toHaveLength(1);

    // To choose the first dealer, each player gets a card that then disappears.
    const draw = [0, 1].map(seat => `<Card seat="${seat}">${seat ? 'Ah' : '2s'}</Card>`);
    // Checks every frame in the page, because the cards are only visible for a moment.
    const drawn = player.page.waitForFunction(() => {
      const cards = globalThis.probe.look().filter(({ type }) => type === 'MobileCard');
      return cards.filter(({ within }) => within.includes('cardsDistributor')).length === 2;
    });
    // The watch on the page has to run before this message is sent, or the two cards could be gone
    // before the first look.
    tell(player, `<DetermineDealer dealer="1">${draw.join('')}</DetermineDealer>`);
    await drawn;
    await player.until('no cards', async () => (await cardsOn(player, 'cardsDistributor')) === 0);
  },
  { ...withHouse([{}]), upright: true },
);

journey(
  'every card has one position, even after a rotation, a reload and a timeout during a drag',
  async player => {
    await join(player);
    await seeHand(player, 1, 5);
    await player.drag('#hand0', '#back0');
    await player.sent('<MoveCards');
    const rest = 'back0:1 hand1:2 hand2:3 hand3:4 hand4:5';

    // The callback runs while the card is still held. A rotation has to cancel the drag, so that
    // the release afterwards doesn't drop the card on `middle2`.
    await player.drag('#hand1', '#middle2', async () => {
      await player.see('#dropMarker');
      await player.turn();
      await player.gone('#dropMarker');
    });
    await seeCards(player, rest);
    await player.turn();

    await player.drag('#hand1', '#middle2', async () => {
      await player.see('#dropMarker');
      await player.open();
    });
    await player.see(MOVE);
    // Card 1 keeps its place because its move had reached the server before. The others are dealt
    // into the hand again from the first slot, without the gap.
    await seeCards(player, 'back0:1 hand0:2 hand1:3 hand2:4 hand3:5');

    await player.drag('#hand1', '#middle2', async () => {
      await player.see('#dropMarker');
      // The dealer ends the street while card 3 is still held, and the next three cards arrive
      // during the drag.
      dealerOf(player).timeOut(0);
      await seeHand(player, 6);
    });
    // Checked again after the release, which must not put a card of the old or the new street into
    // the row.
    await seeHand(player, 6);
    await player.until(
      'five laid cards of each player',
      async () => (await player.all('#laidCards #card5')).length === 2,
    );

    // The table continues, even if a change can't be shown.
    player.expectFault("I can't find the card");
    // No card has the id 99, so the client reports the fault announced just before.
    tell(
      player,
      '<CombinationChange seat="1"><Hands><Hand name="BACK"><Cards><Card id="99">2c</Card></Cards></Hand></Hands></CombinationChange>',
    );
    await player.tap(MOVE);
    // After the timeout, the press on the move button also brings the player back into the game.
    await player.sent('<SitIn');
    await layOut(player, 2);
    await seeHand(player, 9);

    await player.tap('#cardTracker #plate');
    await player.see('STR_OFC_UNSEEN_CARDS');
    await player.picture('unseen cards');
    await player.tap('#royalties');
    await player.see('STR_OFC_FRONT_ROYALTIES');
  },
  withHouse([{ cards: { 0: GOOD_CARDS } }]),
);

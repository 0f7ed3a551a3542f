// Journeys with the gallery's table, which has no server.
import { expect } from 'vitest';
import type { SampleTable } from '../../gallery/SampleTable';
import type { INode } from '../../src/core/xml/INode';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';

const options = { gallery: 'screen-table' };

/** Returns the middle of an element of the scene, on the page. */
const spotOf = (player: Player, find: (table: SampleTable) => unknown) =>
  player.page.evaluate(source => {
    // A function can't be passed into the page, so `find` travels as source text and is rebuilt
    // there. It can therefore use its parameter and the page's globals, but no variable of the
    // test around it.
    const view = new Function(`return (${source})(window.sampleTable)`)();
    // The point lies a quarter of the width from the left and half the height down. toGlobal turns
    // it from the element's own coordinates into those of the stage, so a moved or scaled parent
    // is taken into account.
    const { x, y } = view.toGlobal({ x: view.width / 4, y: view.height / 2 });
    return { x, y };
  }, String(find));

/**
 * Reads the values of seat 0 from left to right, joined by spaces, such as "as kh". A seat without
 * cards gives an empty string.
 */
const ownCards = (player: Player) =>
  player.page.evaluate(() => window.sampleTable.seats[0]!.cards.cards.map(card => card.value).join(' '));

/**
 * Compares the whole string, so the order of the cards counts as well as their values.
 */
const seeOwnCards = (player: Player, cards: string) =>
  player.until(`the cards ${cards}`, async () => (await ownCards(player)) === cards);

journey(
  'a hand ends in the same way with and without animations, and leaves no moving elements behind',
  async player => {
    // Both rounds start with a new table and share one expected result, so a step that is skipped
    // without animations but changes the state would show up as a difference.
    for (const instantly of [false, true]) {
      const end = await player.page.evaluate(async instantly => {
        const table = await window.sampleTable.replace(3);
        const { seats, cards, chips, board, pots } = table;
        // An id is the position within its own group: "as" and "qs" both have id 0, one in the
        // hand and one on the board.
        const [own, flop, turn] = ['as qh', 'qs jd 4c', '7h'].map(text =>
          text.split(' ').map((value, id) => ({ id, value })),
        );
        // Only seat 0 keeps its values, because its id 0 is falsy. The other seats get the same
        // ids with the hidden value "xx".
        const seat = seats.map((_, id) => ({
          id,
          cards: own!.map(card => (id ? { ...card, value: 'xx' } : card)),
        }));
        await table.play(cards, 'playerCardsDistribute', { seats: { seat }, mySeat: 0 }, instantly);
        // Three bets of 0.6 make 1.8 in total. In the next step, `at % 2` sends those of seats 0
        // and 2 to pot 0, which then holds 1.2, and that of seat 1 to pot 1.
        for (const each of seats) each.chips.push(0.6);
        await table.play(
          chips,
          'potsDistribute',
          { pots: seats.map((_, at) => ({ seat: at, pot: at % 2, change: 0.6 })) },
          instantly,
        );
        // The fold empties the row of seat 2, which is why the last expected row is an empty
        // string.
        seats[2]!.foldCards();
        await table.play(cards, 'dealerCardsDistribute', { cards: flop }, instantly);
        await table.play(cards, 'dealerCardsDistribute', { cards: turn }, instantly);
        // The rake leaves 1.2 - 0.09 = 1.11 in pot 0, which is the amount that its winner gets
        // below.
        await table.play(chips, 'rakeDistribute', { rake: [{ pot: 0, change: 0.09 }] }, instantly);
        // The listed cards are the own queen and the one on the board, so exactly these two must
        // end in the state "win". Seat 0 takes both pots: 1.11 + 0.6 = 1.71.
        const winners = [
          { seat: 0, amount: 1.11, card: [own![1], flop![0]] },
          { seat: 0, amount: 0.6, pot: 1, lowCombination: 'low' },
        ];
        await table.play(chips, 'winsDistribute', { winners }, instantly);
        // The first row is the board, followed by the seats in order, and "!" marks a winning
        // card. The money is the rest in the pots, then bet and win of each seat. Children that
        // remain in the two layers would be cards or chips still on their way.
        return {
          rows: [board, ...seats.map(each => each.cards)].map(row =>
            row.cards.map(card => card.value + (card.state === 'win' ? '!' : '')).join(' '),
          ),
          money: [pots.getTotal(), ...seats.flatMap(each => [each.chips.value, each.win.value])],
          flying: cards.children.length + chips.children.length,
        };
      }, instantly);
      expect(end).toEqual({
        rows: ['qs! jd 4c 7h', 'as qh!', 'xx xx', ''],
        money: [0, 0, 1.71, 0, 0, 0, 0],
        flying: 0,
      });
    }
  },
  options,
);

journey(
  'cards and money have the right positions after a draw for the button, a fee and an insured win',
  async player => {
    const end = await player.page.evaluate(async () => {
      const table = await window.sampleTable.replace(3, { tags: ['FLIPOUT'] });
      const { seats, cards, chips, board, pots } = table;
      // Each seat gets one card for the draw. The ace goes to seat 1, in agreement with `dealer:
      // 1` below.
      const card = ['2s', 'ah', '9d'].map((value, seat) => ({ seat, value }));
      const folds: unknown[] = [];
      // Notes the seats of the actions in the order in which they happen; an action without data
      // is ignored. The expected "0,2,1" means that the cards of the new dealer leave last.
      cards.addEvent('action', (_type, _cards, { data }) => data && folds.push((data as INode).$!.seat));
      await table.play(cards, 'determinateDealer', { dealer: 1, card });
      // After the draw, no seat may keep its card, or it would lie among those of the real hand.
      const held = seats.map(seat => seat.cards.cards.length);

      await table.play(cards, 'dealerCardsDistribute', { cards: [{ id: 0, value: '7h' }] });
      // Counts the board's children after one dealt card and again after clear(), so anything that
      // clear() leaves behind is noticed.
      const places = [board.children.length];
      board.clear();
      places.push(board.children.length);

      // The fee takes 0.1 of these 10.1, and the two wins of 5 take the remaining 10, so the pots
      // end at 0. Seat 0 must show 7.3, the insured amount instead of its win, and not the sum of
      // 12.3.
      pots.single.main.pushToPot(10.1);
      await table.play(chips, 'feeDistribute', { jackpotFee: [{ pot: 0, change: 0.1 }] });
      // The house pays the insured player, and gets their winnings.
      const winners = [0, 1].map(seat => ({ seat, amount: 5 }));
      await table.play(chips, 'winsDistribute', { winners, insurances: [{ seat: 0, amount: 7.3 }] });
      return {
        folds: folds.join(),
        held,
        places,
        money: [pots.getTotal(), ...seats.map(seat => seat.win.value)],
      };
    });
    expect(end).toEqual({ folds: '0,2,1', held: [0, 0, 0], places: [5, 0], money: [0, 7.3, 5, 0] });
  },
  options,
);

journey(
  "a straddle stays visible until the player has cards, and nobody's is visible after the hand",
  async player => {
    // Brings all seats to the state after a straddle, with different amounts: $1 at seat 0 and $2
    // at seat 1. showWinners has to be set first, because the result of restoring depends on it.
    const restore = (showWinners: boolean) =>
      player.page.evaluate(showWinners => {
        const { seats, net } = window.sampleTable;
        net.status.showWinners = showWinners;
        seats.forEach((seat, at) =>
          seat.restoreState({ lastAction: { name: 'PostStraddle', amount: at + 1 } }),
        );
      }, showWinners);
    // Sorted, so that the order in which the seats are drawn doesn't matter.
    const hints = async () => (await player.texts()).filter(text => text.startsWith('Straddle')).toSorted();
    await player.page.evaluate(() => window.sampleTable.replace(2));
    await restore(false);
    // Waits for the first hint before the exact list is compared, since expect looks only once.
    await player.see('Straddle $1');
    expect(await hints()).toEqual(['Straddle $1', 'Straddle $2']);
    // The own cards must remove the hint of seat 0 and leave that of seat 1, so restoring happens
    // again with the same amounts.
    await player.page.evaluate(() => window.sampleTable.lay('as kh'));
    await restore(false);
    expect(await hints()).toEqual(['Straddle $2']);
    await restore(true);
    expect(await hints()).toEqual([]);
  },
  options,
);

journey(
  'a table that is cleared during a deal stays empty, and reports no end',
  async player => {
    const left = await player.page.evaluate(async () => {
      const table = await window.sampleTable.replace(2);
      let ends = 0;
      const cards = ['qs', 'jd', '4c'].map((value, id) => ({ id, value }));
      // The two waits, in milliseconds, interrupt the deal at an early and at a later point.
      for (const wait of [100, 700]) {
        // The deal isn't awaited, because it is cleared while it runs. If its promise were still
        // fulfilled, `ends` would count it.
        void table.play(table.cards, 'dealerCardsDistribute', { cards }).then(() => ends++);
        await new Promise(resolve => setTimeout(resolve, wait));
        table.cards.clear();
        table.board.clear();
      }
      // Gives animations and timers that survived the clearing time to finish, so that a late card
      // or a late end is still counted.
      await new Promise(resolve => setTimeout(resolve, 2000));
      return [ends, table.board.cards.length, table.cards.children.length];
    });
    expect(left).toEqual([0, 0, 0]);
  },
  options,
);

journey(
  'a player selects cards, gets new ones in the same positions, folds, and looks at them again',
  async player => {
    const { page } = player;
    await page.evaluate(async () => {
      const table = await window.sampleTable.replace(2, { gameType: 'MASTOURA' });
      table.lay('2s 3s 4s 5s');
      table.seats[0]!.isChangeCardMode = true;
      table.seats[0]!.showSelectedCards();
    });
    // A card moves up by 40 when it can be selected. Taps at computed places have to wait until
    // the whole row has arrived there.
    await player.until('the cards to be raised', () =>
      page.evaluate(() => window.sampleTable.seats[0]!.cards.cards.every(card => card.y === -40)),
    );
    // In this game, a player can change three cards.
    for (const index of [0, 1, 3, 2, 0]) {
      // The taps on cards 0, 1 and 3 use up the three changes, so the tap on 2 has no effect. The
      // second tap on 0 takes it back, and cards 1 and 3 remain selected. The index is written
      // into the source text, because a variable of this loop would not exist in the page.
      await player.tap(
        await spotOf(player, new Function('table', `return table.seats[0].cards.cards[${index}]`) as never),
      );
    }
    await player.picture('scene-selection');
    const children = await page.evaluate(async () => {
      const table = window.sampleTable;
      const seat = table.seats[0]!;
      // The selection is read before the mode ends and the row is hidden, because both steps below
      // need its ids.
      const cards = seat.selectionRow!.getMineSelectedCards();
      seat.isChangeCardMode = false;
      seat.hideSelectedCards();
      await table.play(table.cards, 'playerCardsChangeOut', { seat: 0, lastAction: { cards } });
      // The new cards carry the ids of the old ones, which puts them into the same positions: id 1
      // becomes 6h and id 3 becomes 8h, between the unchanged 2s and 4s.
      await table.play(table.cards, 'playerCardsChangeIn', {
        seat: 0,
        cards: cards.map(({ id }) => ({ id, value: `${id + 5}h` })),
      });
      // Four children mean that the exchanged cards have really left the seat and don't lie
      // invisibly under the new ones.
      return seat.cards.children.length;
    });
    expect([await ownCards(player), children]).toEqual(['2s 6h 4s 8h', 4]);

    await page.evaluate(() => window.sampleTable.seats[0]!.foldCards());
    const plate = await spotOf(player, table => table.seats[0]!.ballon);
    // The check runs while the plate is held down. After the release the row must be empty again,
    // so the look at folded cards changes nothing for good.
    await player.holdDuring(plate, () => seeOwnCards(player, '2s 6h 4s 8h'));
    expect(await ownCards(player)).toBe('');
  },
  options,
);

journey(
  'a card burns, and is visible again while the seat is pressed',
  async player => {
    const burnt = player.page.evaluate(async () => {
      const table = await window.sampleTable.replace(2, { burnCards: true });
      const heard: string[] = [];
      // Notes the names of the sounds in place of playing them. It must be replaced before the
      // first card burns.
      table.player.play = name => void heard.push(name);
      table.lay('2s 3s 4s');
      table.seats[1]!.burnCards([{ id: 0, value: 'xx' }]);
      table.seats[0]!.burnCards([{ id: 1, value: '3s' }]);
      // Waits for an action of the own cards, so the sounds up to that point are in the list
      // before it is returned.
      await new Promise(resolve => table.seats[0]!.cards.addEvent('action', resolve));
      return heard;
    });
    expect(await burnt).toContain('sound-burnCard-start');
    expect(await ownCards(player)).toBe('2s 4s');
    const plate = await spotOf(player, table => table.seats[0]!.ballon);
    // While the seat is pressed, the burnt card comes back at the end of the row and not at its
    // old place between the others.
    await player.holdDuring(plate, () => seeOwnCards(player, '2s 4s 3s'));
    await seeOwnCards(player, '2s 4s');
  },
  options,
);

journey(
  "seats rotate around the table, appear and disappear, and follow the phone's rotation",
  async player => {
    const places = await player.page.evaluate(() => {
      const { builder, net, tableLayout, player: sounds, cards, seats } = window.sampleTable;
      // The layout has to be rebuilt for the new number of seats before the builder places seats
      // with it.
      const resize = (seatsTotal: number) => {
        net.details.seatsTotal = seatsTotal;
        tableLayout!.rebuild();
        builder.reBuild(net.details, net.status, tableLayout!, sounds, cards, builder.div);
      };
      // Kept to compare identity: after shrinking to three seats and growing to six, position 5
      // must hold the same object again, in the state "empty".
      const last = seats[5];
      builder.sitHere(0, 4);
      // One digit per seat: "234501" means that seat 0 is at place 2 of the table, seat 1 at place
      // 3, and seat 4 at place 0. The same string is expected after both changes of size, so the
      // rotation survives them.
      const turned = seats.map(seat => seat.tableIndex).join('');
      resize(3);
      resize(6);
      return [
        turned,
        builder.div,
        seats.map(seat => seat.tableIndex).join(''),
        seats[5] === last,
        seats[5]!.state,
      ];
    });
    expect(places).toEqual(['234501', 2, '234501', true, 'empty']);

    // The seat is looked up by its place at the table and not by its number, since the seats are
    // rotated by now.
    const plateOfTop = () =>
      player.page.evaluate(() => window.sampleTable.builder.getSeatByTableIndex(3)!.ballon.x);
    const before = await plateOfTop();
    await player.turn();
    await player.until('the other layout', async () => (await plateOfTop()) !== before);
  },
  options,
);

journey(
  'no plate overlaps another one or the board, for any number of seats',
  async player => {
    // The names only explain the two rounds. Each round ends with a turn, so the second one
    // measures the other orientation.
    for (const _ of ['as it is held', 'turned']) {
      const meetings = await player.page.evaluate(async () => {
        const found: string[] = [];
        for (let count = 2; count <= 10; count++) {
          const { seats, board } = await window.sampleTable.replace(count);
          // Group 0 is the board, and group n is seat n - 1 with its plate and its avatar. A
          // message such as "6 seats: 2 and 3" therefore means seats 1 and 2.
          const boxes = [[board], ...seats.map(seat => [seat.ballon, seat.avatar])];
          for (const [one, own] of boxes.entries()) {
            for (const a of own) {
              // An element overlaps itself, so the last hit is normally its own group, and a plate
              // may touch its own avatar. A higher index means a collision with a later group; one
              // with an earlier group is found when that group has its turn. The comparisons are
              // strict, so boxes that share just an edge don't count.
              const hit = boxes.findLastIndex(others =>
                others.some(
                  b =>
                    a.x < b.x + b.width &&
                    b.x < a.x + a.width &&
                    a.y < b.y + b.height &&
                    b.y < a.y + a.height,
                ),
              );
              if (hit !== one) found.push(`${count} seats: ${one} and ${hit}`);
            }
          }
        }
        return found;
      });
      expect(meetings).toEqual([]);
      await player.turn();
      // The gallery replaces the table by its own one.
      await player.see('Pot: $50');
    }
  },
  options,
);

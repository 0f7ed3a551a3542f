// Smileys and thrown items, between two players.
import { expect } from 'vitest';
import { EmojiSupport } from '../../src/controls/symbols/EmojiSupport';
import { atTable, awaitTurn, comeTo, takeSeat, tell } from './atTable';
import { journey } from './driver/journey';
import { listen } from './listen';

// Seats two players at one heads-up table and lets them take turns at sending a smiley and
// throwing a tomato, while the logs of both pages tell when the animations have run. Then it
// checks which hole cards reached which connection. The last part watches only the first player's
// page, which gets frames for five more items and for the whole list of smileys. The waits count
// log lines from earlier steps too, so a new throw or smiley changes the later counts.
journey(
  'two players send smileys and throw tomatoes at each other',
  async player => {
    const anna = await player.second('anna');
    const hearsOf = [listen(player).hears, listen(anna).hears];
    await comeTo(player);
    expect(await player.sees('#buttonEmojis')).toBe(false);
    await takeSeat(player, 20);
    await anna.tap('#homeCash');
    await anna.tap('Test');
    await anna.tap('#buttonAccept');
    await awaitTurn(player);

    // The last value is the target's seat: anna sits at 1, the player at 0.
    const rounds = [
      [player, 'wink', 'anna', 1],
      [anna, 'angry', 'player', 0],
    ] as const;
    for (const [round, [sender, smile, name, seat]] of rounds.entries()) {
      await sender.tap('#buttonEmojis');
      await sender.picture('smiles');
      await sender.tap(`#${smile}`);
      for (const hears of hearsOf) await hears(`skeletonName=${smile}`);
      await sender.gone(`#interaction #${smile}`);

      await sender.tap('#buttonThrow');
      await sender.drag('#tomato', { dx: 20 });
      await sender.picture('things to throw');
      // A drag that doesn't end on a seat must not throw anything.
      expect(sender.wire.sent('<Throw')).toEqual([]);
      await sender.drag('#tomato', `#seatsBuilder ${name}`);
      expect(await sender.sent('<Throw')).toBe(`<Throw item="tomato" to="${seat}"/>`);
      for (const hears of hearsOf) await hears('Distribute complete throwAnimation', round + 1);
    }
    // Each connection may carry its owner's two cards and no others. A frame with the opponent's
    // cards would add a third match and fail the comparison.
    expect(
      [player, anna].map(({ wire }) =>
        wire
          .received(/>[ak][hd]</)
          .join()
          .match(/>[ak][hd]</g),
      ),
    ).toEqual([
      ['>ah<', '>ad<'],
      ['>kh<', '>kd<'],
    ]);

    // The pause after a throw ends, and all other items finish their animations.
    await player.gone('#coolDown');
    await player.tap('#buttonThrow');
    await player.see('#beer');
    const things = ['axe', 'baseball_bat', 'beer', 'firework', 'thumb_up'];
    tell(player, ...things.map(item => `<Throw item="${item}" from="1" to="0"/>`));
    // Each round threw one tomato, so five more items make 7.
    await hearsOf[0]!('Complete animation process', 2 + things.length);
    const smiles = Object.keys(EmojiSupport.USER_SMILES);
    tell(player, ...smiles.map(smile => `<SendEmoji sender="1" emoji="${smile}"/>`));
    await hearsOf[0]!('Show emoji', 2 + smiles.length);
  },
  atTable({
    seats: 2,
    small: 10,
    big: 20,
    house: {},
    scripts: [{ button: 0, cards: { 0: 'ah ad', 1: 'kh kd' } }],
  }),
);

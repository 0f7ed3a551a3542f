// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest';
import { useScene } from '../../controls/lists/testLists';
import { openSession } from '../../format/testSession';
import type { Jackpot } from '../../net/parsers/records/NetworkDataParser.promotions';
import { MouseCall } from '../../display/objects/MouseCall';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { JackpotIterator } from './JackpotIterator';
import { JackpotReels } from './JackpotReels';
import { LobbyJackpotIndicatorMobile } from './LobbyJackpotIndicatorMobile';
import { oddsOf, poolText } from './jackpotTexts';
import { normalizeDiv, spinDistance } from './tapes';

describe('the texts of a jackpot', () => {
  // The rows cover the branches of the factor: a multiple of ten, a whole number, decimals, and
  // zero, which also counts as a multiple of ten.
  it.each([
    [20, 2, 10],
    [25, 25, 100],
    [1.5, 15, 1000],
    [0.29, 29, 10_000],
    [0.001, 1, 100_000],
    [0, 0, 10],
  ])('a chance of %d percent is %d in %d', (percent, ...odds) => expect(oddsOf(percent)).toEqual(odds));

  // The rows pair a minimum of 0.01 or a real one with a maximum that is set, 0 or missing.
  it.each([
    [{ minBuyIn: 0.01, maxBuyIn: 5 }, /^{locale\|STR_BOUNTY_JACKPOT_UP_TO} {currency\|5\|EUR/],
    [{ minBuyIn: 5, maxBuyIn: 20 }, /^{currency\|5\|.* - {currency\|20\|/],
    [{ minBuyIn: 20, maxBuyIn: 0 }, /^{currency\|20\|.*STR_BUYIN_COST_MORE/],
    [{ minBuyIn: 0.01 }, /^{locale\|STR_BUYIN_COST_ANY}$/],
  ])('the text for the buy-ins %j', (row, text) => expect(poolText(row, 'minBuyIn', 'EUR')).toMatch(text));
});

// The first `next` returns the first entry, so the cursor starts in front of it. After the wrap to
// "a", going back crosses the start again to "c" and then skips the empty list to "b".
it('the cursor moves in a circle through all lists with entries', () => {
  const cursor = new JackpotIterator([['a', 'b'], [], ['c']]);
  expect([1, 2, 3, 4].map(() => cursor.next())).toEqual(['a', 'b', 'c', 'a']);
  expect([cursor.prev(), cursor.prev()]).toEqual(['c', 'b']);
});

describe('the bar of jackpots', () => {
  const scene = useScene('<control class="LobbyJackpotIndicatorMobile" />');
  const list = (type: string, ...ids: string[]) =>
    ids.map(id => ({ id, type, name: id, amount: 5, wallet: 'USD' }) as Jackpot);

  // Importance is the order in `jackpots`: the bounty entry b1 is shown while it is alone, and a1
  // takes over once the type named first has arrived.
  it('is visible as soon as any jackpot has arrived, and starts with the most important one', () => {
    openSession({});
    const bar = new LobbyJackpotIndicatorMobile();
    bar.jackpots = 'BadBeatJackpot, BountyJackpot';
    scene.put(bar, { width: 200, height: 40 });
    let shown: unknown;
    bar.addEvent('action', (_type, _bar, { jackpotId }) => (shown = jackpotId));
    const after = (jackpots: Jackpot[]) => {
      bar['parseNetData'](jackpots);
      // Cleared before the click, so that an id left from the previous call cannot satisfy the
      // expectation.
      shown = '';
      scene.pointer(bar, MouseCall.CLICK, 0, { subTargets: [] });
      return [bar.visible, shown];
    };
    expect(bar.visible).toBe(false);
    expect(after(list('BountyJackpot', 'b1', 'b2'))).toEqual([true, 'b1']);
    expect(after(list('BadBeatJackpot', 'a1', 'a2'))).toEqual([true, 'a1']);
  });
});

describe('reels', () => {
  const scene = useScene(`
    <control class="JackpotReels" digitWidth="20" separatorWidth="10" smallSymbolWidth="10" />
    <control class="JackpotSymbol" shadowEnabled="false" isGradientSymbol="false" />`);

  // Puts a row with the old value on the stage and starts the change at once; the helpers then
  // read and advance it.
  function start(from: string, to: string, difference: number) {
    const row = scene.put(new JackpotReels(), { width: 200, height: 40, value: from });
    const stopped = vi.fn();
    row.addEvent('stopped', stopped);
    row.changeValue(to, difference);
    return {
      row,
      stopped,
      // Reels are counted from the right, so the list is reversed to read like the text. A reel
      // between two entries has a fractional position, finds no character and appears as "~".
      shown: () =>
        row.reels
          .map(({ tape, position }) => tape[position] ?? '~')
          .toReversed()
          .join(''),
      // Moving the clock alone does not turn the reels; they read the time when a frame event
      // arrives.
      pass(milliseconds: number) {
        scene.wait(milliseconds);
        scene.stage.callEvent(ResolutionCall.ENTER_FRAME);
      },
    };
  }

  it('take the shortest way, and count in their direction', () => {
    // From 9 to 1 the way over the end is 2 against 8 back. From 0 to 5 both ways are 5, so the
    // negative one is returned.
    expect([normalizeDiv(9, 1, 10), normalizeDiv(0, 5, 10)]).toEqual([2, -5]);
    // Both pairs give -5 at first, and adding the length makes it 5. The second has one more loop
    // of 10, hence 15.
    expect([spinDistance(2, 7, 10, 0, 1), spinDistance(7, 2, 10, 1, -1)]).toEqual([5, 15]);
  });

  // Columns: old text, new text, difference, duration in milliseconds, and the text on the reels
  // right after the start. A shorter old text is filled up with blanks on the left.
  it.each([
    ['', '$1,500', 1500, 2000, '      '],
    ['$12,300', '$12,352', 52, 700, '$12,300'],
    ['$999', '$1,200', 201, 1000, '  $999'],
    ['$1,200', '$999', 201, 1000, '$1,200'],
  ])('roll from "%s" to "%s"', (from, to, difference, time, first) => {
    const { row, stopped, shown, pass } = start(from, to, difference);
    expect(shown()).toBe(first);
    // Checks 10 ms before the end and 10 ms after it, which pins down the duration. At rest the
    // row must also have dropped its mask and any surplus reels.
    pass(time - 10);
    expect(stopped).not.toHaveBeenCalled();
    pass(20);
    expect([shown(), stopped.mock.calls.length, row.mask ?? null]).toEqual([to, 1, null]);
  });

  // The resize comes 300 ms into a roll of 2000 ms. The new text must be there afterwards, but
  // "stopped" must not be raised, even after the original duration has passed.
  it('stop silently when their size changes', () => {
    const { row, stopped, shown, pass } = start('', '$1,500', 1500);
    pass(300);
    row.setSize(300, 40);
    pass(3000);
    expect([shown(), stopped.mock.calls.length]).toEqual(['$1,500', 0]);
  });
});

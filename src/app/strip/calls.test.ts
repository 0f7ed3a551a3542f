// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { AudioPlayer } from '../../assets/sound/AudioPlayer';
import { message, TestTable, turn } from '../../sessions/table/testTable';
import { withGames } from '../../table/game/testGame';
import { MiniTable } from './MiniTable';

/**
 * Gives the test a way to open a game view for a table.
 */
const { open } = withGames();
const VOTE = '<ChooseMultiBoards chooser="0"/>';
const CAPTCHA = '<CaptchaState time="9000">AAAA</CaptchaState>';
const REBUY = '<WaitingForRebuy time="9000" startTime="0"><Seat id="0"/></WaitingForRebuy>';

// The last value is the number of sounds expected from the strip after all six messages. A table
// in front plays its own calls, so the strip must stay silent.
it.each([
  ['in front', true, 0],
  ['in the background', false, 5],
  ['without a view, from the lobby', undefined, 5],
])(
  'the strip plays the call of a table %s only if the table does not play it itself',
  (_where, active, calls) => {
    const table = TestTable.joined();
    const mini = new MiniTable();
    mini.network = table;
    const { game } = open(table);
    game.active = !!active;
    // Without a view, the game is destroyed before the first message arrives, so that only the
    // strip can react.
    if (active === undefined) game.destructor();
    // Counts the sounds without playing them.
    const play = vi.spyOn(AudioPlayer, 'play').mockReturnValue(undefined);
    table.status.firstBuyIn = 4;
    const offer = '<BalanceInfo time="9000" min="1" max="2"/>';
    const answered = message('<CaptchaState success="true"/>');
    const others = [message('<TakeSeat seat="2"/>'), message(CAPTCHA), answered, offer];
    // A vote together with a turn, a rebuy, a seat, a captcha, its answer and a buy-in offer.
    for (const call of [message(VOTE + turn(0)), message(REBUY), ...others]) {
      table.receive(call);
      // Moves the faked time on by a second after each message, so that timers due by then have
      // run before the next one.
      vi.advanceTimersByTime(1000);
    }
    expect(play).toHaveBeenCalledTimes(calls);
  },
);

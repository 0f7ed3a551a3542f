import type { Account } from './accounts/Account';
import { FACE_WALLET } from './accounts/wallets';
import type { Cents } from './money';
import { restriction } from './table/messages';
import type { World } from './World';

const MINUTE = 60_000;
const WARNING_MINUTES = 5;
/** The longest session that gets a timer. Timers can't run much longer. */
const LONGEST_MINUTES = 24 * 60;

const seatsOf = ({ tables }: World, account: Account) =>
  tables
    .filter(({ settings }) => settings.wallet === FACE_WALLET)
    .map(table => ({ table, seat: table.seatOf(account) }))
    .filter(({ seat }) => seat >= 0);

/**
 * Reminds a seated player how much time is left in their session. Sends only one message, even if they play
 * at several tables.
 */
export function remindOfTime(world: World, account: Account): void {
  const viewers = seatsOf(world, account).flatMap(({ table }) => [...table.viewers]);
  viewers
    .find(viewer => viewer.account === account)
    ?.send(world.limits.toXml(account, 'LimitsOnPokerSessionsTimeReminder'));
}

/** Sets a player's session limits. Sends a reminder shortly before the end, and then sits the player out. */
export function startSession(
  world: World,
  account: Account,
  loss: Cents,
  minutes: number,
  restMinutes = 0,
): void {
  world.limits.set(account, loss, minutes, restMinutes);
  if (minutes > LONGEST_MINUTES) return;
  if (minutes > WARNING_MINUTES)
    world.pace.after((minutes - WARNING_MINUTES) * MINUTE, () => remindOfTime(world, account));
  world.pace.after(minutes * MINUTE, () => {
    for (const { table, seat } of seatsOf(world, account)) {
      const seated = table.seats[seat]!;
      seated.outNextHand = !seated.out;
      table.tellOne(seat, restriction(seat, restMinutes * MINUTE));
    }
  });
}

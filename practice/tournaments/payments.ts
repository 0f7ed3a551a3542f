/*
 * Turns a requested payment name into one the tournament accepts, and moves prices between an
 * account and the house. The payment decides whether a charge touches tickets, tournament money or
 * cash. Charging doesn't check the payment against the settings, so a requested name must be
 * checked first.
 */
import type { Account } from '../accounts/Account';
import { POINTS } from '../accounts/wallets';
import type { Cents } from '../money';
import { Refusal } from '../Refusal';
import { payHouse, type Site } from '../Site';
import {
  kindOf,
  type Payment,
  paymentsOf,
  POINTS_RATE,
  ticketFor,
  type TournamentSettings,
} from './TournamentSettings';

/** Returns the payment method that a request names. The default is money. */
export function paymentNamed(settings: TournamentSettings, name: string | undefined): Payment {
  const payment = (['TOURNAMENT_MONEY', 'TICKET', 'COMP_POINTS'] as const).find(each => each === name);
  // A missing or unknown name counts as BALANCE here, so it is refused where the settings don't
  // accept BALANCE.
  if (!paymentsOf(settings).includes(payment ?? 'BALANCE'))
    throw new Refusal('030', "You can't pay that way here.");
  return payment ?? 'BALANCE';
}

export const ticketsOf = ({ tickets }: Account, settings: TournamentSettings) =>
  tickets.filter(({ kind }) => kind === kindOf(settings));

/** Charges a price `times` times, or refuses without any change. A negative number pays it back. */
export function charge(
  site: Site,
  account: Account,
  settings: TournamentSettings,
  payment: Payment,
  price: Cents,
  times = 1,
): void {
  if (payment === 'TICKET') {
    const tickets = ticketsOf(account, settings);
    if (tickets.length < times) throw new Refusal('030', "You don't have a ticket for this tournament.");
    // The tickets come from a filtered copy, so each one is looked up in the account's own list to
    // remove it there.
    for (let left = times; left > 0; left--)
      account.tickets.splice(account.tickets.indexOf(tickets.pop()!), 1);
    for (let left = times; left < 0; left++) account.tickets.push(ticketFor(settings));
    return;
  }
  const purse = payment === 'TOURNAMENT_MONEY' ? account.tournamentMoney : account.cash;
  const wallet = payment === 'COMP_POINTS' ? POINTS : settings.wallet;
  // With a money price of 500 and times -1 the amount is -500, so the subtraction below adds 500
  // to the purse.
  const amount = price * times * (payment === 'COMP_POINTS' ? POINTS_RATE : 1);
  if ((purse[wallet] ?? 0) < amount) throw new Refusal('030', "You don't have enough money.");
  purse[wallet] = (purse[wallet] ?? 0) - amount;
  if (purse === account.cash) payHouse(site, wallet, amount);
}

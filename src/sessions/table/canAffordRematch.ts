/*
 * Turns the price of an offered rematch into the player's registration options and tells whether
 * one of them covers its cost. Without player info the answer is no, before anything is parsed.
 */
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import {
  parseRegistration,
  type RegistrationOption,
} from '../../net/parsers/records/NetworkDataParser.registration';
import type { ITableSession } from './ITableSession';
import type { Change } from './state/records';

/** True if the player can pay for the offered rematch in any way. */
export function canAffordRematch({ details, balance }: ITableSession, offer: Change<'getRematch'>): boolean {
  const player = details.playerInfo;
  if (!player) return false;
  const { buyIn, fee, prizeFee, compPoints } = offer.parameters;
  const price = {
    buyIn: String(buyIn),
    fee: fee || 0,
    prizeFee: prizeFee || 0,
    jackpotFee: 0,
    knockoutFee: 0,
    bountyJackpotFee: 0,
    cpAmount: compPoints,
    registrations: offer.registrationTypes,
  };
  // The parser gets this list to fill, and its contents decide the answer.
  const options = new ArrayCollection<RegistrationOption>([]);
  parseRegistration({}, player, price, balance.getTargetBalance(), 0, options, player.tickets?.count);
  // Having exactly the price is enough.
  return options.toArray().some(({ available, value }) => available >= value);
}

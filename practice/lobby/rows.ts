import type { Account } from '../accounts/Account';
import { toAmount } from '../money';
import type { Table } from '../table/Table';
import { type Element, xml } from '../xml';

/** A table as a row of a list, as the player sees it who asks. */
export function tableRow(table: Table, viewer: Account): string {
  const { id, name, wallet, rules, small, big, minBuyIn, maxBuyIn, seats, password } = table.settings;
  const players = table.playerCount;
  return xml('Table', {
    id,
    name,
    type: 'SINGLE_TABLE',
    game: `${rules.game}_${rules.limit}`,
    mode: wallet,
    password: password ? true : undefined,
    seats,
    players,
    'players-seats': `${players}/${seats}`,
    stakes: `${toAmount(small)}/${toAmount(big)}`,
    buyins: `${toAmount(minBuyIn)}/${toAmount(maxBuyIn)}`,
    tableAttrs: table.attributes.join('|'),
    'average-pot': toAmount(table.averagePot),
    'hands-per-hour': 75,
    'players-per-2nd-round': 38,
    wait: table.waiting.length,
    actionTimeout: table.world.times.turn,
    'share-type': 'LOCAL',
    my: table.seatOf(viewer) >= 0 || undefined,
  });
}

interface Listed {
  settings: { wallet: string; seats: number; rules: { game: string; limit: string }; type?: string };
}

/** Whether something fits the choices of a list request, each of which names the values it allows or is absent. */
export function fits({ settings }: Listed, { attributes }: Element): boolean {
  const { game, limit } = settings.rules;
  const allows = (name: string, ...values: string[]) => {
    const allowed = (attributes[name] ?? '').split('|').filter(Boolean);
    return allowed.length === 0 || allowed.some(each => values.includes(each));
  };
  return (
    allows('modes', settings.wallet) &&
    allows('games', game, `${game}_${limit}`) &&
    allows('limits', limit) &&
    allows('boostPoker', 'false') &&
    allows('seats', String(settings.seats)) &&
    (!settings.type || allows('tournament', settings.type, settings.type.replace('_TOURNAMENT', '')))
  );
}

import { FACE_WALLET } from '../accounts/wallets';
import { fromAmount, toAmount } from '../money';
import { Refusal } from '../Refusal';
import type { Answers, Session } from '../sockets/Session';
import type { Table } from '../table/Table';
import { attributesOf } from '../table/TableSettings';
import { xml } from '../xml';

/** The buy-in of quick seats, in big blinds. */
const BUY_IN = 100;
const MOST_GAMES = 4;
/**
 * The highest big blind on the slider. With higher stakes, the low ones would be too close together to tap.
 */
const HIGHEST_BLIND = 2_00;

const BLOCKS = [
  {
    id: 'holdem',
    type: 'WIZARD',
    game: 'TEXAS_HOLDEM',
    header: "Hold'em",
    description: 'Pick stakes, take a seat',
  },
  { id: 'omaha', type: 'WIZARD', game: 'OMAHA', header: 'Omaha', description: 'Four cards, big pots' },
  {
    id: 'tables',
    type: 'GAMES_LIST',
    game: 'TEXAS_HOLDEM',
    header: 'Open seats',
    description: 'See who is playing',
  },
  {
    id: 'windfall',
    type: 'GAMES_LIST',
    game: 'TEXAS_HOLDEM',
    header: 'Windfall',
    description: 'Random prize pool',
  },
];

const sitsAt = ({ account }: Session, table: Table): boolean => table.seatOf(account) >= 0;

/**
 * Returns the tables that a wizard offers. Includes the player's own tables, because otherwise the selected
 * stakes would change whenever the player takes a seat.
 */
function offered(session: Session, id: string | undefined): Table[] {
  const block = BLOCKS.find(each => each.id === id && each.type === 'WIZARD');
  if (!block) throw new Refusal('030', "This offer doesn't exist.");
  return session.world.tables.filter(table => {
    const { rules, wallet, password, fastFold, big } = table.settings;
    const fits = rules.game === block.game && rules.limit !== 'LIMIT' && wallet === FACE_WALLET;
    if (big > HIGHEST_BLIND) return false;
    return fits && !password && !fastFold && (table.hasFreeSeat || sitsAt(session, table));
  });
}

const itemXml = ({ settings: { rules, small, big, seats }, playerCount: players }: Table) =>
  xml('Item', {
    game: rules.game,
    limit: rules.limit,
    lowStake: toAmount(small),
    highStake: toAmount(big),
    maxPlayers: seats,
    players,
  });

export const QUICK_SEAT_ANSWERS: Answers<Session> = {
  GetQuickSeatBlocks: (_, { attributes: { category } }) =>
    xml(
      'QuickSeatBlocks',
      { category },
      BLOCKS.map(block => xml('Block', { ...block, bannerUrl: `/storage/tile-${block.id}` })),
    ),
  GetQuickSeatWizardData: (session, { attributes: { id } }) =>
    xml(
      'QuickSeatWizardData',
      { id, walletType: FACE_WALLET, choose: 'STAKES|SEATS', buyinMultiplier: BUY_IN, maxGames: MOST_GAMES },
      xml('SingleTables', {}, offered(session, id).map(itemXml)),
    ),
  /** Joins the tables that match. Tables with the fewest special rules and the most players come first. */
  SubmitQuickSeatWizardValues: (session, { attributes: { id, stakes, seats = '', maxGames } }) => {
    const tables = offered(session, id)
      .filter(
        table =>
          table.settings.big === fromAmount(stakes) &&
          seats.split('|').includes(String(table.settings.seats)) &&
          !sitsAt(session, table),
      )
      .toSorted(
        (a, b) =>
          attributesOf(a.settings).length - attributesOf(b.settings).length || b.playerCount - a.playerCount,
      )
      .slice(0, Math.min(Math.max(Number(maxGames) || 1, 1), MOST_GAMES));
    if (!tables.length) throw new Refusal('030', 'There is no free seat at a table like this.');
    for (const table of tables) {
      const { big, minBuyIn, maxBuyIn } = table.settings;
      table.join(session.account, Math.min(Math.max(big * BUY_IN, minBuyIn), maxBuyIn));
      session.socket.send(table.openingXml());
    }
  },
};

import * as bonuses from './NetworkDataParser.bonuses';
import * as details from './NetworkDataParser.details';
import * as lists from './NetworkDataParser.lists';
import * as players from './NetworkDataParser.players';
import * as prizes from './NetworkDataParser.prizes';
import * as promotions from './NetworkDataParser.promotions';
import * as registration from './NetworkDataParser.registration';
import * as results from './NetworkDataParser.results';
import * as rows from './NetworkDataParser.rows';
import * as tables from './NetworkDataParser.tables';
import * as tournaments from './NetworkDataParser.tournaments';
import * as wallets from './NetworkDataParser.wallets';

/** Creates the records for the lobby's and the tournaments' screens. */
export const NetworkDataParser = {
  ...prizes,
  ...registration,
  ...details,
  ...rows,
  ...tables,
  ...tournaments,
  ...lists,
  ...players,
  ...results,
  ...bonuses,
  ...wallets,
  ...promotions,
};

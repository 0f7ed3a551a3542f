import * as bonuses from './PromotionsDataParser.bonuses';
import * as contests from './PromotionsDataParser.contests';
import * as prizes from './PromotionsDataParser.prizes';

/** Reads bonuses, prizes and what else promotions bring. */
export const PromotionsDataParser = { ...prizes, ...bonuses, ...contests };

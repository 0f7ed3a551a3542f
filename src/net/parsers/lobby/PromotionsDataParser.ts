import * as bonuses from './PromotionsDataParser.bonuses';
import * as contests from './PromotionsDataParser.contests';
import * as prizes from './PromotionsDataParser.prizes';

/** Parses bonuses, prizes and contests. */
export const PromotionsDataParser = { ...prizes, ...bonuses, ...contests };

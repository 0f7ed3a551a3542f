import * as details from './NetworkDataParser.details';
import * as prizes from './NetworkDataParser.prizes';
import * as registration from './NetworkDataParser.registration';

/** Makes the records that lobby and tournament screens show. */
export const NetworkDataParser = { ...prizes, ...registration, ...details };

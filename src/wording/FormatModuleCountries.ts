/*
 * Looks up the name or the id of a country by its code in the Countries instance and passes the
 * result on unchanged, under one format id each.
 */
import { Countries } from '../net/vocabulary/players/Countries';
import { FormatIds } from '../net/vocabulary/keys/FormatIds';
import { TextModule } from './TextModule';

/** Names and ids of countries. */
export class FormatModuleCountries extends TextModule {
  readonly ids = [FormatIds.COUNTRY_NAME, FormatIds.COUNTRY_ID];

  countryName(code: string): string {
    return Countries.instance.getCountryNameByCode(code);
  }

  countryID(code: string): string {
    return Countries.instance.getCountryIdByCode(code);
  }
}

import { AppSettings } from '../../../core/settings/AppSettings';
import { XPath } from '../../../core/xml/XPath';

interface Country {
  /** The position in the list of the settings, starting at 0. */
  id: number;
  /** A locale key. */
  name: string;
  code: string;
}

/** The players' countries, by country code. */
export class Countries {
  private static _instance: Countries | undefined;

  private readonly countries = new Map<string, Country>();

  static get instance(): Countries {
    return (Countries._instance ??= new Countries());
  }

  constructor() {
    AppSettings.list('countries/country').forEach((node, id) => {
      const code = XPath.string(node, '@id');
      this.countries.set(code, { id, name: XPath.string(node, '@label'), code });
    });
  }

  /** Returns the locale key of the name, or an empty text. */
  getCountryNameByCode(code: string): string {
    return this.countries.get(code)?.name ?? '';
  }

  /** Returns the position in the list as a text, or an empty text. Skins of flags use it as their state. */
  getCountryIdByCode(code: string): string {
    return String(this.countries.get(code)?.id ?? '');
  }
}

import { AppSettings } from '../../../core/settings/AppSettings';
import { XPath } from '../../../core/xml/XPath';

interface Country {
  /** The place in the list of the settings, from 0. */
  id: number;
  /** A locale key. */
  name: string;
  code: string;
}

/** The countries of players by their codes. */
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

  /** The locale key of the name, or an empty text. */
  getCountryNameByCode(code: string): string {
    return this.countries.get(code)?.name ?? '';
  }

  /** The place in the list as a text, which skins take as their state; or an empty text. */
  getCountryIdByCode(code: string): string {
    return String(this.countries.get(code)?.id ?? '');
  }
}

type Texts = Readonly<Record<string, string>>;

const MESSAGES = new Map<string, Texts>([
  [
    'ERROR_INFO',
    {
      en: 'Application internal error. Please contact us via support service.',
      ru: 'Внутренняя ошибка клиента. Пожалуйста обратитесь в службу поддержки.',
    },
  ],
]);

/** What the start page can say before the client's own texts are there. */
export class ContainerLocales {
  static readonly LOCALE_DEFAULT = 'en';
  /** Below the prefix of the client's settings. */
  static readonly LOCALE_SETTING_KEY = 'client/@locale';
  static locale: string = this.LOCALE_DEFAULT;

  static getMessage(key: string, parameters: readonly string[] = []): string {
    const texts = MESSAGES.get(key);
    return texts ? this.convertLocale(texts, parameters) : '';
  }

  static convertLocale(texts: Texts, parameters: readonly string[] = []): string {
    const left = [...parameters];
    const text = texts[this.locale] ?? texts[this.LOCALE_DEFAULT] ?? '';
    return text.replaceAll('%s', mark => left.shift() ?? mark);
  }
}

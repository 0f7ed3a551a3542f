/**
 * Holds the few messages that the start page can show itself, and picks the text for the current
 * locale. ContainerMain sets the locale from storage before it asks for a message.
 */
type Texts = Readonly<Record<string, string>>;

const MESSAGES = new Map<string, Texts>([
  [
    'ERROR_INFO',
    {
      en: 'The app could not start. Close it and open it again. If that does not help, please contact support.',
      es: 'No se pudo iniciar la aplicación. Ciérrala y vuelve a abrirla. Si no funciona, contacta a soporte.',
      pt: 'Não foi possível iniciar o aplicativo. Feche-o e abra de novo. Se não funcionar, fale com o suporte.',
      ru: 'Внутренняя ошибка клиента. Пожалуйста обратитесь в службу поддержки.',
    },
  ],
]);

/** Texts of the start page. It runs before the client's own texts are loaded. */
export class ContainerLocales {
  static readonly LOCALE_DEFAULT = 'en';
  /** Follows the prefix of the client's settings. */
  static readonly LOCALE_SETTING_KEY = 'client/@locale';
  /**
   * The initial value needs LOCALE_DEFAULT, so that field must stay above this one.
   */
  static locale: string = this.LOCALE_DEFAULT;

  /**
   * An unknown key gives an empty text, not an error.
   */
  static getMessage(key: string, parameters: readonly string[] = []): string {
    const texts = MESSAGES.get(key);
    return texts ? this.convertLocale(texts, parameters) : '';
  }

  /**
   * Falls back to English. Each %s takes the next parameter, and marks without one stay: "%s of
   * %s" with only "1" gives "1 of %s".
   */
  static convertLocale(texts: Texts, parameters: readonly string[] = []): string {
    const left = [...parameters];
    const text = texts[this.locale] ?? texts[this.LOCALE_DEFAULT] ?? '';
    return text.replaceAll('%s', mark => left.shift() ?? mark);
  }
}

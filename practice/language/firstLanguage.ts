import { cookiesOf, type Call } from '../web/http';
import { LANGUAGES } from './translate';

const YEAR_S = 31_536_000;

/**
 * The cookies of a browser's first visit: the client begins in the language that the site has taken from the browser.
 * Later ones leave it to the player, who may have chosen another.
 */
export function firstLanguage({ request }: Call): string[] {
  if (cookiesOf(request)['visited']) return [];
  // Browsers name the languages in the order of their players' liking.
  const wished = (request.headers['accept-language'] ?? '').split(',').map(part => part.trim().slice(0, 2));
  const language = wished.find(code => LANGUAGES.includes(code));
  return [
    `visited=1; Path=/; SameSite=Lax; Max-Age=${YEAR_S}`,
    ...(language ? [`USER_LANGUAGE=${language}; Path=/; SameSite=Lax`] : []),
  ];
}

import { cookiesOf, type Call } from '../web/http';
import { LANGUAGES } from './translate';

const YEAR_S = 31_536_000;

/**
 * Returns the cookies for a browser's first visit. They set the client's language to the browser's language.
 * On later visits, the player's own choice stays.
 */
export function firstLanguage({ request }: Call): string[] {
  if (cookiesOf(request)['visited']) return [];
  // Browsers list the languages in order of preference.
  const wished = (request.headers['accept-language'] ?? '').split(',').map(part => part.trim().slice(0, 2));
  const language = wished.find(code => LANGUAGES.includes(code));
  return [
    `visited=1; Path=/; SameSite=Lax; Max-Age=${YEAR_S}`,
    ...(language ? [`USER_LANGUAGE=${language}; Path=/; SameSite=Lax`] : []),
  ];
}

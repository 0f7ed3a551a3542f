import type { WebSession } from '../accounts/Accounts';
import { currencyRates, formatRules, walletInfo } from '../accounts/wallets';
import type { Call } from '../web/http';

export const TOKEN_REFRESH = 300_000;

const LANGUAGES = ['en', 'es', 'pt'];

/** What the client needs to know before anybody logs in. */
export function siteAnswer({ world, url }: Call): object {
  const language = url.searchParams.get('language') ?? '';
  return {
    modes: ['REAL'],
    features: world.features,
    popUpWindows: [{ id: 'captcha', url: `${url.origin}/client-redirect?to=captcha`, supportedIframe: true }],
    walletInfo,
    formatRules,
    currencyRates,
    languages: {
      selected: LANGUAGES.includes(language) ? language : LANGUAGES[0],
      items: LANGUAGES.map(code => ({ code })),
    },
    geoLocation: { country: 'GB', city: 'London' },
    siteInfo: { face: 'practice', name: 'Practice' },
  };
}

/** The same with what belongs to a player who is logged in. */
export function sessionAnswer(call: Call, { id, account }: WebSession): object {
  const address = `ws://${call.url.host}/game`;
  return {
    ...siteAnswer(call),
    sid: id,
    channels: [{ name: 'poker-websocket', connectionURI: address, pingInterval: 30_000 }],
    tokenRefreshInterval: TOKEN_REFRESH,
    playerInfo: { shortId: account.uuid.slice(0, 8) },
    p2pTransferDisabled: true,
  };
}

import type { WebSession } from '../accounts/Accounts';
import { currencyRates, formatRules, walletInfo } from '../accounts/wallets';
import { LANGUAGES } from '../language/translate';
import type { Call } from '../web/http';
import { popUpWindows } from '../web/pages';

export const TOKEN_REFRESH = 300_000;

/**
 * The version that the player "update" is offered. The client reloads only once for it, because this server
 * has no newer version.
 */
const NEWER_VERSION = '69.0.200';

const updateOffer = (version: string) => version && { clientUpdateInfo: { version } };

/** Returns the information that the client needs before the login. */
export function siteAnswer(call: Call): object {
  const { world, url } = call;
  const language = url.searchParams.get('language') ?? '';
  return {
    modes: ['REAL'],
    features: world.features,
    popUpWindows: popUpWindows(call),
    ...(world.switches.preAuth && { preAuthUrl: `${url.origin}/web/pre-auth` }),
    ...updateOffer(world.switches.updateOffer),
    walletInfo,
    formatRules,
    currencyRates,
    languages: {
      selected: LANGUAGES.includes(language) ? language : LANGUAGES[0],
      items: LANGUAGES.map(code => ({ code })),
    },
    geoLocation: { country: 'GB', city: 'London' },
    siteInfo: { face: 'practice', name: 'Tovra' },
  };
}

/** Returns the information for a player who is logged in. */
export function sessionAnswer(call: Call, { id, account }: WebSession): object {
  const language = call.url.searchParams.get('language') ?? '';
  if (LANGUAGES.includes(language)) account.language = language;
  const address = `ws://${call.url.host}/game`;
  return {
    ...siteAnswer(call),
    ...(account.step === 'update' && updateOffer(NEWER_VERSION)),
    sid: id,
    channels: [{ name: 'poker-websocket', connectionURI: address, pingInterval: 30_000 }],
    tokenRefreshInterval: TOKEN_REFRESH,
    playerInfo: { shortId: account.uuid.slice(0, 8) },
    p2pTransferDisabled: true,
  };
}

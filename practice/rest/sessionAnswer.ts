import type { WebSession } from '../accounts/Accounts';
import { currencyRates, formatRules, walletInfo } from '../accounts/wallets';
import type { Call } from '../web/http';

/** What a site offers, by the lists that the client knows. */
export interface Features {
  webFeatures: string[];
  userPermissions: string[];
  smSettings: string[];
  orvaneFeatures: string[];
}

/** What can be done here; everything else stays hidden in the client. */
export const FEATURES: Features = {
  webFeatures: [
    'BUDDIES_ENABLED',
    'DISABLE_CREATE_PRIVATE_TABLES',
    'HIDE_CASHOUT_BUTTON_FORCIBLY',
    'HIDE_CONTESTS_BUTTON_FORCIBLY',
    'HIDE_DEPOSIT_BUTTON_FORCIBLY',
    'HIDE_LOCKED_BONUSES_BUTTON_FORCIBLY',
    'HIDE_P2P_TRANSFER_BUTTON_FORCIBLY',
    'HIDE_TRANSACTIONS_BUTTON_FORCIBLY',
    'POKER_RING_GAMES',
  ],
  userPermissions: [
    'CUSTOM_AVATAR',
    'DIRECT_ACCESS_TO_TABLES',
    'SEND_EMOJI',
    'VIEW_PROFILE',
    'WRITE_TO_GAME_CHAT',
  ],
  smSettings: [],
  orvaneFeatures: [
    'BAD_BEAT_JACKPOT',
    'CASH_WALLETS',
    'CLIENT_WAITING_LIST',
    'PLAYER_AVATAR',
    'PLAYER_CP_LEVEL',
    'QUICK_SEAT',
    'RING_GAMES_BASE',
    'TOURNAMENTS',
  ],
};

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

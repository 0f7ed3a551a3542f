import { expect } from 'vitest';
import type { Player } from '../journeys/driver/Player';
import { unpack } from '../journeys/unpack';

/** The password must not be part of other texts. */
export const PLAYER = { name: 'player', password: 'Kept-Secret-77' };

/** Values from the server and the player that must stay secret. */
const SECRETS = [
  /"(?:password|accessToken|refreshToken|sid|twoFaCode)":"([^"]+)"/g,
  /\b(?:sessionId|otp)=\\?"?([\w-]{16,})/g,
  /"deviceToken":"([^"]+)"/g,
  /\bdeviceToken="([^"]+)"/g,
];
/** Minimum length of a secret, because cookies also contain other values. */
const SHORTEST = 8;
/** The client may pass one-time passwords to an operator's pages, and the device's token to the web services. */
const DEVICE_TOKEN = /"name":"[^"]*deviceToken","value":"[^"]*"/g;
const ALLOWED = /\b(otp|dt)=[\w-]+/g;

/** Records every address that the page requests. Call it before the visit begins. */
export function watchSecrets(player: Player) {
  const { page, practice } = player;
  const places: Record<string, string[]> = { log: [], addresses: [] };
  page.on('console', message => void places['log']!.push(message.text()));
  page.on('request', request => void places['addresses']!.push(request.url().replace(ALLOWED, '')));
  page.on('websocket', socket => void places['addresses']!.push(socket.url()));

  /** Checks the log, the archive for support, the storage and all addresses for secrets. */
  return async function checkSecrets(): Promise<void> {
    const context = page.context();
    const said = player.wire.messages.map(({ text }) => text).join('\n');
    const cookies = (await context.cookies()).map(({ value }) => value);
    const found = SECRETS.flatMap(pattern => [...said.matchAll(pattern)].map(([, secret]) => secret!));
    const secrets = [...new Set([practice.player.password, ...cookies, ...found])].filter(
      secret => secret.length >= SHORTEST,
    );
    const pack = await page.evaluate<string>(`Container3D.logsService.generateLogsPack('site')
      .then(pack => pack.bytes()).then(bytes => btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join('')))`);
    places['pack'] = Object.values(await unpack(Buffer.from(pack, 'base64'), 'site'));
    const { origins } = await context.storageState({ indexedDB: true });
    places['storage'] = JSON.stringify(origins).replace(DEVICE_TOKEN, '').split('},');
    const clear = Object.entries(places).flatMap(([place, texts]) =>
      texts
        .flatMap(text => text.split('\n'))
        .filter(line => secrets.some(secret => line.includes(secret)))
        .map(line => `${place}: ${line.slice(0, 300)}`),
    );
    expect(secrets.length).toBeGreaterThan(3);
    expect([...new Set(clear)]).toEqual([]);
  };
}

import { expect } from 'vitest';
import type { Player } from '../journeys/driver/Player';
import { unpack } from '../journeys/unpack';

/** With a password that is no word of anything else. */
export const PLAYER = { name: 'player', password: 'Kept-Secret-77' };

/** What the server and the player's own fingers have said that nobody else may read. */
const SECRETS = [
  /"(?:password|accessToken|refreshToken|sid|twoFaCode)":"([^"]+)"/g,
  /\b(?:sessionId|otp)=\\?"?([\w-]{16,})/g,
  /"deviceToken":"([^"]+)"/g,
  /\bdeviceToken="([^"]+)"/g,
];
/** Cookies hold other things, too. */
const SHORTEST = 8;
/** The pages of an operator are opened with a password that is good for once, and the device is known to the services. */
const DEVICE_TOKEN = /"name":"[^"]*deviceToken","value":"[^"]*"/g;
const ALLOWED = /\b(otp|dt)=[\w-]+/g;

/** Notes every address that a visit asks for. To be called before it begins. */
export function watchSecrets(player: Player) {
  const { page, practice } = player;
  const places: Record<string, string[]> = { log: [], addresses: [] };
  page.on('console', message => void places['log']!.push(message.text()));
  page.on('request', request => void places['addresses']!.push(request.url().replace(ALLOWED, '')));
  page.on('websocket', socket => void places['addresses']!.push(socket.url()));

  /** No secret of the visit stands in the log, in the archive for the support, in the storage or in an address. */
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

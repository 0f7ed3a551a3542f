/*
 * Prepares the services that lobby records need, so that tests can parse them without a real
 * appearance configuration. openLobby opens a session with the English lobby texts, registers two
 * simple formatters, sets the permissions and fills the slots of LobbyServices with predictable
 * answers. These services are shared, so the setup stays in place after the call.
 */
import { readFileSync } from 'node:fs';
import type { LocaleTable } from '../../format/locale/Lang';
import { FormatService } from '../../format/FormatService';
import { openSession } from '../../format/testSession';
import { ClientPermissions } from '../../data/ClientPermissions';
import { CAPinType } from '../vocabulary/appearance/CAPinType';
import { GameTypes } from '../vocabulary/tables/GameTypes';
import { type GameAppearance, LobbyServices } from './LobbyServices';

/**
 * Relative to this module, so the working directory of the test run does not matter.
 */
const TEXTS = new URL('../../../resources/locale_com/en.lobby.json', import.meta.url);

/**
 * A game that is not in this list counts as unsupported, which lets tests cover that case too.
 */
const GAMES: readonly string[] = [
  'OMAHA_POT_LIMIT',
  GameTypes.TEXAS_HOLDEM,
  GameTypes.TEEN_PATTI,
  GameTypes.TURKISH,
  GameTypes.OFC_PINEAPPLE,
];

/** Returns values that include the request, so that tests can see it. */
const appearance: GameAppearance = {
  getIconImageId: tag => (tag === '&tlogo_none' ? '' : `image of ${tag}`),
  // Tags come first, although they are the second parameter: attributes ['b', 'c'] with tags ['a']
  // give "a,b,c".
  getAttributesWeight: (attributes, tags) => [...tags, ...attributes].join(),
  getAttributesStyles: (_tags, _attributes, _group, isMine) =>
    isMine ? { color: '#f00', bold: true } : null,
  getStatusStyles: status => (status === 'LATE_REG' ? { color: '#0f0' } : null),
  // The player's own items get a hard pin and a higher weight, so tests can tell them from others.
  getPin: (_tags, _attributes, _isTournament, isMine) =>
    isMine ? { pinType: CAPinType.HARD, weight: 40 } : { pinType: CAPinType.NONE, weight: 10 },
  getLevelName: level => (level === 3 ? 'Silver' : ''),
};

/** Sets up a session with wallets and the lobby's services, for tests of lobby records. */
export function openLobby(...orvaneFeatures: string[]): void {
  openSession(JSON.parse(readFileSync(TEXTS, 'utf8')) as LocaleTable);
  // Keeps the name of the format visible: the text "x" with the name "big" gives "<big>x</>".
  FormatService.register({ id: 'format', format: (text: string, name: string) => `<${name}>${text}</>` });
  FormatService.register({ id: 'cellGameInfo', format: (row: { game: string }) => row.game });
  ClientPermissions.instance.parse({ orvaneFeatures });
  LobbyServices.appearance.fill(appearance);
  LobbyServices.games.fill({ isGameSupported: game => GAMES.includes(game) });
  LobbyServices.images.fill({ getServerAssetUrl: id => `https://images/${id}` });
}

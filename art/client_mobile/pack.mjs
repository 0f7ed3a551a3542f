// The skins of the lobby and the menus.
import { flat, stateIcon } from '../kit/controls.mjs';
import { atlas } from '../kit/packs.mjs';
import { bonus } from './bonus.mjs';
import { bonusScenes } from './bonusScenes.mjs';
import { home } from './home.mjs';
import { clans } from './clans.mjs';
import { lobby } from './lobby.mjs';
import { strip } from './strip.mjs';
import { tournament } from './tournament.mjs';

export default {
  com: [
    atlas('LobbyLists', lobby),
    atlas('TournamentLobby', tournament),
    atlas('Home', home),
    atlas('BonusScenes', bonusScenes),
    atlas('Clans', clans),
    atlas('Strip', strip),
    atlas('Lobby', {
      ...bonus,
      // This icon is in the lobby's header, so it must not wait for the large atlas of the clans.
      clanIconClans: stateIcon('users-three-fill', 'square'),
      bgMiniCard: flat('linear(#ffffff, #e6eaf3)', { radius: 5, height: 34 }),
      bgMiniCardJoker: flat('linear(#fff3d1, #f3d48a)', { radius: 5, height: 34 }),
    }),
  ],
};

// The player's buddies, stored in the global data.
import type { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { Screening } from '../../../core/xml/Screening';
import { DataService } from '../../../data/DataService';
import { request } from '../../../net/connection/request';
import type { PlayerInfo } from '../../../net/parsers/lobby/PlayerInfoDataParser';
import { DataKeyGlobal } from '../../../net/vocabulary/keys/DataKeyGlobal';
import { listAt, refill, type Answers, type Lobby } from '../Lobby';
import { ask } from '../replies';

type BuddyNews = { playerInfo: PlayerInfo | null };

const buddies = () => listAt<PlayerInfo>(DataKeyGlobal.BUDDIES);

export const BUDDY_ANSWERS: Answers = {
  Buddies: (answer: { buddies: PlayerInfo[] }) => refill(buddies(), answer.buddies),
  BuddyAdded: ({ playerInfo }: BuddyNews) => {
    if (playerInfo && !buddies().source?.some(({ uuid }) => uuid === playerInfo.uuid))
      buddies().addItem(playerInfo);
  },
  BuddyRemoved: ({ playerInfo }: BuddyNews) => {
    const list = DataService.getData(DataKeyGlobal.BUDDIES) as ArrayCollection<PlayerInfo> | undefined;
    if (!playerInfo || !list?.source) return;
    // Search in `source`, because a view may have filtered the buddy out.
    const others = list.source.filter(({ uuid }) => uuid !== playerInfo.uuid);
    if (others.length < list.source.length) refill(list, others);
  },
};

export async function removeBuddies(
  lobby: Lobby,
  list: readonly { readonly nickname: string; readonly uuid: string }[],
): Promise<void> {
  await Promise.all(
    list.map(({ nickname, uuid }) =>
      ask(lobby, request('RemoveBuddy', { player: plainName(nickname) }), 'BuddyRemoved', {
        where: { 'PlayerInfo/@uuid': uuid },
        dispatch: true,
      }),
    ),
  );
  lobby.requests.getBuddies();
}

/** Returns the raw name. The lists hold names that are escaped for labels. */
const plainName = (name: string) => Screening.decodeXMLSymbols(Screening.convertToRawString(name));

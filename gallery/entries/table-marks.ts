import { ClientPermissions } from '../../src/data/ClientPermissions';
import { DataService } from '../../src/data/DataService';
import { DataKeyGlobal } from '../../src/net/vocabulary/keys/DataKeyGlobal';
import { HudLucks } from '../../src/net/vocabulary/tables/HudNames';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';
import { SampleTable } from '../SampleTable';

/** What only some tables show: luck, a cap, a straddle, a bounty as it is won. The board waits for two cards. */
export default {
  group: 'screens',
  title: 'The table: marks on the seats',
  async show(scene) {
    await loadClient();
    ClientPermissions.instance.parse({ orvaneFeatures: ['HUD', 'PLAYER_CP_LEVEL'] });
    DataService.setData(DataKeyGlobal.HUD_CONFIG, {});
    const table = await SampleTable.show(scene, 6, { cap: 60 });
    const { seats } = table;
    table.lay('as qh', 'qs jd 4c');
    for (const [index, luck] of [HudLucks.LUCKY, HudLucks.UNLUCKY].entries()) {
      seats[index + 1]!.playerHud = { gameStyle: { luck } };
    }
    seats[0]!.setCap(42);
    seats[3]!.setStraddleHint('STRADDLE', 4, true);
    seats[4]!.knockoutValue = 5;
    seats[4]!.knockoutWin(12.5);
    return () => {
      ClientPermissions.instance.parse({});
      DataService.clearData(DataKeyGlobal.HUD_CONFIG);
    };
  },
} satisfies GalleryEntry;

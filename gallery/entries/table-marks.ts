/*
 * Builds a six-seat sample table and then calls setters on its seats, chips, board and bounty
 * display, so that the rarer marks are visible together. Permissions, HUD data and the theme's
 * configuration are kept outside the table, so they are set here for the whole client. The
 * returned function puts back the configuration and empties the other two; each new piece of
 * global state that is set in show needs a matching line there.
 */
import { AppConfig } from '../../src/core/settings/AppConfig';
import { XPath } from '../../src/core/xml/XPath';
import { ClientPermissions } from '../../src/data/ClientPermissions';
import { DataService } from '../../src/data/DataService';
import { DataKeyGlobal } from '../../src/net/vocabulary/keys/DataKeyGlobal';
import { HudLucks } from '../../src/net/vocabulary/tables/HudNames';
import { DistributorActions } from '../../src/table/contracts/DistributorActions';
import { BountyDistributor } from '../../src/table/tournament/BountyDistributor';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';
import { cardsOf, SampleTable } from '../SampleTable';

/** An operator's configuration for the position of cards: some are fanned out, and some are irregular. */
const CARDS = `<configs><cardsLayout>
  <fanout><fan2><card rotation="-0.1" yoffset="12" /><card rotation="0.1" /></fan2></fanout>
  <disorderly><card rotation="-0.2" /><card rotation="0.15" yoffset="-6" /></disorderly>
</cardsLayout></configs>`;

/**
 * Elements that only some tables have: luck icon, cap, straddle, bounty and bounty jackpot. Also special
 * positions of cards and chips. Two board cards are not dealt yet.
 */
export default {
  group: 'screens',
  title: 'The table: icons on the seats',
  async show(scene) {
    await loadClient();
    ClientPermissions.instance.parse({ orvaneFeatures: ['HUD', 'PLAYER_CP_LEVEL'] });
    DataService.setData(DataKeyGlobal.HUD_CONFIG, {});
    const table = await SampleTable.show(scene, 6, { cap: 60 });
    const { seats, theme } = table;
    // Keep the source of the current configuration before the next line replaces it. The cleanup
    // gives this same object back to init, so reading it later would restore the sample cards
    // instead.
    const config = AppConfig.instance(theme)!.source;
    AppConfig.init(theme, XPath.XMLStringToJSON(CARDS));
    seats[0]!.cards.fanout = true;
    table.board.setCardsInSubstack(2);
    table.board.setSubstackPaddingX(12);
    table.lay('as qh', 'qs jd 4c');
    seats[5]!.openCards(cardsOf('ks kd'), 'full house');
    seats[5]!.cards.disorderly = true;
    Object.assign(seats[2]!.chips, { structured: true, labelDirection: 'bottom' });
    seats[2]!.chips.push(187);
    // entries() counts from 0 and the body adds 1, so seat 1 gets LUCKY and seat 2 gets UNLUCKY.
    // Seat 0 gets no luck value.
    for (const [index, luck] of [HudLucks.LUCKY, HudLucks.UNLUCKY].entries()) {
      seats[index + 1]!.playerHud = { gameStyle: { luck } };
    }
    seats[0]!.setCap(42);
    seats[3]!.setStraddleHint('STRADDLE', 4, true);
    seats[4]!.knockoutValue = 5;
    seats[4]!.knockoutWin(12.5);
    // Object.assign runs before addChild, so the distributor already has its theme, seats and mode
    // when it joins the table.
    const bounties = table.addChild(Object.assign(new BountyDistributor(), { theme, seats, mode: 'USD' }));
    bounties.interaction = table;
    // Seats are written in two ways here: knockouts use strings, with '0,4' for two winners, while
    // the winners of the jackpot are objects with a numeric seat and a prize of their own.
    bounties.distribute(DistributorActions.KNOCKOUT_HISTORY, {
      knockouts: [{ busted: '3', winners: '0,4' }],
      bountyJpWins: [
        {
          busted: '3',
          winners: [
            { seat: 0, prize: 125_000.5 },
            { seat: 4, prize: 1250.5 },
          ],
        },
      ],
      knockoutPayouts: [],
      knockoutBountys: [],
    });
    return () => {
      AppConfig.init(theme, config);
      ClientPermissions.instance.parse({});
      DataService.clearData(DataKeyGlobal.HUD_CONFIG);
    };
  },
} satisfies GalleryEntry;

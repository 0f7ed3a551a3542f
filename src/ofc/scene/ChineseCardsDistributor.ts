/*
 * Turns card requests from the seats of an open-face table into animations. A seat calls
 * distribute with a request type and its data, the table of requests gives the animation's key and
 * setting, and that animation does the work. The seats get this distributor when the elements are
 * created. Game details may arrive before or after that moment, so they are stored here and also
 * passed to elements that already exist.
 */
import { PokerSettings } from '../../core/settings/PokerSettings';
import { isInstant } from '../../table/contracts/animationTable';
import { DistributorActions as Play } from '../../table/contracts/DistributorActions';
import type { TableElements } from '../../table/contracts/markers';
import type { GameDetails } from '../../table/contracts/tableInfo';
import { Distributor } from '../../table/scene/Distributor';
import { TableCardElements } from '../../table/scene/TableCardElements';
import type { ChineseSeatMobile } from '../seat/ChineseSeatMobile';

type Elements = TableCardElements<ChineseSeatMobile>;

const DEALING = PokerSettings.PERFORMANCE_CARDS_DEALING_ANIMATION;
const PLAYER = PokerSettings.PERFORMANCE_CARDS_PLAYER_ANIMATION;

/** For each request: the key in the animation table, and the setting that enables the animation. */
const REQUESTS: Record<string, readonly [key: string, setting: string]> = {
  [Play.PLAYER_CARDS_DISTRIBUTE]: ['ACardsInPlayerChinese', DEALING],
  [Play.PLAYER_BOARD_CARDS_SORT]: ['ABoardCardsSortChinese', PLAYER],
  [Play.PLAYER_BALLON_CARDS_SORT]: ['ABallonCardsSortChinese', PLAYER],
  [Play.PLAYER_BALLON_CARDS_MOVE]: ['ACardsMovePlayerBallonChinese', PLAYER],
  [Play.PLAYER_BOARD_CARDS_MOVE]: ['ACardsMovePlayerBoardChinese', PLAYER],
  [Play.PLAYER_CARDS_SWITCH]: ['ACardsSwitchChinese', PLAYER],
  [Play.OTHER_PLAYER_CARDS_MOVE]: ['ACardsMoveChinese', PLAYER],
  [Play.PLAYER_CARDS_LAYOUT]: ['ACardsLayoutChinese', DEALING],
  [Play.DETERMINATE_DEALER]: ['ADeterminateDealerChinese', DEALING],
};

/** Deals, moves and lays out the cards of an open-face table. */
export class ChineseCardsDistributor extends Distributor<Elements> {
  smooth = false;

  private details: GameDetails | undefined;

  setGameInfo(details: GameDetails): void {
    this.details = details;
    // Elements created later get the details from createElements instead.
    if (this.elements) this.elements.gameDetails = details;
  }

  distribute(type: string, data: unknown, instantly = false): void {
    const request = REQUESTS[type];
    // Types without an entry in the table are ignored. An animation runs instantly if the caller
    // asks for it or if isInstant says so for its setting.
    if (request) this.getAnimation(request[0]).distribute(data, instantly || isInstant(request[1]));
  }

  protected createElements(elements: TableElements): Elements {
    const record: Elements = new TableCardElements(this, elements, this.details);
    // A ChineseSeatMobile subscribes to this distributor here, so it also hears the reports meant
    // for other seats and filters them by seat index.
    for (const seat of record.seats) seat.setCardDistributor(this);
    return record;
  }
}

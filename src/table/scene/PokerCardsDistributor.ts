/*
 * Translates requests of the controller into animations of cards. A request type is looked up in a
 * table that gives the animation key, the setting that can make it instant, and an optional delay.
 * Game details may arrive before or after the elements: they are stored here, passed on when the
 * elements are created, and updated there later.
 */
import { PokerSettings } from '../../core/settings/PokerSettings';
import type { ActionData } from '../../display/objects/ActionSupport';
import { factsOf } from '../../net/vocabulary/tables/GameTypes';
import { isInstant } from '../contracts/animationTable';
import { DistributorActions } from '../contracts/DistributorActions';
import type { TableElements } from '../contracts/markers';
import type { GameDetails } from '../contracts/tableInfo';
import { Distributor } from './Distributor';
import { TableCardElements } from './TableCardElements';

const DEALING = PokerSettings.PERFORMANCE_CARDS_DEALING_ANIMATION;
const PLAYER = PokerSettings.PERFORMANCE_CARDS_PLAYER_ANIMATION;
const BREATH = 300;
/**
 * Used both to start this animation and to recognise its actions in report.
 */
const DETERMINATE_DEALER = 'ADeterminateDealer';

/**
 * For each request: the key in the animation table, the setting that enables the animation, and the delay in
 * milliseconds.
 */
const REQUESTS: Record<string, readonly [key: string, setting: string, wait?: number]> = {
  [DistributorActions.PLAYER_CARDS_DISTRIBUTE]: ['ACardsInPlayer', DEALING, BREATH],
  [DistributorActions.DEALER_CARDS_DISTRIBUTE]: ['ACardsInDealer', DEALING, BREATH],
  [DistributorActions.PLAYER_CARDS_SHOW]: ['APlayerCardsShow', PLAYER, BREATH],
  [DistributorActions.PLAYER_CARDS_FOLD]: ['AFold', PLAYER],
  [DistributorActions.PLAYER_CARDS_FOLD_AMERICANA]: ['AFoldAmericana', PLAYER],
  [DistributorActions.PLAYER_CARDS_CHANGE_OUT]: ['AChangeOut', DEALING],
  [DistributorActions.PLAYER_CARDS_CHANGE_IN]: ['AChangeIn', DEALING],
  [DistributorActions.DETERMINATE_DEALER]: [DETERMINATE_DEALER, DEALING],
};

/** Deals, changes and folds the cards of a poker table. */
export class PokerCardsDistributor extends Distributor<TableCardElements> {
  private details: GameDetails | undefined;

  setGameInfo(details: GameDetails): void {
    this.details = details;
    // Before the elements exist, storing the details is enough, because createElements reads them.
    if (this.elements) this.elements.gameDetails = details;
  }

  distribute(type: string, data: unknown, instantly = false): void {
    const request = REQUESTS[type];
    // Unknown request types are ignored without an error.
    if (!request) return;
    const [key, setting, wait] = request;
    // Stud games have their own deal for players, "ACardsInPlayerClassic". Other requests use the
    // same key in every game.
    const isStud =
      type === DistributorActions.PLAYER_CARDS_DISTRIBUTE && factsOf(this.details?.gameType).stud;
    const animation = this.getAnimation(isStud ? `${key}Classic` : key);
    // Either the caller or the setting can make it instant. The setting is read now, not after the
    // delay.
    const args = [data, instantly || isInstant(setting)] as const;
    if (wait) animation.distributeLater(wait, ...args);
    else animation.distribute(...args);
  }

  protected createElements(elements: TableElements): TableCardElements {
    const record = new TableCardElements(this, elements, this.details);
    // Each seat gets a reference back to this distributor.
    for (const seat of record.seats) seat.setCardDistributor(this);
    return record;
  }

  /** Folds the cards that were drawn to find the first dealer. */
  protected override report(key: string, data: ActionData): void {
    // Listeners hear about the action before the fold starts.
    super.report(key, data);
    // The key matters: a fold reported by another animation must not start a further fold.
    if (key === DETERMINATE_DEALER && data.action === DistributorActions.PLAYER_CARDS_FOLD) {
      // Without the instant argument, the setting for player cards decides whether this fold is
      // animated.
      this.distribute(data.action, data.data);
    }
  }
}

/*
 * Turns the current offer and the state of the player's seat into visible buttons. `setButtons`
 * first hides everything and then shows one button for the offered action. Laying out cards is
 * different: `renewLayOutState` derives the buttons Ready, Move and SortRankSuit and the bar of
 * card combinations from the seat, and can be repeated whenever the cards change. Hand histories
 * get no buttons.
 */
import { Interfaces } from '../../core/events/Interfaces';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Visibility } from '../../display/objects/Visibility';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { FULL_HAND, isFantasyDeal } from '../../sessions/ofc/rows';
import { ActionsConstants } from '../../sessions/table/state/ActionsConstants';
import { ActionsInfo } from '../../table/actions/ActionsInfo';
import { hideBy, showBy, type ActionsOwner, type OfferedAction } from '../../table/actions/ActionsOwner';
import { TableActionsManager } from '../../table/actions/TableActionsManager';
import type { ChineseSeatMobile } from '../seat/ChineseSeatMobile';
import { ChineseCardsControlBar } from '../widgets/ChineseCardsControlBar';

/** Index in the button map for these actions. All others use 1. */
const PLACES: Readonly<Record<string, number>> = {
  JWL: 2,
  LWL: 2,
  Register: 2,
  Unregister: 2,
  LGWL: 3,
  JoinGame: 3,
};
const [READY, MOVE, SORT] = ['Ready', 'Move', 'SortRankSuit'];

const control = (key: string) => `{locale|STR_CTRL_GAMECONTROL_${key}}`;

/**
 * Selects the buttons of an open-face table. They depend on the server's offer and the positions of the
 * player's cards.
 */
export class ChineseActionsManager extends TableActionsManager {
  constructor(owner: ActionsOwner) {
    super(owner);
    this.renew();
  }

  override eventListenerActionsChanged(type: string, target: unknown, data: ActionData): void {
    super.eventListenerActionsChanged(type, target, data);
    const [kind] = data.action.split('|');
    // When the player's actions are no longer active, the empty call hides the buttons and clears
    // the fantasy state of the seat.
    if (kind === PokerActions.AS_PLAYER_ACTIONS_STATE && !this.net.actionsStates.playerActionsActive)
      this.setButtons();
  }

  override getWaitingInfo(total?: number, myPlace?: number): string {
    return super.getWaitingInfo(total, myPlace, true);
  }

  /** Shows a button for the first action only. */
  setButtons([action]: OfferedAction[] = []): void {
    const map = ActionsConstants.CB_MAP_MOBILE;
    for (const name of [...map, MOVE]) hideBy(this.button(name), Visibility.STATE);
    this._activeActions = [];
    // A missing network counts as a replay, so the code below can rely on `this.net`.
    const replay = this.owner.net?.details.isHistory ?? true;
    // Returns before the bar is hidden, so an open bar stays open during the turn.
    // `_activeActions` stays empty in this case.
    if (action?.name === PokerActions.SAB_LAY_OUT && !replay) return this.renewLayOutState();
    this.bar?.hide();
    if (replay) return;
    if (!action) return this.seat?.clearFantasy();

    const { gameBets, details } = this.net;
    const info = ActionsInfo.getButtonInfo(
      '%n',
      action,
      this._walletMode,
      this._walletDisplay,
      gameBets,
      details,
    );
    // The assertion holds only as long as the map has entries at the indexes 1 to 3.
    const name = map[PLACES[action.name] ?? 1]!;
    this.show(name, true, info.enabled, info.name);
    Object.assign(this.button(name) ?? {}, { action: info.action });
    this._activeActions = [info.action];
  }

  renewLayOutState(): void {
    const { seat, bar } = this;
    // The update may come after the end of the turn.
    if (!seat?.placeCardsActive) return;
    const { allActiveCards: cards, showReady } = seat;
    const fantasy = isFantasyDeal(cards.length);
    // In fantasy, all cards beyond FULL_HAND are discarded. Otherwise it is none on street 1 and
    // one from street 2 on. With 0, the button shows the plain "Ready" text.
    const discards = fantasy ? cards.length - FULL_HAND : Number(seat.street > 1);
    this.show(
      READY,
      showReady,
      seat.canReady,
      discards ? `${control('DISCARD_CHINESE')} ${discards}` : control('READY'),
    );
    // One button has two uses: it offers the automatic move while that is possible, and otherwise
    // takes moves back.
    this.show(MOVE, true, true, control(seat.canAutoMove ? 'AUTO_MOVE' : 'UNDO'));
    // Passes no label, so the button keeps its own.
    this.show(SORT, showReady && !fantasy, seat.canSort);
    // A finished fantasy hand needs no more suggestions. In other cases an open bar only gets the
    // new board, while a closed one is opened with all active cards.
    if (showReady && isFantasyDeal(seat.numberCards)) bar?.hide();
    else if (bar?.showed) bar.update(seat.boardCards);
    else bar?.show(cards, seat.boardCards);
  }

  private get seat(): ChineseSeatMobile | undefined {
    // The own seat is missing for observers, and the callers handle undefined.
    return Interfaces.cast(this.owner.ownSeat, 'IChineseSeat') ?? undefined;
  }

  private get bar(): ChineseCardsControlBar | undefined {
    const bar = this.getButton('cardsCombinationsBar');
    return bar instanceof ChineseCardsControlBar ? bar : undefined;
  }

  private button(name: string) {
    return Interfaces.cast(this.getButton(`buttonGame${name}`), 'IButton');
  }

  private show(name: string, visible: boolean, enabled: boolean, labelFormat?: string): void {
    const button = this.button(name);
    // `Object.assign` ignores an undefined source, so a missing label does not overwrite the old
    // text.
    if (button) Object.assign(button, { enabled }, labelFormat && { labelFormat });
    showBy(button, Visibility.STATE, visible);
  }
}

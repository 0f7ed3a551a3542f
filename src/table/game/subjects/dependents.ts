// Provides the elements of a table with the objects that they need, and updates their data.
import type { Container } from 'pixi.js';
import { Interfaces } from '../../../core/events/Interfaces';
import { QVLog } from '../../../core/log/QVLog';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import { GameDetailsKeyGroups, type GameDetailsKeyGroup } from '../../../net/vocabulary/keys/GameDetailsKeys';
import { ProtocolData } from '../../../net/vocabulary/protocol/ProtocolData';
import { TournamentStatus } from '../../../net/vocabulary/tournaments/TournamentStatus';
import { PokerAction } from '../../../net/vocabulary/views/PokerAction';
import { ActionsConstants } from '../../../sessions/table/state/ActionsConstants';
import type { TableCore } from '../TableCore';
import { isOpen, showSeatingToTourneyMessage, showTournamentState } from './messages';
import { nextLevelValueText } from './tournamentTexts';

/** Fees and jackpots are never shown in big blinds. */
const ALWAYS_MONEY: readonly unknown[] = ['dealerChipsStack', 'jackpotChipsStack'];
/**
 * In these states, a windfall no longer offers the button to register.
 */
const OVER: readonly unknown[] = [
  'CLOSED',
  'CANCELED_AFTER_START',
  'CANCELED_BEFORE_START',
  'CANCELED_NOT_PAID',
];

/**
 * Gives undefined for elements without a name, so callers need no check of their own.
 */
const nameOf = (element: unknown) => Interfaces.cast(element, 'INamed')?.name;

/**
 * Walks down the display tree. Each element gets the objects for the interfaces it implements, and
 * those that show amounts are collected for updateWalletMode.
 */
export function setDependents(game: TableCore, element: Container): void {
  const { details, status, actionsStates } = game.session;
  Interfaces.cast(element, 'ISoundPlayerDependent')?.setSoundPlayer(game.audioPlayer);
  Interfaces.cast(element, 'IGameInfoDependent')?.setGameInfo(details, status, actionsStates);
  Interfaces.cast(element, 'IHintContainerDependent')?.setHintContainer(game.interaction);
  const amounts = Interfaces.cast(element, 'ICurrencyComponent');
  if (amounts) game.walletDependents?.push(amounts);
  // The element itself has been served by now. Only its children are skipped if it is not a cross
  // container or locks them.
  if (
    !Interfaces.cast(element, 'ICrossContainer') ||
    Interfaces.cast(element, 'IComplexElement')?.lockChildren
  )
    return;
  // Iterate over a copy, because a child may remove itself.
  for (const child of element.children.slice())
    if (!nameOf(child)?.includes('instance')) setDependents(game, child);
}

export function updateDependents(game: TableCore): void {
  game.walletDependents = [];
  // Forget the last mode and display. Otherwise updateWalletMode would find nothing changed and
  // return before the newly collected elements get their mode.
  game.walletMode = game.walletDisplay = '';
  setDependents(game, game);
  for (const element of game.elements.values()) {
    Interfaces.cast(element, 'IElementsDependent')?.setElements(game.elements);
    // At an anonymous table, a note panel gets no seats, while other elements still get the active
    // ones.
    const blind = game.session.details.anonymous && Interfaces.cast(element, 'INotePanel');
    Interfaces.cast(element, 'ISeatDependent')?.setSeats(blind ? [] : game.seats.active);
  }
  // This must come last, because it works through the list that setDependents has just filled.
  game.updateWalletMode();
}

export function updateWalletMode(game: TableCore): void {
  if (!game.net) return;
  const { details, status, actionsStates } = game.net;
  // Pass this on before the early returns below, so that the panels get the big blind even if no
  // amount has to be redrawn.
  game.setComplexInfoData(ProtocolData.HAND_BB, status.handBB);
  if (!game.walletDependents) return;
  let display = '';
  if (actionsStates.getGameSetting(ActionsConstants.GS_DISPLAY_BB) > 0) {
    // With a big blind of 20 the display is "blinds:20". With 0 it stays empty, so the amounts
    // appear as money.
    if (status.handBB > 0) display = `blinds:${status.handBB}`;
    else QVLog.error('The blinds are 0, how come?', game);
  }
  const mode = details.playMode;
  // Skips the elements if nothing has changed. When the big blind rises from 20 to 40, the display
  // text differs, so amounts in blinds are updated although the mode is the same.
  if (mode === game.walletMode && display === game.walletDisplay) return;
  game.walletMode = mode;
  game.walletDisplay = display;
  for (const dependent of game.walletDependents) {
    // Without a display argument, these elements get the mode alone, even while the others show
    // blinds.
    if (ALWAYS_MONEY.includes(nameOf(dependent))) dependent.setMode(mode);
    else dependent.setMode(mode, display);
  }
}

export function pushTableKind(game: TableCore): void {
  const { isTournament } = game.session.details;
  game.setComplexInfoData(ProtocolData.TABLE_IS_TOURNAMENT, isTournament);
  game.setComplexInfoData(ProtocolData.TABLE_IS_SINGLE, !isTournament);
}

/** Passes a group of details to the panels. With `emptied`, passes the empty values. */
export function pushDetails(game: TableCore, group: GameDetailsKeyGroup, emptied = false): void {
  const { details } = game.session;
  // Each entry names a property of the details and the value that stands for "empty". dataCleaner
  // uses the empty values to reset the panels.
  for (const { key, empty } of details.keys(group)) {
    game.setComplexInfoData(key, emptied ? empty : Reflect.get(details, key));
  }
}

/** Passes the blinds of the next level to the panels. */
export function pushNextLevel(game: TableCore): void {
  const text = nextLevelValueText(game.session);
  game.setComplexInfoData(ProtocolData.NEXT_LEVEL_VALUE, text);
  // During a replay, the menu of the table still shows the live table.
  if (!game.session.details.isHistory) game.gameSettings?.setSource(ProtocolData.NEXT_LEVEL_VALUE, text);
}

export function updateComplexData(game: TableCore): void {
  const { details, status } = game.session;
  pushTableKind(game);
  game.setComplexInfoData(ProtocolData.LAST_HAND, status.lastHand);
  game.setComplexInfoData(ProtocolData.CURR_HAND, status.currentHand);
  // The first two dollar signs are literal, so the key tableName is watched as "$$tableName".
  // dataCleaner clears the watchers again.
  for (const { key } of details.keys(GameDetailsKeyGroups.ANY)) game.startDataWatcher(`$$${key}`);
  pushDetails(game, GameDetailsKeyGroups.ANY);
  pushNextLevel(game);
  game.updateWalletMode();
}

/** Shows the buttons to register and unregister. Players register for a windfall at its table. */
export function drawTourneyRegisterState(game: TableCore): void {
  const { details, orders, status } = game.session;
  if (!details.isWindfall) return;
  const { current, ended, windfall } = details.tiStatus;
  const entered = status.mySeat > -1;
  const registering = current === TournamentStatus.REGISTERING;
  // Leave the buttons alone while the player is still in the dialog or a registration order is
  // open.
  if (!isOpen(game, Ui.DIALOG_REGISTRATION) && !orders.isOpen('registration')) {
    // A player with a seat fails this test and gets the button to unregister instead, but only
    // during registration and if the tournament does not deny it.
    if (!entered && !ended && !OVER.includes(current) && !status.meRanked) {
      game.actionsManager?.setButtons([{ name: PokerAction.AB_REGISTER }]);
    } else if (registering && !details.tournamentInfo?.denyUnregistration) {
      game.actionsManager?.setButtons([{ name: PokerAction.AB_UNREGISTER }]);
    }
  }
  // The messages below belong to a waiting windfall only. The buttons above do not depend on this
  // state.
  if (windfall?.state !== 'WAITING') return;
  // Seating has its own message. During registration, a player with a seat is told to wait for the
  // others, and for anyone else that message is removed. Other states leave the messages as they
  // are.
  if (current === TournamentStatus.SEATING) showSeatingToTourneyMessage(game);
  else if (registering && entered) showTournamentState(game, '{locale|STR_WAITING_FOR_OTHER_PLAYERS}');
  else if (registering) game.interaction.hideMessage(Ui.MESSAGE_TOURNAMENT_STATE);
}

// End of a tournament for the player: the result or the offer of a rematch.
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import {
  parseRegistration,
  type RegistrationOption,
} from '../../../net/parsers/records/NetworkDataParser.registration';
import { getTournamentPlayerRankedData } from '../../../net/parsers/records/NetworkDataParser.results';
import { TournamentStatus } from '../../../net/vocabulary/tournaments/TournamentStatus';
import { TIME_SHORT } from '../../../net/vocabulary/views/toastTimes';
import { NetworkServices } from '../../../services/NetworkServices';
import { canAffordRematch } from '../../../sessions/table/canAffordRematch';
import type { Change } from '../../../sessions/table/state/records';
import type { TableCore } from '../TableCore';
import { bountyJackpotOf } from './joining';
import { closeDialog, isOpen, toast } from './messages';

type Ranked = Change<'getTournamentPlayerRanked'>;

const rejectsRematches = () => AppSettings.boolean(PokerSettings.SNG_ALWAYS_REJECT);

const registersLate = ({ session }: TableCore) =>
  session.details.tiStatus.current === TournamentStatus.LATE_REG;

function resultTexts(game: TableCore, ranked: Ranked) {
  const { details, serverTime } = game.session;
  const { mode, pocket, tournamentName = '' } = details;
  const room = !details.tournamentDetails?.participants?.isFull;
  const reentry = !!ranked.reenter && registersLate(game) && room && details.hasEntriesLeft;
  const same = !!details.isWindfall || !!ranked.playSameSng;
  const offset = serverTime.runtimeOffset;
  return getTournamentPlayerRankedData(
    ranked,
    'STR_ALERT_TOOK',
    reentry,
    same,
    mode,
    pocket,
    tournamentName,
    offset,
  );
}

const rankedPlayers = (ranked: Ranked, mode: string | undefined) =>
  (ranked.playersRanked?.players ?? []).map((player, index) => ({
    uuid: player.uuid,
    deal: player.deal,
    stack: player.stack,
    nick: player.nickname,
    countryId: player.country,
    anonymous: !!player.anonym,
    rank: index + 1,
    prize: { mode, placeFrom: player.placeFrom, placeTo: player.placeTo, amount: player.prizeAmount },
  }));

/** Marks the result as seen. A table in the background keeps it until the player looks. */
function noteSeen(game: TableCore): void {
  if (game.sounds.active) game.session.unseenResult = undefined;
}

/** Shows a result that arrived in the background. The player's seat may be taken by another player now. */
export function showUnseenResult(game: TableCore): void {
  const { unseenResult } = game.session;
  if (!unseenResult || !game.sounds.active) return;
  // The rematch offer also shows the place.
  if (openRematch(game)) noteSeen(game);
  else changeTournamentPlayerRanked(game, unseenResult, true);
}

/** Shows the player's result. The result of another player only updates an open dialog. */
export function changeTournamentPlayerRanked(
  game: TableCore,
  ranked: Ranked,
  own = ranked.seat === game.session.status.mySeat,
): void {
  const { session } = game;
  const { details } = session;
  if (own) {
    noteSeen(game);
    closeDialog(game, Ui.DIALOG_CAPTCHA);
    game.actionsManager?.setButtons();
  }
  const players = details.isWindfall ? rankedPlayers(ranked, details.tournamentDetails?.mode) : undefined;
  const result = {
    ...Ui.tournamentResult(ranked, own ? resultTexts(game, ranked) : undefined, players),
    ...(ranked.bountyJpId && { bountyJpIcon: bountyJackpotOf(game)?.icon }),
  };
  if (isOpen(game, Ui.DIALOG_TOURNAMENT_RESULT))
    game.interaction.updateDialog(Ui.DIALOG_TOURNAMENT_RESULT, result);
  else if (own && game.sounds.active) game.interaction.showDialog(result);
}

/** Updates the reentry button of an open result, because late registration may end. */
export function refreshReentry(game: TableCore): void {
  if (isOpen(game, Ui.DIALOG_TOURNAMENT_RESULT))
    game.interaction.updateDialog(Ui.DIALOG_TOURNAMENT_RESULT, { registersLate: registersLate(game) });
}

/** True if the player has accepted the rematch. It is then paid, too. */
const hasAccepted = ({ session: { status } }: TableCore, { accepted }: Change<'getRematch'>) =>
  !!accepted?.includes(status.mySeat);

export function changeRematch(game: TableCore, rematch: Change<'getRematch'>): void {
  const { details, balance, serverTime, status } = game.session;
  const { playerInfo } = details;
  if (!playerInfo) return;
  const { buyIn, fee = 0, prizeFee = 0, compPoints } = rematch.parameters;
  const fees = { fee, prizeFee, jackpotFee: 0, knockoutFee: 0, bountyJackpotFee: 0 };
  const price = {
    ...fees,
    buyIn: String(buyIn),
    cpAmount: compPoints,
    registrations: rematch.registrationTypes,
  };
  const funds = balance.getTargetBalance();
  const options = new ArrayCollection<RegistrationOption>();
  parseRegistration(
    { mode: rematch.mode ?? details.mode },
    playerInfo,
    price,
    funds,
    0,
    options,
    playerInfo.tickets?.count,
  );
  const payable = options.toArray().some(({ available, value }) => available >= value);
  if (!hasAccepted(game, rematch) && (rejectsRematches() || !payable)) {
    return changeTournamentPlayerRanked(game, rematch.tournamentPlayerRanked);
  }
  noteSeen(game);
  // The offer may have waited until the last hand was shown.
  const gone = rematch.startTime ? serverTime.time - rematch.startTime : 0;
  const offer = { ...rematch, time: Math.max(1, rematch.time - gone) };
  game.interaction.hideMessage(Ui.MESSAGE_TOURNAMENT_STATE);
  game.interaction.showDialog({
    ...Ui.rematch(options, offer, details, funds, serverTime.runtimeOffset, game.blockingDialogs),
    status,
  });
}

/** Returns the rematch offer if the player can still answer it. */
function openRematch(game: TableCore): Change<'getRematch'> | undefined {
  const { session } = game;
  let offer = session.gameState?.rematch;
  if (offer && session.orders.isOpen('rematch', offer.startTime))
    offer = { ...offer, accepted: [...(offer.accepted ?? []), session.status.mySeat] };
  if (!offer || offer.rejected?.length || !session.offers.isOpen(offer)) return undefined;
  if (!hasAccepted(game, offer) && (rejectsRematches() || !canAffordRematch(session, offer)))
    return undefined;
  return offer;
}

/** Shows the rematch offer again after the table is redrawn. */
export function stateRematch(game: TableCore): void {
  const offer = openRematch(game);
  if (!offer) return;
  game.session.status.rematchAccepted = !!game.session.gameState?.rematch?.accepted?.includes(
    game.session.status.mySeat,
  );
  changeRematch(game, offer);
}

/** Seat -1 means that the answer is for the whole table. */
export function showRematchAnswer(game: TableCore, seat: number, accepted: boolean): void {
  if (rejectsRematches() || !isOpen(game, Ui.DIALOG_REMATCH)) return;
  const { status } = game.session;
  if (seat > -1) {
    if (accepted && seat === status.mySeat) status.rematchAccepted = true;
    game.interaction.updateDialog(
      Ui.DIALOG_REMATCH,
      accepted ? { acceptedSeat: seat } : { rejectedSeat: seat },
    );
    return;
  }
  if (!accepted) NetworkServices.networks.followTable(undefined);
  game.interaction.updateDialog(Ui.DIALOG_REMATCH, { time: TIME_SHORT });
  toast(game, 'info', accepted ? '{locale|STR_DLG_REMATCH_STARTED}' : '{locale|STR_DLG_REMATCH_CANCELED}');
}

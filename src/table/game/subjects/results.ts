// The end of a player's tournament: the result, or the offer of a rematch.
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

/** A table that the player doesn't look at keeps the result until he does. */
function noteSeen(game: TableCore): void {
  if (game.sounds.active) game.session.unseenResult = undefined;
}

/** It came while the player was in the lobby or at another table; the seat may be somebody else's by now. */
export function showUnseenResult(game: TableCore): void {
  const { unseenResult } = game.session;
  if (!unseenResult || !game.sounds.active) return;
  // The offer tells the place, too.
  if (openRematch(game)) noteSeen(game);
  else changeTournamentPlayerRanked(game, unseenResult, true);
}

/** Another player's place only refreshes a result that is showing. */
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

/** A result stays until the player closes it; the time to enter again may end before. */
export function refreshReentry(game: TableCore): void {
  if (isOpen(game, Ui.DIALOG_TOURNAMENT_RESULT))
    game.interaction.updateDialog(Ui.DIALOG_TOURNAMENT_RESULT, { registersLate: registersLate(game) });
}

/** Then it is paid as well. */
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

/** An offer that is still open. */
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

/** A table that is drawn anew asks again. */
export function stateRematch(game: TableCore): void {
  const offer = openRematch(game);
  if (!offer) return;
  game.session.status.rematchAccepted = !!game.session.gameState?.rematch?.accepted?.includes(
    game.session.status.mySeat,
  );
  changeRematch(game, offer);
}

/** The seat -1 answers for the whole table. */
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

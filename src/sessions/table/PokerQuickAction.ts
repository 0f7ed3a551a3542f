/*
 * Answers a turn for the player where a pre-action or a setting already decides it. `tryFastFold`
 * handles only the fast fold. `makeSpeedAction` tries sitting out first, then an all-in, and then
 * looks up each offered name in a table of answers built from the pre-action and the settings. An
 * answer of false leaves that offer to the player. Both methods return the name of what was sent,
 * so that the caller knows whether the turn still needs the player.
 */
import { BigMath } from '../../core/math/BigMath';
import { AppSettings } from '../../core/settings/AppSettings';
import { OnServerSettings } from '../../core/settings/OnServerSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { GameTypes } from '../../net/vocabulary/tables/GameTypes';
import { PokerActions as A } from '../../net/vocabulary/views/PokerActions';
import type { SessionOptions } from './SessionOptions';
import { ActionsConstants as C } from './state/ActionsConstants';
import type { ActionsStates } from './state/ActionsStates';
import type { PokerBets } from './state/PokerBets';
import type { TableAction } from './state/records';
import type { TableRequests } from './TableRequests';

/** Sends the answer to an offered action. False if the player must decide. */
type Answer = (() => unknown) | false;

/** The player's pre-action, and the turns that the settings answer without asking. */
export class PokerQuickAction {
  action = '';
  /** The amount for which the action was chosen. If the amount changes, the choice is void. */
  amount = 0;

  /**
   * `makeSpeedAction` doesn't call this, so a pre-action stays in force until the caller clears
   * it.
   */
  clear(): void {
    this.action = '';
    this.amount = 0;
  }

  /** Folds immediately at a fast-fold table if the player chose "check/fold" and can't check for free. */
  tryFastFold(offered: readonly TableAction[], requests: TableRequests): string {
    const has = (action: string) => offered.some(({ name }) => name === action);
    if (this.action !== A.AB_CHECK_FOLD || has(A.AB_CHECK) || !has(A.AB_FAST_FOLD)) return '';
    // Cleared before the fold goes out, so that the same choice can't also answer a later turn.
    this.clear();
    requests.actionFold();
    return A.AB_FOLD;
  }

  /** Sends the player's pre-action or a choice of their settings. Returns its name, or '' if nothing was sent. */
  makeSpeedAction(
    offered: readonly TableAction[],
    states: ActionsStates,
    bets: PokerBets,
    requests: TableRequests,
    options: SessionOptions,
    gameType: string,
  ): string {
    const names = offered.map(({ name }) => name);
    // Sitting out or leaving comes before any pre-action. A stopped table gets two requests, first
    // the sit-out and then the leave.
    if (names.includes(A.AB_SIT_OUT) && (options.stopThisTable || options.shouldSitOutOnBlinds())) {
      requests.actionSitOut();
      if (!options.stopThisTable) return A.AB_SIT_OUT;
      requests.actionLeaveTable();
      return A.MB_LEAVE_TABLE;
    }
    // The call amount has priority: with a call of 50 and a raise of 200, a call of 50 is sent.
    // The amount stored with the choice isn't compared.
    if (this.action === A.AB_ALL_IN) {
      if (bets.call) requests.actionCall(bets.call);
      else if (bets.raise) requests.actionRaise(bets.raise);
      // If both amounts are 0, nothing is sent, and the settings below aren't tried.
      return bets.call || bets.raise ? A.AB_ALL_IN : '';
    }

    // `chosen` compares amounts with ===, so a sum such as 0.30000000000000004 must become 0.3
    // first. This changes the caller's `bets`.
    bets.raise = BigMath.round(bets.raise, 4);
    const answers = {
      ...this.chosen(names, bets, requests),
      ...bySettings(names, states, bets, requests, gameType),
    };
    // `PostBlind` and `SkipBlind` can hold the same function. The set makes sure that it is called
    // only once.
    const sent = new Set<Answer>();
    let made = '';
    for (const name of names) {
      // The names come from the offer, so inherited ones such as "toString" must not count as
      // answers.
      const answer = Object.hasOwn(answers, name) && answers[name];
      if (!answer) continue;
      if (!sent.has(answer)) answer();
      sent.add(answer);
      // Different answers can all go out in one turn, and the last name is returned.
      // `PostBigBlind` followed by `PostAnte` returns "PostAnte".
      made = name;
    }
    return made;
  }

  private chosen(names: readonly string[], bets: PokerBets, requests: TableRequests): Record<string, Answer> {
    const is = (...actions: string[]) => actions.includes(this.action);
    // A call chosen at 20 no longer matches when `bets.call` has become 40, so the player decides
    // again.
    const isFor = (action: string, amount: number) => is(action) && this.amount === amount;
    const raiseAny = is(A.AB_RAISE_ANY);
    // "Raise any" falls back to a call only without an offered raise. Otherwise the loop would
    // send both a raise and a call.
    const call =
      isFor(A.AB_CALL, bets.call) || is(A.AB_CALL_ANY) || (raiseAny && !names.includes(A.AB_RAISE));
    // The keys must equal the offered names. Check/fold gives an answer for `Fold` only if no
    // check is offered, for the same reason as above.
    return {
      Bet: (isFor(A.AB_BET, bets.bet) || raiseAny) && (() => requests.actionBet(bets.bet)),
      Raise: (isFor(A.AB_RAISE, bets.raise) || raiseAny) && (() => requests.actionRaise(bets.raise)),
      Check: is(A.AB_CHECK, A.AB_CHECK_FOLD, A.AB_CALL_ANY) && requests.actionCheck,
      Fold: (is(A.AB_FOLD) || (is(A.AB_CHECK_FOLD) && !names.includes(A.AB_CHECK))) && requests.actionFold,
      Call: call && (() => requests.actionCall(bets.call)),
      ChangeCards: is(A.AB_CHANGE_CARDS) && (() => requests.actionChangeCards(bets.selectedCards)),
      Hit: is(A.AB_HIT) && requests.actionHit,
      Stand: is(A.AB_STAND) && requests.actionStand,
      Pass: is(A.AB_PASS) && requests.actionPass,
      Pack: is(A.AB_PACK) && requests.actionPack,
      Open: isFor(A.AB_OPEN, bets.open) && (() => requests.actionOpen(bets.open)),
    };
  }
}

function bySettings(
  names: readonly string[],
  states: ActionsStates,
  { post, dead, ante, straddle, skipStraddle, skipDead }: PokerBets,
  requests: TableRequests,
  gameType: string,
): Record<string, Answer> {
  const { TABLE_ALWAYS_ACCEPT, TABLE_ASK_NEVER, TABLE_INSURANCE_ASK } = PokerSettings;
  // Negative values count as playing too.
  const playing = states.getGameSetting(C.GS_SIT_OUT) <= 0;
  // The wish to wait counts only if waiting is offered. Otherwise `posts` stays true and the
  // blinds are posted.
  const waits = names.includes(A.AB_WAIT_BB) && states.getGameSetting(C.GS_WAIT_BB) > 0;
  const posts = playing && !waits;
  // A skip is ruled out when a post is among the offers, because the loop could send both.
  const maySkip = posts && !names.some(name => A.SP_POSTS.includes(name));

  const answer = AppSettings.string(OnServerSettings.TABLE_STRADDLE_RESTRADDLE_ASK);
  const seka = gameType === GameTypes.SEKA21;
  // `STOPPA` posts without a look at the straddle setting, but only while the player isn't sitting
  // out.
  const postsBlind = seka ? answer === TABLE_ALWAYS_ACCEPT : gameType === GameTypes.STOPPA && playing;
  const skipBlind = seka && answer === TABLE_ASK_NEVER && maySkip && requests.actionSkipBlind;

  // Below 0, the general setting decides, and it can only accept. 0 skips if `maySkip` allows it,
  // and a positive value leaves the choice to the player.
  const askStraddle = states.getGameSetting(C.GS_ASK_STRADDLE);
  const straddleBy = (accept: TableRequests['actionPostStraddle'], skip: typeof accept): Answer =>
    askStraddle < 0
      ? answer === TABLE_ALWAYS_ACCEPT && (() => accept(straddle, dead))
      : askStraddle === 0 && maySkip && (() => skip(skipStraddle, skipDead));

  const askInsurance = states.getGameSetting(C.GS_ASK_ALL_IN_CASHOUT);
  // The table's own value comes first: 0 gives true and 1 gives false. Only a negative value falls
  // back to the general setting.
  const uninsured =
    askInsurance < 0 ? AppSettings.string(TABLE_INSURANCE_ASK) === TABLE_ASK_NEVER : !askInsurance;

  // The ante depends on `playing`, not on `posts`, so it is paid even while the player waits for
  // the big blind.
  return {
    Muck: states.getGameSetting(C.GS_AUTO_MUCK) > 0 && requests.actionMuck,
    WaitForBigBlind: waits && (() => requests.actionWaitForBigBlind(true)),
    PostBigBlind: posts && (() => requests.actionPostBigBlind(post, dead, ante)),
    PostSmallBlind: posts && (() => requests.actionPostSmallBlind(post, ante)),
    PostOverBlind: posts && (() => requests.actionPostOverBlind(post, dead)),
    PostBlind: postsBlind ? () => requests.actionPostBlind(post) : skipBlind,
    SkipBlind: skipBlind,
    PostStraddle: straddleBy(requests.actionPostStraddle, requests.actionSkipStraddle),
    PostRestraddle: straddleBy(requests.actionPostReStraddle, requests.actionSkipReStraddle),
    BuyInsurance: uninsured && (() => requests.actionBuyInsurance(false)),
    PostAnte: playing && (() => requests.actionPostAnte(post)),
  };
}

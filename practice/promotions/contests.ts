/*
 * Answers the lobby's requests about contests: the list, the details, the lottery tickets and
 * registration. The contests and the results of house players are constants, while the player's
 * own result is read from the account's efforts. Each list or details request builds the standings
 * anew by merging the two and sorting them, so a place is never stored and follows the latest
 * hand. Registration is the only thing changed here, and it decides whether the player appears in
 * the ranking of the hand contest.
 */
import type { Account } from '../accounts/Account';
import { FACE_WALLET } from '../accounts/wallets';
import { PEOPLE } from '../house/people';
import { Refusal } from '../Refusal';
import { HIGH } from '../rules/made';
import type { Answers, Session } from '../sockets/Session';
import { escape, xml } from '../xml';

/**
 * One contest of each type. The results of house players are fixed. The player's own results come from the
 * tables.
 */
interface Contest {
  id: string;
  name: string;
  /**
   * Decides how players are ranked, whether the player has a result at all, and which extra
   * sections the details contain.
   */
  type: 'MISSION_BASED' | 'HHB' | 'LOTTERY' | 'CASH_DROP' | 'CASH_DROP_V2';
  /** The number of days until the end. Negative if the contest is over. */
  days: number;
  /** The prizes from the first place down, in dollars. */
  prizes: readonly number[];
  /** The number of other players. */
  players: number;
  /** True if players must register. Otherwise, everybody takes part. */
  registers?: boolean;
  /**
   * May contain markup such as bold text, so it is escaped before it goes into the description
   * element.
   */
  about: string;
}

const DAY = 86_400_000;

/**
 * Each contest needs at least one prize, because the prize pool is summed without a starting
 * value. A contest of type HHB can't have more players than there are entries in HANDS.
 */
const CONTESTS: readonly Contest[] = [
  {
    id: 'race',
    name: 'Spring Race',
    type: 'MISSION_BASED',
    days: 3,
    prizes: [1500, 900, 600, 400, 300, 250, 200, 150, 120, 100, 80, 80, 80, 80, 80, 80],
    players: 99,
    about: 'Complete <b>missions</b> at any cash table to earn points.<br/>The top 16 share the prize pool.',
  },
  {
    id: 'hands',
    name: 'Hand of the Week',
    type: 'HHB',
    days: 5,
    prizes: [250, 150, 100],
    players: 6,
    registers: true,
    about: 'The best hands at showdown this week win prizes.',
  },
  {
    id: 'lottery',
    name: 'Lucky Draw',
    type: 'LOTTERY',
    days: 9,
    prizes: [600, 300, 100],
    players: 3,
    about: 'Play 50 hands to get a ticket. Three winning tickets are drawn each week.',
  },
  {
    id: 'rain',
    name: 'Golden Rain',
    type: 'CASH_DROP_V2',
    days: 12,
    prizes: [120, 80, 60, 40],
    players: 4,
    about: 'From time to time, there is a cash drop at one of the tables.',
  },
  {
    id: 'winter',
    name: 'Winter Drop',
    type: 'CASH_DROP',
    days: -6,
    prizes: [400, 250, 150],
    players: 3,
    about: 'Three players who played during the holidays were drawn as winners.',
  },
];

/**
 * One hand for each house player in the hand contest, by index and from best to worst.
 */
const HANDS = [
  'as ks qs js ts',
  '9h 8h 7h 6h 5h',
  'kd kc ks kh 2c',
  '7d 7c 7s 7h ad',
  'ad ac as qh qd',
  'jd jc js 4h 4d',
];
const LOTTERY_PRIZES = ['A weekend trip', 'A chip case', 'A card guard'];
const SERIES = 'LD';

/**
 * The start of the current UTC day in milliseconds. Dates built on it stay the same in every
 * answer until the day changes.
 */
const today = () => Date.now() - (Date.now() % DAY);
/**
 * Takes whole units of money, not cents. Without a prize it returns false, so a place below the
 * last prize gets no money element.
 */
const money = (amount: number | undefined) =>
  !!amount && xml('Money', { type: 'CASH', wallet: FACE_WALLET, amount });
/** A row of the leaderboard. */
interface Standing {
  nickname: string;
  me?: boolean;
  points: number;
  hhbCards?: string;
}

/**
 * The player's fixed points in the finished drop. The house players have 9876, 9288 and fewer, so
 * 9500 gives place 2 and the prize of 250.
 */
const WINTER_DROP = 9_500;

/**
 * Returns the player's own result, or `undefined` if the contest has no ranking or the player is not
 * registered.
 */
function effortIn({ id, type }: Contest, account: Account): Standing | undefined {
  const { points, best } = account.efforts;
  const own = { nickname: account.nickname, me: true };
  if (type === 'MISSION_BASED') return { ...own, points };
  // The points stay 0 because this contest is ranked by cards. Registration matters only here; the
  // other types don't check it.
  if (type === 'HHB' && account.contests.has(id)) return { ...own, points: 0, hhbCards: best.join(' ') };
  return type === 'CASH_DROP' ? { ...own, points: WINTER_DROP } : undefined;
}

/**
 * A negative result puts the first player ahead, so higher scores come first. If either player has
 * no cards yet, points decide: the player's 0 then falls behind every house player, which means
 * place 7 of 7 in the hand contest.
 */
const better = (a: Standing, b: Standing) =>
  a.hhbCards && b.hhbCards
    ? HIGH.score(b.hhbCards.split(' ')) - HIGH.score(a.hhbCards.split(' '))
    : b.points - a.points;

function standingsOf(contest: Contest, account: Account): Standing[] {
  // Names repeat once the house runs out of people, so later ones get their index as a suffix to
  // stay distinct. Points shrink by 6% per player, from 9876 for the first to 25 for the 99th. The
  // part that falls by one each time keeps them strictly decreasing even where rounding gives
  // equal numbers.
  const others = Array.from({ length: contest.players }, (_, at) => ({
    nickname: `${PEOPLE[at % PEOPLE.length]!.nickname}${at < PEOPLE.length ? '' : at}`,
    points: Math.round(10_400 * 0.94 ** (at + 1)) + 100 - at,
    ...(contest.type === 'HHB' && { hhbCards: HANDS[at]! }),
  }));
  const own = effortIn(contest, account);
  // The sort is stable and the player is added last, so the player ranks below a house player with
  // equal points.
  return (own ? [...others, own] : others).toSorted(better);
}

/** Returns a player's result with their place, starting at 1. */
const result = ({ points, hhbCards }: Standing, at: number) => ({ place: at + 1, points, hhbCards });

/**
 * Every request that names a contest goes through here, so a missing or unknown id ends in a
 * refusal.
 */
function find(id: string | undefined): Contest {
  const contest = CONTESTS.find(each => each.id === id);
  if (!contest) throw new Refusal('030', 'There is no such contest.');
  return contest;
}

function summary({ id, name, type, days, prizes, registers }: Contest, account: Account) {
  // Used only if the contest requires registration. The others report that none is needed,
  // whatever the account holds.
  const registration = account.contests.has(id) ? 'REGISTERED' : 'REGISTRATION_AVAILABLE';
  return {
    id,
    name,
    type,
    status: days < 0 ? 'COMPLETED' : 'ACTIVE',
    registrationStatus: registers ? registration : 'REGISTRATION_NOT_REQUIRED',
    endDate: today() + days * DAY,
    drawDate: type === 'LOTTERY' ? today() + days * DAY : undefined,
    prizePool: prizes.reduce((sum, prize) => sum + prize),
    prizeWallet: FACE_WALLET,
    ...(type === 'CASH_DROP_V2' && { nextDrop: 100, nextDropWallet: FACE_WALLET }),
  };
}

const leaderboard = ({ type, prizes }: Contest, standings: readonly Standing[]) =>
  standings.map((standing, at) => {
    const { nickname, me = false } = standing;
    // Lottery places win objects with a ticket number, such as LD-7310 and LD-7727 for the first
    // two. Other contests pay money by place, and places beyond the prize list get no prizes
    // element.
    const prize =
      type === 'LOTTERY'
        ? xml('OfflinePrize', {
            comment: LOTTERY_PRIZES[at],
            ticket: `${SERIES}-${7310 + at * 417}`,
            drawDate: today() - DAY,
          })
        : money(prizes[at]);
    return xml('Player', { nickname, me, ...result(standing, at) }, prize && xml('Prizes', {}, prize));
  });

/**
 * The same function lists open and finished missions, chosen by the flag. Progress is capped at
 * the maximum, because the counted value may run past it. A finished mission counts as one hit and
 * contributes its whole prize to the points.
 */
const missions = (element: string, { efforts }: Account, finished: boolean) =>
  xml(
    element,
    {},
    efforts.missions
      .filter(({ done }) => done === finished)
      .map(({ name, description, value, most, prize }) =>
        xml('Mission', {
          name,
          description,
          progressValue: Math.min(value, most),
          progressMax: most,
          status: finished ? 'COMPLETED' : 'ACTIVE',
          hitPrize: prize,
          hits: Number(finished),
          sumPoints: finished ? prize : 0,
        }),
      ),
  );

/** Returns the player's lottery tickets, latest first. */
const ticketsOf = ({ efforts }: Account) =>
  Array.from({ length: 6 + Math.floor(efforts.hands / 50) }, (_, at) => `${SERIES}-${1204 + at * 263}`);

function details(contest: Contest, account: Account): string {
  const { type, prizes, days, about } = contest;
  const standings = standingsOf(contest, account);
  // This is -1 if the player isn't ranked. The prize lookup then finds nothing, and the result
  // element below is left out.
  const own = standings.findIndex(({ me }) => me);
  const won = xml(days < 0 ? 'PaidPrizes' : 'UnpaidPrizes', {}, money(prizes[own]));
  const drops = prizes.map((prize, at) =>
    xml('DropHistory', { prize, prizeWallet: FACE_WALLET, players: at + 1, date: today() - at * DAY }),
  );
  // Lottery players are never ranked, so their single result element holds the number of tickets
  // instead of a place: 120 hands give 6 + 2 = 8 tickets.
  return xml(
    'ContestDetails',
    { ...summary(contest, account), topListSize: standings.length },
    xml('Description', {}, escape(about)),
    own >= 0 && xml('MyResults', result(standings[own]!, own), won),
    type === 'LOTTERY' && xml('MyResults', { points: ticketsOf(account).length }),
    xml('Players', {}, leaderboard(contest, standings)),
    type === 'MISSION_BASED' && [
      missions('ActiveMissions', account, false),
      missions('CompletedMissions', account, true),
    ],
    type === 'CASH_DROP_V2' && xml('History', {}, drops),
  );
}

export const CONTEST_ANSWERS: Answers<Session> = {
  GetContests: ({ account }) =>
    xml(
      'Contests',
      {},
      CONTESTS.map(contest => {
        const standings = standingsOf(contest, account);
        const own = standings.findIndex(({ me }) => me);
        // An unranked player has the index -1, which matches no prize, so the contest is reported
        // as outside the prizes.
        return xml(
          'Contest',
          { ...summary(contest, account), inPrizes: !!contest.prizes[own] },
          own >= 0 && xml('Achievement', result(standings[own]!, own)),
        );
      }),
    ),
  GetContestDetails: ({ account }, { attributes }) => details(find(attributes.id), account),
  // The tickets are the same for any contest id; the id only sets the draw date. Issue dates go
  // back one day per ticket.
  GetMyLotteryTickets: ({ account }, { attributes: { id } }) =>
    xml(
      'MyLotteryTickets',
      { id },
      ticketsOf(account).map((number, at) =>
        xml('LotteryTicket', {
          number,
          issueDate: today() - at * DAY,
          drawDate: today() + find(id).days * DAY,
        }),
      ),
    ),
  // An unknown id is refused before anything changes. For a contest that is over, the answer says
  // that the player isn't registered, and the account stays as it was.
  RegisterInContest: ({ account }, { attributes }) => {
    const { id, days } = find(attributes.id);
    if (days > 0) account.contests.add(id);
    return xml('RegisteredInContest', { id, registered: days > 0 });
  },
  OpenContestBySettings: (_, { attributes }) =>
    xml('OpenContestList', { selectedId: find(attributes.id).id }),
};

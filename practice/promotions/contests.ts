import type { Account } from '../accounts/Account';
import { FACE_WALLET } from '../accounts/wallets';
import { PEOPLE } from '../house/people';
import { Refusal } from '../Refusal';
import type { Answers, Session } from '../sockets/Session';
import { escape, xml } from '../xml';

/** One contest of each kind. Their standings are made up, and stay as they are. */
interface Contest {
  id: string;
  name: string;
  type: 'MISSION_BASED' | 'HHB' | 'LOTTERY' | 'CASH_DROP' | 'CASH_DROP_V2';
  /** Until its end; below 0 it is over. */
  days: number;
  /** Of the first places, in dollars. */
  prizes: readonly number[];
  players: number;
  /** The player's. Without one the player has to register, and begins last. */
  place?: number;
  about: string;
}

const DAY = 86_400_000;

const CONTESTS: readonly Contest[] = [
  {
    id: 'race',
    name: 'Spring Race',
    type: 'MISSION_BASED',
    days: 3,
    prizes: [1500, 900, 600, 400, 300, 250, 200, 150, 120, 100, 80, 80, 80, 80, 80, 80],
    players: 100,
    place: 7,
    about:
      'Complete <b>missions</b> at any cash table to collect points.<br/>The best sixteen share the prize pool.',
  },
  {
    id: 'hands',
    name: 'Hand of the Week',
    type: 'HHB',
    days: 5,
    prizes: [250, 150, 100],
    players: 6,
    about: 'The best hands shown down this week win.',
  },
  {
    id: 'lottery',
    name: 'Lucky Draw',
    type: 'LOTTERY',
    days: 9,
    prizes: [600, 300, 100],
    players: 3,
    place: 0,
    about: 'Every fifty hands bring a ticket. Three are drawn each week.',
  },
  {
    id: 'rain',
    name: 'Golden Rain',
    type: 'CASH_DROP_V2',
    days: 12,
    prizes: [120, 80, 60, 40],
    players: 4,
    place: 0,
    about: 'Now and then money rains on one of the tables.',
  },
  {
    id: 'winter',
    name: 'Winter Drop',
    type: 'CASH_DROP',
    days: -6,
    prizes: [400, 250, 150],
    players: 3,
    place: 2,
    about: 'Three of all who played in the holidays were drawn.',
  },
];

const MISSIONS = [
  ['Marathon', 'Play 500 hands.', 320, 500],
  ['Pocket rockets', 'Win five pots with a pair of aces.', 2, 5],
  ['Explorer', 'Play three different games.', 3, 3],
] as const;

const HANDS = [
  'as ks qs js ts',
  '9h 8h 7h 6h 5h',
  'kd kc ks kh 2c',
  '7d 7c 7s 7h ad',
  'ad ac as qh qd',
  'jd jc js 4h 4d',
  '5d 5c 5s 2h 2d',
];
const LOTTERY_PRIZES = ['A weekend trip', 'A chip case', 'A card guard'];
const SERIES = 'LD';

const today = () => Date.now() - (Date.now() % DAY);
const money = (amount: number | undefined) =>
  !!amount && xml('Money', { type: 'CASH', wallet: FACE_WALLET, amount });
const pointsAt = (place: number) => Math.round(10_400 * 0.94 ** place) + 101 - place;
const placeOf = ({ id, place, players }: Contest, account: Account) =>
  place ?? (account.contests.has(id) ? players + 1 : 0);

function find(id: string | undefined): Contest {
  const contest = CONTESTS.find(each => each.id === id);
  if (!contest) throw new Refusal('030', 'There is no such contest.');
  return contest;
}

function summary({ id, name, type, days, prizes, place }: Contest, account: Account) {
  const registration = account.contests.has(id) ? 'REGISTERED' : 'REGISTRATION_AVAILABLE';
  return {
    id,
    name,
    type,
    status: days < 0 ? 'COMPLETED' : 'ACTIVE',
    registrationStatus: place === undefined ? registration : 'REGISTRATION_NOT_REQUIRED',
    endDate: today() + days * DAY,
    drawDate: type === 'LOTTERY' ? today() + days * DAY : undefined,
    prizePool: prizes.reduce((sum, prize) => sum + prize),
    prizeWallet: FACE_WALLET,
    ...(type === 'CASH_DROP_V2' && { nextDrop: 100, nextDropWallet: FACE_WALLET }),
  };
}

const standing = ({ type }: Contest, place: number) => ({
  place,
  points: pointsAt(place),
  hhbCards: type === 'HHB' ? HANDS[place - 1] : undefined,
});

function leaderboard(contest: Contest, account: Account): string[] {
  const own = placeOf(contest, account);
  return Array.from({ length: Math.max(contest.players, own) }, (_, at) => {
    const me = at + 1 === own;
    const nickname = me
      ? account.nickname
      : `${PEOPLE[at % PEOPLE.length]!.nickname}${at < PEOPLE.length ? '' : at}`;
    const prize =
      contest.type === 'LOTTERY'
        ? xml('OfflinePrize', {
            comment: LOTTERY_PRIZES[at],
            ticket: `${SERIES}-${7310 + at * 417}`,
            drawDate: today() - DAY,
          })
        : money(contest.prizes[at]);
    return xml('Player', { nickname, me, ...standing(contest, at + 1) }, prize && xml('Prizes', {}, prize));
  });
}

const missions = (element: string, done: boolean) =>
  xml(
    element,
    {},
    MISSIONS.filter(([, , value, most]) => value >= most === done).map(
      ([name, description, progressValue, progressMax]) =>
        xml('Mission', {
          name,
          description,
          progressValue,
          progressMax,
          status: done ? 'COMPLETED' : 'ACTIVE',
          hitPrize: 500,
          hits: Number(done),
          sumPoints: done ? 500 : 0,
        }),
    ),
  );

const TICKETS = Array.from({ length: 12 }, (_, at) => `${SERIES}-${1204 + at * 263}`);

function details(contest: Contest, account: Account): string {
  const { type, prizes, players, days, about } = contest;
  const place = placeOf(contest, account);
  const won = xml(days < 0 ? 'PaidPrizes' : 'UnpaidPrizes', {}, money(prizes[place - 1]));
  const drops = prizes.map((prize, at) =>
    xml('DropHistory', { prize, prizeWallet: FACE_WALLET, players: at + 1, date: today() - at * DAY }),
  );
  return xml(
    'ContestDetails',
    { ...summary(contest, account), topListSize: players },
    xml('Description', {}, escape(about)),
    place > 0 && xml('MyResults', standing(contest, place), won),
    type === 'LOTTERY' && xml('MyResults', { points: TICKETS.length }),
    xml('Players', {}, leaderboard(contest, account)),
    type === 'MISSION_BASED' && [missions('ActiveMissions', false), missions('CompletedMissions', true)],
    type === 'CASH_DROP_V2' && xml('History', {}, drops),
  );
}

export const CONTEST_ANSWERS: Answers<Session> = {
  GetContests: ({ account }) =>
    xml(
      'Contests',
      {},
      CONTESTS.map(contest => {
        const place = placeOf(contest, account);
        const achievement = place > 0 && xml('Achievement', standing(contest, place));
        return xml(
          'Contest',
          { ...summary(contest, account), inPrizes: !!contest.prizes[place - 1] },
          achievement,
        );
      }),
    ),
  GetContestDetails: ({ account }, { attributes }) => details(find(attributes.id), account),
  GetMyLotteryTickets: (_, { attributes: { id } }) =>
    xml(
      'MyLotteryTickets',
      { id },
      TICKETS.map((number, at) =>
        xml('LotteryTicket', {
          number,
          issueDate: today() - at * DAY,
          drawDate: today() + find(id).days * DAY,
        }),
      ),
    ),
  RegisterInContest: ({ account }, { attributes }) => {
    const { id, days } = find(attributes.id);
    if (days > 0) account.contests.add(id);
    return xml('RegisteredInContest', { id, registered: days > 0 });
  },
  OpenContestBySettings: (_, { attributes }) =>
    xml('OpenContestList', { selectedId: find(attributes.id).id }),
};

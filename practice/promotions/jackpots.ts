import { PEOPLE } from '../house/people';
import { type Cents, toAmount } from '../money';
import type { Answers, Session } from '../sockets/Session';
import { JACKPOT, jackpotXml } from '../table/jackpot';
import { xml } from '../xml';

const bannerColor = '#F5C451';
const HOUR = 3_600_000;
const SINCE = Date.now();

/** Returns a jackpot that grows by `step` cents every ten seconds, as if other players contributed. */
const grown = (start: Cents, step: Cents) =>
  toAmount(start + step * Math.floor((Date.now() - SINCE) / 10_000));

const bounty = () => ({
  id: 'j3',
  name: 'Treasure Jackpot',
  amount: grown(845_00, 40),
  wallet: 'USD',
  bannerColor,
});
const windfall = () => ({
  id: 'j2',
  name: 'Rainbow Jackpot',
  amount: grown(3120_50, 110),
  wallet: 'USD',
  bannerColor,
});
const badBeat = ({ world }: Session) => jackpotXml(world, { id: JACKPOT.id, bannerColor });

export const bountyJackpotXml = (): string => xml('BountyJackpot', bounty());

const win = (element: string, at: number, amount: number) => {
  const [{ nickname, avatar }, busted] = [PEOPLE[at]!, PEOPLE[at + 5]!];
  return xml(element, {
    nickname,
    avatar,
    busted: busted.nickname,
    tournament: 'Bounty night',
    amount,
    date: SINCE - (at * 7 + 1) * HOUR,
  });
};

const pools = (wallet: string) =>
  xml(
    'WalletBuyInsSettings',
    { wallet },
    xml('BuyInsSetting', { minBuyIn: 0.01, maxBuyIn: 5, pool: 100 }),
    xml('BuyInsSetting', { minBuyIn: 5, maxBuyIn: 20, pool: 250 }),
    xml('BuyInsSetting', { minBuyIn: 20, pool: wallet === 'USD' ? 495 : 450 }),
  );

const PRIZES = [
  { prizePercent: 50, frequency: 5 },
  { prizePercent: 10, frequency: 25 },
  { prizePercent: 2, frequency: 70 },
];

/**
 * Returns the details of the bounty jackpot. The other jackpots have none, so the client gets only their id.
 */
export const informationXml = (id: string | undefined, more: object = {}): string =>
  id === bounty().id
    ? xml(
        'BountyJackpotInformation',
        { ...bounty(), chancePercent: 2.5, ...more },
        win('BigWin', 4, 412.5),
        xml(
          'RecentWins',
          {},
          [16.9, 84.5, 9.2].map((amount, at) => win('Win', at, amount)),
        ),
        xml('BuyInsSettings', {}, ['USD', 'EUR'].map(pools)),
        xml(
          'PrizeSettings',
          {},
          PRIZES.map(prize => xml('PrizeSetting', prize)),
        ),
      )
    : '';

const ABOUT: Record<string, string> = {
  [JACKPOT.id]: 'The Thunder Jackpot pays out at table Aquila when a flush or better loses.',
  j2: 'The Rainbow Jackpot can be won when a windfall draws the highest multiplier.',
};

/**
 * Returns the text about other jackpots as a message, because the client has a dialog only for bounty
 * jackpots. Each message needs a new id. An alert would stay in the header.
 */
const aboutXml = (id: string) =>
  xml('NotificationMessage', { id: `about-${id}-${Date.now()}` }, xml('Text', {}, ABOUT[id]));

export const JACKPOT_ANSWERS: Answers<Session> = {
  GetBadBeatJackpot: badBeat,
  GetAllBadBeatJackpots: session => xml('BadBeatJackpots', {}, badBeat(session)),
  GetAllTournamentJackpots: () => xml('TournamentJackpots', {}, xml('TournamentJackpot', windfall())),
  GetAllBountyJackpots: () => xml('BountyJackpots', {}, bountyJackpotXml()),
  GetBountyJackpotInformation: (_, { attributes: { id = '' } }) =>
    informationXml(id) || (Object.hasOwn(ABOUT, id) ? aboutXml(id) : xml('BountyJackpotInformation', { id })),
};

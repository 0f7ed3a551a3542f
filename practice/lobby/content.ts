/*
 * Holds the lobby's fixed content and writes it into messages. News is chosen by type and dated
 * from the time that the caller passes in, then written as XML for the lobby or as objects for the
 * web service. Lists of attributes become tags, which go into the appearance message together with
 * tile pictures and colours. Short rows of texts become the descriptions of playing styles. All of
 * it is constant, so the same arguments give the same result.
 */
import { PEOPLE } from '../house/people';
import { escape, xml } from '../xml';
import { TABLES } from './games';

/** Content that the operator of a site would write: pictures, news and tags. */

export const SYSTEM_AVATARS = [
  { id: 'no-avatar', imageId: 'avatar-nobody', status: 'APPROVED', systemType: 'NO_AVATAR' },
  { id: 'anonymous', imageId: 'avatar-anonymous', status: 'APPROVED', systemType: 'ANONYMOUS' },
];

/**
 * Follows the order of the house players, one picture for each. A new person there adds a picture
 * here, and nothing removes duplicates.
 */
export const AVATARS: readonly string[] = PEOPLE.map(({ avatar }) => avatar);

/**
 * Banners have an image and leave the text empty, while text news has no image. Both formats use
 * the same type, so the image is optional.
 */
interface News {
  id: string;
  type: string;
  format: 'BANNER' | 'TEXT';
  image?: string;
  text: string;
  /** The link that opens when the player taps the banner. */
  link?: string;
}

/**
 * The order sets the dates: of the chosen news, the first is the latest. The jackpot link is
 * worked out while the module loads. It takes the first table with a jackpot fee, now Aquila with
 * the id 1023, and loading fails if no table has one.
 */
const NEWS: readonly News[] = [
  {
    id: 'tournaments',
    type: 'LOBBY_HEADER_NEWS',
    format: 'BANNER',
    image: 'news-tournaments',
    text: '',
    link: '/go/tournament?stid=2005-settings',
  },
  {
    id: 'jackpot',
    type: 'LOBBY_HEADER_NEWS',
    format: 'BANNER',
    image: 'news-jackpot',
    text: '',
    link: `/go/table?id=${TABLES.find(({ jackpotFee }) => jackpotFee)!.id}`,
  },
  {
    id: 'contests',
    type: 'LOBBY_HEADER_NEWS',
    format: 'BANNER',
    image: 'news-contests',
    text: '',
    link: '/go/contest',
  },
  { id: 'n2', type: 'PLAYERS', format: 'TEXT', text: 'Carina is a euro table, Ursa is for play money.' },
  { id: 'n3', type: 'PLAYERS', format: 'TEXT', text: 'The Evening Star now pays more places.' },
  { id: 'bonus', type: 'MOBILE_LOGIN_SCREEN', format: 'BANNER', image: 'welcome-bonus', text: '' },
  { id: 'games', type: 'MOBILE_LOGIN_SCREEN', format: 'BANNER', image: 'welcome-games', text: '' },
  { id: 'n5', type: 'DESKTOP_LOGIN_SCREEN', format: 'BANNER', image: 'banner-tables', text: '' },
];

/**
 * A day in milliseconds. Taking the remainder off the current time gives midnight UTC, and each
 * later item is one day older. The position is counted after filtering, so the date of an item
 * depends on the request: n2 has today's date if only PLAYERS is asked for, but is three days old
 * in the full list.
 */
const DAY = 86_400_000;

/** Returns news of the given types, latest first. Without types, returns all. */
const newsOf = (types: readonly string[], now: number) =>
  NEWS.filter(({ type }) => types.length === 0 || types.includes(type)).map((news, at) => ({
    ...news,
    time: now - (now % DAY) - at * DAY,
  }));

/** Returns the news in the format of the lobby. */
export const newsList = (types: readonly string[], now: number): string =>
  xml(
    'NewsList',
    {},
    newsOf(types, now).map(({ id, type, format, image, text, time, link }) =>
      xml(
        'News',
        { id, newsType: type, format, imageId: image, time, bannerLink: link },
        xml('ShortText', {}, escape(text)),
      ),
    ),
  );

/** Returns the news in the format of the web service. */
export const newsItems = (types: readonly string[], now: number): object[] =>
  newsOf(types, now).map(({ id, type, format, image, text, time }) => ({
    id,
    type,
    format,
    time: new Date(time).toISOString(),
    content: format === 'BANNER' ? { imageId: image, targetUrl: '' } : { shortText: text },
  }));

/**
 * The key is the id that goes into the message, followed by the label and the icon without its
 * "tag-" prefix. The order here is the order in the message.
 */
const TABLE_ATTRIBUTES = {
  PASSWORD: ['Password', 'key-fill'],
  ANTE: ['Ante', 'coins-fill'],
  STRADDLE: ['Straddle', 'barbell-fill'],
  CAP: ['Cap', 'gauge-fill'],
  RUN_IT_TWICE: ['Run it twice', 'number-two-bold'],
  RUN_IT_THREE_TIMES: ['Run it three times', 'number-three-bold'],
  ALL_IN_CASHOUT: ['All-in cash out', 'shield-check-fill'],
  BOMB_POT: ['Bomb pots', 'bomb-fill'],
  BURN_CARDS: ['Burn card', 'fire-fill'],
  BAD_BEAT_JACKPOT: ['Jackpot', 'crown-fill'],
  ANONYMOUS: ['Anonymous', 'detective-fill'],
  ALL_IN_OR_FOLD: ['All-in or fold', 'rocket-launch-fill'],
  FLIPOUT: ['Flip-out', 'dice-five-fill'],
  BOOST: ['Fast fold', 'fast-forward-fill'],
};

/**
 * Has the same form as the list for tables. PASSWORD and BOOST are in both with the same label and
 * icon, so change them together.
 */
const TOURNAMENT_ATTRIBUTES = {
  PASSWORD: ['Password', 'key-fill'],
  RE_ENTRY: ['Re-entry', 'arrow-u-up-left-bold'],
  MULTI_ENTRY: ['Multi-entry', 'stack-fill'],
  REBUY: ['Rebuys', 'arrows-clockwise-bold'],
  KNOCKOUT: ['Bounty', 'crosshair-bold'],
  BOUNTY_JACKPOT: ['Bounty jackpot', 'crown-fill'],
  SATELLITE: ['Satellite', 'ticket-fill'],
  DEAL_MAKING: ['Deal making', 'handshake-fill'],
  GTD: ['Guaranteed', 'trophy-fill'],
  TIME_LIMITED: ['Time limit', 'alarm-fill'],
  BOOST: ['Fast fold', 'fast-forward-fill'],
};

/**
 * Turns ANTE: ['Ante', 'coins-fill'] into a tag with the id ANTE, the name Ante and the icon
 * tag-coins-fill.
 */
const tagsOf = (attributes: Record<string, string[]>) =>
  Object.entries(attributes).map(([id, [name, icon]]) => xml('Tag', { id, name, icon: `tag-${icon}` }));

/** Tags of tables. An id that starts with "&name_" replaces the table's name with a picture. */
const TABLE_TAGS = [
  { id: 'beginners', icon: 'tag-plant-fill' },
  { id: 'fast', icon: 'tag-timer-fill' },
  { id: 'deep', icon: 'tag-anchor-simple-fill' },
  { id: '&name_fornax', icon: 'title-fornax' },
  { id: '&name_aquila', icon: 'title-aquila' },
];

/** Tags of windfalls, with the picture that each shows on the tile. */
export const TILE_IMAGES = {
  tile_quick: 'prize-quick',
  tile_classic: 'prize-classic',
  tile_big: 'prize-big',
};

/** Returns the icons and colours that the lobby uses for special tables. */
export function clientAppearance(): string {
  // These tags are used twice below, in the filter and in the list of attributes. Building them
  // once keeps the two the same.
  const attributes = tagsOf(TABLE_ATTRIBUTES);
  const tournamentAttributes = tagsOf(TOURNAMENT_ATTRIBUTES);
  // The order of the table tags, tiles and attributes follows the constants above. A table tag has
  // no label of its own, so its id also serves as its name.
  return xml(
    'ClientAppearanceConfig',
    { levelsVisibility: 'PLAYERS_CHOICE' },
    // The colour marks the player's own games, which are always at the top of the list.
    xml('MyGames', { backgroundColor: '#35d0a5', pinTable: 'SOFT_PIN', pinTournament: 'SOFT_PIN' }),
    xml(
      'MediaStorage',
      {},
      ['bustedKo', 'bustedNonKo'].map(id => xml('Animation', { id, fileId: 'busted-cross' })),
      xml('Animation', { id: 'bombPot', fileId: 'bomb-pot' }),
    ),
    xml(
      'GamesFilter',
      {},
      xml('ShowTableAttributes', {}, attributes),
      xml('ShowTournamentAttributes', {}, tournamentAttributes),
    ),
    xml(
      'TileImages',
      {},
      Object.entries(TILE_IMAGES).map(([name, icon]) => xml('TileImageTag', { name, icon })),
    ),
    xml('TableAttributes', {}, attributes),
    xml('TournamentAttributes', {}, tournamentAttributes),
    xml(
      'TablesTags',
      {},
      TABLE_TAGS.map(tag => xml('Tag', { ...tag, name: tag.id })),
    ),
  );
}

/**
 * Luck entries name their long text differently from the others. Both texts are escaped here, so
 * callers pass them plain, but the attributes go on as they are. An empty short text adds no
 * shortDescription element.
 */
const described = (element: string, attributes: Record<string, string | undefined>, text = '', short = '') =>
  xml(
    element,
    attributes,
    xml(element === 'Luck' ? 'description' : 'fullDescription', {}, escape(text)),
    short && xml('shortDescription', {}, escape(short)),
  );

/**
 * Takes the element first, so that the result can be passed straight to map. One icon serves
 * mobile and desktop: 'rock' becomes icon-rock for both. The rows for luck have no fourth part,
 * and the undefined value then falls back to the empty default of described.
 */
const pictured =
  (element: string) =>
  ([name, icon, text, short]: string[]) =>
    described(element, { name, mobileIcon: `icon-${icon}`, desktopIcon: `icon-${icon}` }, text, short);

/** Returns the texts for playing styles. Their order matches the indexes that the tables send. */
export const hudConfig = (): string =>
  xml(
    'HudConfig',
    {},
    xml(
      'GameStyles',
      {},
      [
        ['Turtle', 'turtle', 'Plays only the very best hands.', 'very tight'],
        ['Rock', 'rock', 'Plays few hands and rarely raises.', 'tight, passive'],
        ['Shark', 'shark', 'Plays few hands, but aggressively.', 'tight, aggressive'],
        ['Caller', 'telephone', 'Calls too often and rarely folds.', 'loose, passive'],
        ['Maniac', 'tornado', 'Bets and raises with anything.', 'loose, aggressive'],
      ].map(pictured('GameStyle')),
    ),
    xml(
      'Aggressions',
      { mobileIcon: 'icon-fire', desktopIcon: 'icon-fire' },
      described('Aggression', { name: 'Passive', color: '4FA3E0' }, 'Prefers calling to betting.'),
      described('Aggression', { name: 'Balanced', color: '5CC489' }, 'Mixes calls and bets.'),
      described('Aggression', { name: 'Aggressive', color: 'E5564B' }, 'Prefers betting to calling.'),
    ),
    xml(
      'Lucks',
      {},
      [
        ['Lucky', 'four-leaf-clover', 'Is winning at this table.'],
        ['Even', 'balance-scale', 'Is about even at this table.'],
        ['Unlucky', 'cloud-with-rain', 'Is losing at this table.'],
      ].map(pictured('Luck')),
    ),
  );

// The lobby and everything around the tables.
import { card } from '../kit/cards.mjs';
import { buttonStates, flat, pill } from '../kit/controls.mjs';
import { atlas } from '../kit/packs.mjs';
import { border, circle, group, icon, path, rect } from '../kit/shapes.mjs';
import { draw, numbered } from '../kit/skins.mjs';
import { bonus } from './bonus.mjs';
import { bonusScenes } from './bonusScenes.mjs';
import { home } from './home.mjs';
import { clans } from './clans.mjs';
import { lobby } from './lobby.mjs';
import { strip } from './strip.mjs';
import { tournament } from './tournament.mjs';

/** The entries of the bar at the bottom, pale until they are chosen. */
const navigation = {
  Home: 'house-fill',
  Cash: 'spade-fill',
  SitAndGo: 'timer-fill',
  Tournaments: 'crown-simple-fill',
  Windfall: 'sparkle-fill',
  Clans: 'shield-star-fill',
  More: 'dots-three-circle-fill',
};
const navigationIcon = name => {
  const tinted = fill => draw(44, 44, icon(`ph:${name}`, 0, 0, 44, { fill }));
  return buttonStates({
    up: tinted('$dim'),
    down: tinted('$text'),
    disabled: tinted('$line'),
    selected: tinted('$gold'),
    selectedDown: tinted('$gold2'),
    selectedDisabled: tinted('$gold@50'),
  });
};

/** The stripe at the left of a row tells the kind of game. */
const marks = ['$mint', '$sky', '$gold', '$coral', '#9a7bf0', '$dim'];
const mark = fill => draw(7, 24, rect(0, 0, 7, 24, 3.5, { fill }), { slice: { y: [8, 16] } });

/** Banners: a wide gradient that stretches, and art that stands on its right side. */
const banner = colours =>
  draw(
    336,
    116,
    rect(0, 0, 336, 116, 28, { fill: `linear(120, ${colours.join(', ')})` }) +
      border(0, 0, 336, 116, 28, 2, { stroke: '#ffffff1f' }),
    { slice: [30, 30, 30, 30] },
  );
const tilted = (body, x, y, angle, w) =>
  group(group(body, { filter: 'shadow(0 5 12 #00000090)' }), {
    transform: `translate(${x} ${y}) rotate(${angle} ${w / 2} ${w * 0.7})`,
  });
const aces = draw(
  236,
  206,
  tilted(card('A', 'h', 110), 30, 22, -12, 110) + tilted(card('A', 's', 110), 102, 28, 9, 110),
);
const cup = draw(
  206,
  206,
  circle(103, 103, 84, { fill: 'radial(.5 .5 .5, #f5c45166, #f5c45100)' }) +
    icon('ph:trophy-fill', 33, 33, 140, { fill: 'linear(#ffe39a, #d99a2b)' }),
);
const bolt = draw(
  206,
  206,
  circle(103, 103, 84, { fill: 'radial(.5 .5 .5, #5aa9ff66, #5aa9ff00)' }) +
    icon('ph:lightning-fill', 33, 33, 140, { fill: 'linear(#ffffff, #8cc4ff)' }),
);

const head = 'M52 58a20 20 0 1 0 0-40a20 20 0 0 0 0 40ZM14 104c2-24 17-38 38-38s36 14 38 38Z';

export default {
  com: [
    atlas('LobbyLists', lobby),
    atlas('TournamentLobby', tournament),
    atlas('Home', home),
    atlas('BonusScenes', bonusScenes),
    atlas('Clans', clans),
    atlas('Strip', strip),
    atlas('Lobby', {
      navBar: draw(
        4,
        158,
        rect(0, 0, 4, 158, 0, { fill: '#0a0f1cf2' }) + rect(0, 0, 4, 2, 0, { fill: '#22304f' }),
        {
          slice: { x: [1, 3], y: [4, 150] },
        },
      ),
      // The same, where the bar stands at the side.
      sideBar: draw(
        144,
        4,
        rect(0, 0, 144, 4, 0, { fill: '#0a0f1cf2' }) + rect(142, 0, 2, 4, 0, { fill: '#22304f' }),
        { slice: { x: [4, 138], y: [1, 3] } },
      ),
      ...Object.fromEntries(
        Object.entries(navigation).map(([key, name]) => [`nav${key}`, navigationIcon(name)]),
      ),
      rowMark: numbered(marks.map(mark)),

      bannerViolet: banner(['#4a2a8a', '#b1416f 60%', '#f39a4a']),
      bannerMint: banner(['#0d5650', '#1b9e82 60%', '#8fdc8a']),
      bannerSky: banner(['#1b2f6b', '#2f6fd6 60%', '#6fd0e8']),
      bannerNight: banner(['#1b2640', '#33456a 60%', '#5b6f9f']),
      bannerArtAces: aces,
      bannerArtCup: cup,
      bannerArtBolt: bolt,
      bannerButton: pill(48, '#00000055'),

      avatarEmpty: draw(
        104,
        104,
        '<clipPath id="disc"><circle cx="52" cy="52" r="52"/></clipPath>' +
          group(
            rect(0, 0, 104, 104, 0, { fill: 'linear(#3b4f7d, #22304f)' }) + path(head, { fill: '#8fa3cf' }),
            {
              'clip-path': 'url(#disc)',
            },
          ),
      ),
      avatarBorder: draw(92, 92, circle(46, 46, 44, { fill: 'none', stroke: '$gold', 'stroke-width': 4 })),

      ...bonus,
      bgMiniCard: flat('linear(#ffffff, #e6eaf3)', { radius: 5, height: 34 }),
      bgMiniCardJoker: flat('linear(#fff3d1, #f3d48a)', { radius: 5, height: 34 }),
    }),
  ],
};

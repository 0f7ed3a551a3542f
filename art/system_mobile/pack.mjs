// The controls that all screens use.
import { buttonStates, faces, flat, pill, raised } from '../kit/controls.mjs';
import { atlas } from '../kit/packs.mjs';
import { components } from './components.mjs';
import { buttons } from './buttons.mjs';
import { choices } from './choices.mjs';
import { frame } from './frame.mjs';
import { fonts } from './fonts.mjs';
import { grid } from './grid.mjs';
import { icons } from './icons.mjs';
import { login } from './login.mjs';
import { menu } from './menu.mjs';
import { menuScreens } from './menuScreens.mjs';
import { lists } from './lists.mjs';
import { noteMarks } from './noteMarks.mjs';
import { payments } from './payments.mjs';
import { popouts } from './popouts.mjs';
import { results } from './results.mjs';
import { inputs } from './inputs.mjs';
import { selectors } from './selectors.mjs';
import { shell } from './shell.mjs';

/**
 * Collects the skins of this folder into the list under com: first the bitmap fonts, then the
 * atlases for icons, menu screens, results and controls. The skins are built while the imported
 * modules load, so this object only groups them by atlas. Controls merges many modules with a few
 * skins that are defined here, namely pill, segment, segmentBg and plate. All of them share one
 * set of keys, and a later entry replaces an earlier one with the same name, so a new skin needs a
 * name that no other module in that atlas uses.
 */
export default {
  com: [
    ...fonts,
    atlas('Icons', icons),
    atlas('MenuScreens', menuScreens),
    atlas('Results', results),
    atlas('Controls', {
      ...components,
      ...buttons,
      ...choices,
      ...noteMarks,
      ...frame,
      pill: buttonStates({
        up: pill(56, '$panel'),
        over: pill(56, '#202d4c'),
        down: pill(56, '$panel2'),
        disabled: pill(56, '$panel@40'),
        selected: pill(56, '$gold'),
        selectedDown: pill(56, '$gold2'),
        selectedDisabled: pill(56, '$gold@40'),
      }),
      segment: buttonStates({
        up: flat('#ffffff00', { radius: 16 }),
        down: flat('#ffffff14', { radius: 16 }),
        disabled: flat('#ffffff00', { radius: 16 }),
        selected: flat('linear(#43557f, #2d3c60)', { radius: 16 }),
        selectedDown: flat('#2d3c60', { radius: 16 }),
        selectedDisabled: flat('#2d3c6066', { radius: 16 }),
      }),
      segmentBg: flat('$deep', { stroke: '#2b3b5f', radius: 20 }),

      ...inputs,
      ...shell,
      ...login,
      ...menu,

      ...lists,
      ...payments,
      ...grid,
      ...selectors,
      ...popouts,

      plate: raised(faces.action, { radius: 18, height: 78, edge: 0 }),
    }),
  ],
};

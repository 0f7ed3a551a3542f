// The flags of countries, in the order of the settings' list.
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { rect } from '../kit/shapes.mjs';
import { draw, numbered } from '../kit/skins.mjs';

/**
 * The path is relative to this module, so the working directory does not matter.
 */
const countries = readFileSync(
  new URL('../../resources/configs/com/settingi.countries.xml', import.meta.url),
  'utf8',
);
/**
 * ES modules have no built-in "require", so this one finds the installed flag-icons package.
 */
const { resolve } = createRequire(import.meta.url);

function flag(letters) {
  const picture = readFileSync(resolve(`flag-icons/flags/4x3/${letters.toLowerCase()}.svg`), 'base64');
  return draw(
    32,
    24,
    `<clipPath id="corners">${rect(0, 0, 32, 24, 4)}</clipPath>` +
      `<image width="32" height="24" clip-path="url(#corners)" href="data:image/svg+xml;base64,${picture}"/>`,
  );
}

/**
 * Frames follow the matches in the XML, so reordering countries there reorders the flags.
 */
export const flags = {
  skinFlags: numbered([...countries.matchAll(/"STR_COUNTRY_(\w\w)"/g)].map(([, letters]) => flag(letters))),
};

// The client's colours. Drawings use them as "$gold" or, with an opacity in percent, as "$gold@50". Control
// styles and text colour styles use the same names.
export const palette = {
  ink: '#0b1120',
  ink2: '#131c31',
  deep: '#0e1628',
  panel: '#1b2640',
  panel2: '#25334f',
  edge: '#283759',
  line: '#33456a',
  text: '#f3f6fc',
  pale: '#c9d6f2',
  dim: '#93a3c2',
  gold: '#f5c451',
  gold2: '#d99a2b',
  onGold: '#3a2600',
  mint: '#35d0a5',
  mint2: '#1b9e82',
  onMint: '#06261f',
  coral: '#ff6f61',
  sky: '#5aa9ff',
  felt: '#16806f',
  felt2: '#0a4743',
  // Backgrounds for icons and texts in the status colours.
  goldTint: '#3b2b12',
  mintTint: '#103538',
  coralTint: '#3f1d26',
  skyTint: '#152e56',
  suitBlack: '#1a2233',
  suitRed: '#e0334c',
  suitGreen: '#168a4e',
  suitBlue: '#2476e5',
};

const withOpacity = (hex, percent) =>
  hex +
  Math.round((percent * 255) / 100)
    .toString(16)
    .padStart(2, '0');

/** Replaces the names of colours with their values. */
export const paint = text =>
  text.replace(/\$([a-zA-Z]\w*)(?:@(\d+))?/g, (_, name, percent) => {
    if (!(name in palette)) throw new Error(`No colour "${name}" in the palette`);
    return percent === undefined ? palette[name] : withOpacity(palette[name], Number(percent));
  });

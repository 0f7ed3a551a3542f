// The entries of a pack. A file art/<pack>/pack.mjs exports `{ <theme>: [entries] }`. Configuration and texts
// in resources/<pack> are added automatically.

/**
 * Skins that share texture pages. By default, each picture is drawn twice: with one pixel per layout unit,
 * and with two pixels for sharper screens. The second one has the same name with "-x2". `ratios` changes
 * this.
 */
export const atlas = (id, skins, options = {}) => ({ kind: 'atlas', id, skins, ...options });

/** A large picture with its own file. Its id is also its skin name. */
export const image = (id, picture, options = {}) => ({ kind: 'image', id, picture, ...options });

/** A vector drawing. The client renders it in the size that it needs. */
export const vector = (id, picture) => ({ kind: 'vector', id, picture });

export const json = (id, data) => ({ kind: 'json', id, data });

/** XML from a script. It is merged with the files of the same id in resources/<pack>. */
export const part = (id, text) => ({ kind: 'part', id, text });

/** A sound with its notes: `{ notes, loudness, room, length }`. See tools/packs/sound.mjs. */
export const sound = (id, score, type = 'sound') => ({ kind: 'sound', id, score, type });

export const bitmapFont = (id, face, size, characters) => ({
  kind: 'bitmapFont',
  id,
  face,
  size,
  characters,
});

/** Pictures inside texts: icon names by symbol id. */
export const emoticons = (size, symbols) => ({ kind: 'emoticons', id: `emoticons_${size}`, size, symbols });

/** A distance field font, which is sharp at every size. */
export const msdfFont = (id, face, characters) => ({ kind: 'msdfFont', id, face, characters });

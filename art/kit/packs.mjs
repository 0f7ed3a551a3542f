// What a pack is made of. A file art/<pack>/pack.mjs exports `{ <theme>: [entries] }`; configuration and locale
// tables that lie in resources/<pack> join them by themselves.

/**
 * Skins that share texture pages. Pictures are drawn once for screens of one pixel to a scene unit and once more,
 * under the same names with "-x2", for sharper ones; `ratios` changes that.
 */
export const atlas = (id, skins, options = {}) => ({ kind: 'atlas', id, skins, ...options });

/** One large picture with a file of its own; its id is its skin name. */
export const image = (id, picture, options = {}) => ({ kind: 'image', id, picture, ...options });

/** A drawing that stays one: the client draws it in the size it needs. */
export const vector = (id, picture) => ({ kind: 'vector', id, picture });

export const json = (id, data) => ({ kind: 'json', id, data });

/** XML that a script writes: it joins the files of that id in resources/<pack> as one more part. */
export const part = (id, text) => ({ kind: 'part', id, text });

/** A score, see tools/packs/sound.mjs: `{ notes, loudness, room, length }`. */
export const sound = (id, score, type = 'sound') => ({ kind: 'sound', id, score, type });

/** A bitmap font of one face and size. */
export const bitmapFont = (id, face, size, characters) => ({
  kind: 'bitmapFont',
  id,
  face,
  size,
  characters,
});

/** Pictures inside texts: symbol id to icon name. */
export const emoticons = (size, symbols) => ({ kind: 'emoticons', id: `emoticons_${size}`, size, symbols });

/** A font of distance fields, sharp at every size. */
export const msdfFont = (id, face, characters) => ({ kind: 'msdfFont', id, face, characters });

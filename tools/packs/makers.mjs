// The makers for all kinds of pack entries. Each one returns its files and their entry in the pack's
// description. For some types, the client adds the file extension, so their names have none.
import sharp from 'sharp';
import { makeAtlas } from './atlas.mjs';
import { bitmapFont, emoticons, msdfFont } from './glyphs.mjs';
import { sound } from './sound.mjs';
import { toPixels, toSvg } from './svg.mjs';

const SHARP = '-x2';

/**
 * True if the skin also gets a version with twice the pixels. Skeletons and skins with their own scales do
 * not.
 */
const doubles = skin =>
  skin.group ? skin.skins.flat().every(doubles) : ['simple', 'clip', 'scalable'].includes(skin.type);

async function atlas({ id, skins, ratios = [1, 2], upload }, theme, folder) {
  const variants = ratios.map(ratio => {
    const twice = ratio === 2 && ratios.length > 1;
    const list = twice ? Object.entries(skins).filter(([, skin]) => doubles(skin)) : Object.entries(skins);
    const suffix = twice ? SHARP : '';
    return {
      id: id + suffix,
      theme,
      ratio,
      upload,
      skins: Object.fromEntries(list.map(([name, skin]) => [name + suffix, skin])),
    };
  });
  return Promise.all(
    variants
      .filter(variant => Object.keys(variant.skins).length > 0)
      .map(async variant => {
        const { pages, description } = await makeAtlas(variant, folder);
        const name = `atlas_${variant.id.toLowerCase()}`;
        const files = { [`${name}.json`]: JSON.stringify(description) };
        const entry = { name, type: 'atlas', id: variant.id };
        if (pages.length > 1) {
          entry.atlasesCount = pages.length;
          pages.forEach((page, index) => (files[`${name}_${index}.png`] = page));
        } else files[`${name}.png`] = pages[0];
        return { files, entry };
      }),
  );
}

/**
 * Makes a picture. Use `lossless` for wide gradients: the files are smaller and have no visible artefacts.
 */
async function image({ id, picture, ratios = [1, 2], quality = 92, lossless = false }, _theme, folder) {
  return Promise.all(
    ratios.map(async ratio => {
      const { data, width, height } = await toPixels(picture, ratio, folder);
      const full = id + (ratio === 2 && ratios.length > 1 ? SHARP : '');
      const bytes = await sharp(data, { raw: { width, height, channels: 4 } })
        .webp({ quality, lossless, alphaQuality: 95, smartSubsample: true, preset: 'picture', effort: 5 })
        .toBuffer();
      return { files: { [`${full}.webp`]: bytes }, entry: { name: `${full}.webp`, type: 'image', id: full } };
    }),
  );
}

const vector = ({ id, picture }) => [
  { files: { [`${id}.svg`]: toSvg(picture) }, entry: { name: id, type: 'vectorImage', id } },
];

const json = ({ id, data }) => [
  { files: { [`${id}.json`]: JSON.stringify(data) }, entry: { name: id, type: 'json', id } },
];

export const makers = { atlas, image, vector, json, bitmapFont, emoticons, msdfFont, sound };

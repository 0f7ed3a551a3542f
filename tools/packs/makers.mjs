// One maker for each kind of pack entry. A maker returns the files it made and how the pack description lists
// them; the client adds the extensions of some types itself, so their names have none.
import sharp from 'sharp';
import { makeAtlas } from './atlas.mjs';
import { bitmapFont, emoticons, msdfFont } from './glyphs.mjs';
import { sound } from './sound.mjs';
import { toPixels, toSvg } from './svg.mjs';

const SHARP = '-x2';

/** Skins that have a variant with twice the pixels. Skeletons and skins with scales of their own do not. */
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

/** Wide soft gradients are smaller, and show no stains, when nothing is lost: `lossless`. */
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

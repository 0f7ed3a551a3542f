// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { BitmapFonts } from '../fonts/BitmapFonts';
import { TextStyleConstant } from '../fonts/TextStyleConstant';
import { ImageResource } from '../packs/ImageResource';
import { ResourceManager } from '../packs/ResourceManager';
import { registerBitmapFonts } from './registerBitmapFonts';

test('registers the font sheets from the settings that are loaded', () => {
  // The sheets f_thin_22 and emoticons_50 are absent, which causes two of the errors expected
  // below.
  const sheets = ['f_bold_20', 'f_bold_22', 'f_thin_20', 'f_thin_30', 'emoticons_34'].map(id => {
    const source = document.createElement('canvas');
    const xmlFontData = document.implementation.createHTMLDocument(id);
    return [id, Object.assign(new ImageResource('image'), { source, xmlFontData })] as const;
  });
  ResourceManager.onLoadingComplete(new Map([['com', new Map(sheets)]]));
  // These sizes apply to nodes without fontSizes of their own, or with a faulty list.
  vi.spyOn(BitmapFonts, 'fontSizes', 'get').mockReturnValue([20, 22]);
  vi.spyOn(BitmapFonts, 'emoticonSizes', 'get').mockReturnValue([34, 50]);
  const fonts = vi.spyOn(BitmapFonts, 'registerFonts').mockImplementation(() => {});
  const emoticons = vi.spyOn(BitmapFonts, 'registerEmoticons').mockImplementation(() => {});
  const error = vi.spyOn(QVLog, 'error').mockImplementation(() => {});

  // The id 'f-1' is cut to 'f', so the first node looks for f_bold_20, f_bold_22, f_thin_20 and
  // f_thin_22. The list '30||22' has an empty part, so font H falls back to 20 and 22. The last
  // node is skipped, because one emoticon node was already handled.
  registerBitmapFonts([
    { $: { id: 'f-1', name: 'F', style: 'bold|thin' } },
    { $: { id: 'f', name: 'G', style: 'thin', fontSizes: '30', simple: 'true' } },
    { $: { id: 'f', name: 'H', style: 'bold', fontSizes: '30||22' } },
    { $: { id: 'none', name: 'N', style: 'bold', fontSizes: '20' } },
    { $: { id: 'emoticons' } },
    { $: { id: 'emoticons2' } },
  ]);
  const { BOLD, REGULAR } = TextStyleConstant;
  // Font F keeps its three sheets although the fourth is missing. Font N has no sheet at all and
  // is not registered.
  expect(fonts.mock.calls.map(([name, sizes, styles, , , simple]) => [name, sizes, styles, simple])).toEqual([
    ['F', [20, 22, 20], [BOLD, BOLD, REGULAR], false],
    ['G', [30], [REGULAR], true],
    ['H', [20, 22], [BOLD, BOLD], false],
  ]);
  expect(emoticons.mock.calls.map(([sizes]) => sizes)).toEqual([[34]]);
  // The errors follow the order of the nodes. Each missing sheet is reported separately.
  expect(error.mock.calls.map(([message]) => message)).toEqual([
    '[skins][core] Font f_thin_22 not found!',
    "[skins][core] Error in custom font sizes for 'H' font. Default font sizes will be used instead.",
    '[skins][core] Font none_bold_20 not found!',
    '[skins][core] Emoticons emoticons_50 not found!',
  ]);
});

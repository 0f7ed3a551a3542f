// Checks references. The name of an attribute decides what its value refers to.
import { COMMON, type Content } from './Content';
import type { Attribute, Place, Tag } from './Tag';

/** True if the value is known only at runtime, for example a parameter or a template. */
export const isOpen = (value: string): boolean =>
  value === '' || /^#|[${}]|^(true|false|null|none)$/.test(value);

/** Matches complete text keys, but not keys that the code extends. */
export const LOCALE_KEY = /(?<![A-Z\d_])(STR_[A-Z\d_]*[A-Z\d])(?![\w]|\$\{|\[|\{)/g;
const MODIFIERS = /_(COLON|LOWERCASE|UPPERCASE|FIRSTCAPITAL|TITLECASE|BREAKSPACES|INDENT)/g;

export function checkLocaleKey(content: Content, key: string, place: Place): void {
  for (const part of key.replace(MODIFIERS, '').split('_SLASH_')) {
    const variants = [part, `${part}_MOBILE`, part.replace('_MOBILE', '')];
    if (!variants.some(name => content.has('locale key', COMMON, name)))
      content.miss('locale key', part, place);
  }
}

/** Checks a skin. Some controls add the names of their parts to it. */
function checkSkin(content: Content, theme: string, { value, ...place }: Attribute): void {
  const isStem = (skin: string) => skin.startsWith(value) && /^[A-Z\d_]/.test(skin.slice(value.length));
  if (content.has('skin', theme, value) || content.namesOf('skin').some(isStem)) return;
  content.miss('skin', value, place);
}

function checkFormat(content: Content, theme: string, { value, ...place }: Attribute): void {
  if (!content.has(value.includes('.') ? 'format' : 'format style', theme, value))
    content.miss('format', value, place);
}

type Check = (content: Content, theme: string, attribute: Attribute) => void;

const simply =
  (kind: 'sound' | 'textStyle' | 'colorStyle' | 'filtersStyle' | 'layout' | 'dialog'): Check =>
  (content, theme, attribute) =>
    content.require(kind, theme, attribute.value, attribute);

/** Checks a layout, which may have a version for each orientation. */
const checkLayout: Check = (content, theme, attribute) => {
  const { value } = attribute;
  const names = content.has('layout', theme, `${value}Portrait`) ? [`${value}Landscape`] : [value];
  for (const name of names) content.require('layout', theme, name, attribute);
};

const CHECKS: readonly [RegExp, Check][] = [
  [/^(skin|icon)$|[a-z](Skin|Icon)$/, checkSkin],
  [/^format$/, checkFormat],
  [/^textStyle$/, simply('textStyle')],
  [/^colorStyle$/, simply('colorStyle')],
  [/^filtersStyle$/, simply('filtersStyle')],
  [/^sound(Id)?$|[a-z]Sound$/, simply('sound')],
  [/^layoutId$/, checkLayout],
  [/^dialog(Id)?$/, simply('dialog')],
];

/** Checks the skins, formats, sounds, dialogs and text keys in an element's attributes. */
export function checkReferences(
  content: Content,
  theme: string,
  tag: Pick<Tag, 'settings'>,
  except: readonly string[] = [],
): void {
  for (const attribute of tag.settings()) {
    const { name, value } = attribute;
    for (const key of value.match(LOCALE_KEY) ?? []) checkLocaleKey(content, key, attribute);
    if (isOpen(value) || except.includes(name) || !Number.isNaN(Number(value))) continue;
    const check = CHECKS.find(([pattern]) => pattern.test(name))?.[1];
    for (const part of value.split('|')) if (part) check?.(content, theme, { ...attribute, value: part });
  }
}

/** Checks the style of a control. Skips styles that the code uses by name. */
export function checkStyle(content: Content, theme: string, tag: Tag): void {
  const style = tag.attribute('style');
  if (style && !isOpen(style.value) && !content.code.literals.has(style.value))
    content.require('style', theme, style.value, style);
}

import { checkBuilds, checkControls, checkLayouts, checkMade } from './builds';
import { COMMON, Content, type Kind } from './Content';
import { checkDescriptions } from './descriptions';
import { LayoutChecker } from './layouts';
import { checkLocaleKey, checkReferences, LOCALE_KEY } from './references';
import type { Sources } from './sources';

/** Patterns for names in the code, by kind, with the files to search. */
const NAMED_BY_CODE: readonly [Kind, RegExp, RegExp?][] = [
  ['build', /ObjectBuilder\.build\([^,()]+,[^,()]+,\s*'(\w+)'\s*\)/g],
  ['layout', /new TreeLayout\(\s*'(\w+)',/g],
  ['component', /createComponent\(\s*'(\w+)'\s*[,)]/g],
  ['sound', /'(sound[A-Z]\w*)'/g, /PokerSounds/],
  ['dialog', /'(Dialog[A-Z]\w*)'/g, /InteractionIds/],
];

/** Keys without a text: an example in a comment, and beginnings of keys that a formatter completes. */
export const NO_KEYS: readonly string[] = ['STR_ALERT_TOOK', 'STR_WITHOUT_FORMS', 'STR_MESSAGE_PLAYER_TAKES'];

function checkSettings(content: Content): void {
  for (const { tag } of content.list('settingi', 'interaction/*')) {
    const animation = tag.attribute('animation');
    if (animation) content.require('animation', COMMON, animation.value, animation);
    const isBuilt =
      content.has('class', COMMON, tag.get('new')) || content.has('component', COMMON, tag.get('component'));
    if (isBuilt || !content.sources.planned.includes(tag.get('id'))) checkMade(content, COMMON, tag);
  }
  for (const { tag: group } of content.list('settingi', '*')) {
    // These are names of player settings, for example "format" and "sound".
    if (group.name !== 'interaction')
      for (const tag of group.all()) checkReferences(content, COMMON, tag, ['format', 'sound']);
  }
  for (const { theme, tag } of content.list('config', 'formats/style/format'))
    checkReferences(content, theme, tag);
  for (const { theme, tag: group } of content.list('config', 'configs')) {
    for (const tag of group.all()) checkReferences(content, theme, tag);
  }
}

function checkCode(content: Content): void {
  for (const [kind, pattern, where] of NAMED_BY_CODE) {
    for (const found of content.code.find(pattern, where)) {
      if (!content.sources.planned.includes(found.value)) content.require(kind, COMMON, found.value, found);
    }
  }
  for (const found of content.code.find(LOCALE_KEY)) {
    if (!NO_KEYS.includes(found.value)) checkLocaleKey(content, found.value, found);
  }
}

/** Returns all undefined names and duplicate definitions, as "file:line: message". */
export function checkContent(sources: Sources): string[] {
  const content = new Content(sources);
  // Skip the checks if a file can't be read, because its definitions would be missing.
  if (content.isWhole) {
    const layouts = new LayoutChecker(content);
    for (const check of [
      checkBuilds,
      checkLayouts,
      checkControls,
      checkDescriptions,
      checkSettings,
      checkCode,
    ])
      check(content, layouts);
  }
  const sorted = content.faults.toSorted((a, b) => a.file.localeCompare(b.file) || a.line - b.line);
  return [...new Set(sorted.map(({ file, line, message }) => `${file}:${line}: ${message}`))];
}

/*
 * Builds an index of the names that sheets, English texts, drawings and source code define, and
 * collects faults on the way. The constructor does all the reading, so questions make sense only
 * after it: a sheet may use a name that a later file defines. Names are stored by kind, name and
 * theme, either with `note`, which accepts repetitions, or with `define`, which reports them.
 * Checks can then use `has`, `require` and `list`, and their faults go into the same list as those
 * from reading.
 */
import { BASE_THEMES } from '../packs/sources.mjs';
import { Code } from './Code';
import type { Sources } from './sources';
import { Tag, type Place } from './Tag';

export const COMMON = 'com';

export interface Fault extends Place {
  readonly message: string;
}

export type Kind =
  | 'animation'
  | 'build'
  | 'class'
  | 'colorStyle'
  | 'component'
  | 'constant'
  | 'control style'
  | 'dialog'
  | 'filtersStyle'
  | 'format'
  | 'format style'
  | 'layout'
  | 'locale key'
  | 'skin'
  | 'sound'
  | 'style'
  | 'textStyle';

/** A configuration file. */
export interface Sheet {
  /** The resource that the file is a part of: "config", "components", "settingi" or "styles". */
  readonly id: string;
  readonly theme: string;
  readonly root: Tag;
}

/**
 * Splits a list of names: "a | b" gives "a" and "b". An empty text gives one empty name, not an
 * empty list.
 */
const names = (text: string) => text.split('|').map(name => name.trim());

/** All names that configuration, drawings and texts define, and the errors found so far. */
export class Content {
  readonly faults: Fault[] = [];
  /**
   * Holds the XML files that could be parsed. Configuration inside a drawn entry is indexed too,
   * but gets no sheet, so `list` doesn't find it.
   */
  readonly sheets: Sheet[] = [];
  readonly code: Code;
  /** False if a file could not be read. */
  readonly isWhole: boolean;
  /** The place of each definition, by kind, name and theme. */
  private readonly defined = new Map<Kind, Map<string, Map<string, Place>>>();

  constructor(readonly sources: Sources) {
    this.isWhole = sources.broken.length === 0;
    this.code = new Code(new Map([...sources.files].filter(([file]) => file.startsWith('src/'))));
    // The set of classes has no places, so all of them get the same rough one.
    for (const name of this.code.classes) this.note('class', COMMON, name, { file: 'src', line: 1 });
    for (const { file, error } of sources.broken) this.report({ file, line: 1 }, error);
    for (const [file, text] of sources.files) {
      // An error ends the reading of this file only. Names that it defined before the error stay
      // in the index.
      try {
        if (file.endsWith('.xml')) this.readSheet(file, text);
        if (file.endsWith('.json')) this.readTexts(file, text);
      } catch (error) {
        const [, line = 1, message] = /^(?:.*?:(\d+):\d+: )?(.*)/.exec((error as Error).message)!;
        this.report({ file, line: Number(line) }, message!);
        this.isWhole = false;
      }
    }
    for (const drawn of sources.drawn) this.readDrawn(drawn);
  }

  report({ file, line }: Place, message: string): void {
    this.faults.push({ file, line, message });
  }

  /**
   * True if the name exists in this theme or in the common one. Common configuration is used in every theme,
   * so it may use the names of any theme.
   */
  has(kind: Kind, theme: string, name: string, isStrict = false): boolean {
    const themes = this.defined.get(kind)?.get(name);
    // A theme may also use the names of its base theme. This goes up one step, not through a
    // chain.
    const own = [theme, BASE_THEMES[theme] ?? theme].some(each => themes?.has(each));
    // `isStrict` only matters for the common theme. A name that only one other theme defines is
    // normally enough there, but not in a strict check. A name without any definition fails in
    // both.
    return !!themes && (own || themes.has(COMMON) || (theme === COMMON && !isStrict));
  }

  require(kind: Kind, theme: string, name: string, place: Place, isStrict = false): void {
    if (!this.has(kind, theme, name, isStrict)) this.miss(kind, name, place);
  }

  /**
   * Tells a name that exists nowhere from one that exists in the wrong theme. The second message
   * ends with "here, only in the theme" and the themes that have it.
   */
  miss(kind: Kind, name: string, place: Place): void {
    const themes = [...(this.defined.get(kind)?.get(name)?.keys() ?? [])];
    this.report(
      place,
      `no ${kind} "${name}"${themes.length > 0 ? ` here, only in the theme ${themes.join(', ')}` : ''}`,
    );
  }

  /**
   * Gives each name once, even if several themes define it.
   */
  namesOf(kind: Kind): string[] {
    return [...(this.defined.get(kind)?.keys() ?? [])];
  }

  /** Returns the tags at a path, from all files of a resource. */
  list(id: string, path: string): { theme: string; tag: Tag }[] {
    const sheets = this.sheets.filter(sheet => sheet.id === id);
    return sheets.flatMap(({ theme, root }) => root.list(path).map(tag => ({ theme, tag })));
  }

  /** Adds a name. Returns the place of an earlier definition, if any. */
  private note(kind: Kind, theme: string, name: string, place: Place): Place | undefined {
    const all = this.defined.get(kind) ?? new Map<string, Map<string, Place>>();
    const themes = all.get(name) ?? new Map<string, Place>();
    const earlier = themes.get(theme);
    // The first place wins: a repetition keeps `earlier`, so later reports still point to the
    // first definition. `set` returns its map, which lets one line store new maps on both levels.
    this.defined.set(kind, all.set(name, themes.set(theme, earlier ?? place)));
    return earlier;
  }

  private define(kind: Kind, theme: string, name: string, place: Place): void {
    const earlier = this.note(kind, theme, name, place);
    if (earlier)
      this.report(place, `the ${kind} "${name}" is also defined at ${earlier.file}:${earlier.line}`);
  }

  private readTexts(file: string, text: string): void {
    // Parses the texts of every language, so that broken JSON is reported for all of them, but
    // only the English files define keys.
    const keys = Object.keys(JSON.parse(text));
    if (/\/en\.[^/]*$/.test(file))
      for (const key of keys) this.note('locale key', COMMON, key, { file, line: 1 });
  }

  private readDrawn({ file, theme, entry }: Sources['drawn'][number]): void {
    const place = { file, line: 1 };
    if (entry.kind === 'sound') this.define('sound', theme, entry.id, place);
    if (entry.kind === 'image' || entry.kind === 'vector') this.define('skin', theme, entry.id, place);
    if (entry.kind === 'atlas') {
      // Each deck has an atlas with the same names, so these are not duplicates.
      for (const skin of Object.keys(entry['skins']))
        this[theme === 'localCards' ? 'note' : 'define']('skin', theme, skin, place);
    }
    // A drawn entry can carry its own configuration. It follows the same rules as a sheet, so a
    // name that a sheet of this theme already defines is reported as a duplicate.
    if (entry.kind === 'json' && entry['data'].config)
      this.readConfig(theme, Tag.ofNode('config', entry['data'].config, file));
  }

  private readSheet(file: string, text: string): void {
    // The third part of the path is the theme and the fourth is the file name. For
    // "a/b/red/config.main.xml", the theme is "red" and the id is "config".
    const [, , theme = COMMON, name = ''] = file.split('/');
    const [id, root] = [name.split('.')[0]!, Tag.parse(text, file)];
    this.sheets.push({ id, theme, root });
    if (id === 'config') this.readConfig(theme, root);
    // Components and their formats count as common, whatever the theme of their file.
    if (id === 'components') {
      for (const tag of root.list('component')) {
        this.define('component', COMMON, tag.get('id'), tag);
        this.readFormats(COMMON, tag.get('id'), tag.list('formats/*'));
      }
    }
    if (id === 'styles') {
      for (const kind of ['textStyle', 'colorStyle', 'filtersStyle'] as const) {
        for (const group of root.list(kind)) {
          // The tag's own name is the name of the style. A group without a theme belongs to the
          // common one.
          for (const tag of group.children) this.define(kind, group.get('theme') || COMMON, tag.name, tag);
        }
      }
    }
    // Runs for every sheet, whatever its id.
    for (const kind of ['dialog', 'animation'] as const) {
      // An entry with a permission is a variant of an earlier one and not a duplicate.
      for (const tag of root.list(`interaction/${kind}`))
        this[tag.get('permission') ? 'note' : 'define'](kind, COMMON, tag.get('id'), tag);
    }
  }

  private readConfig(theme: string, root: Tag): void {
    for (const tag of root.list('constants/*')) {
      this.define('constant', theme, tag.get('id'), tag);
      // A constant "box" with the attribute "width" gives "box" and "box.width". A repeated
      // constant was already reported above, so its attributes are only noted.
      for (const { name } of tag.attributes) this.note('constant', theme, `${tag.get('id')}.${name}`, tag);
    }
    for (const kind of ['build', 'layout'] as const) {
      for (const tag of root.list(kind)) this.define(kind, theme, tag.get('id'), tag);
    }
    for (const style of root.list('formats/style')) {
      for (const id of names(style.get('id'))) this.readFormats(theme, id, style.list('format'));
    }
    for (const tag of root.list('styles/control')) {
      for (const style of names(tag.get('style') || 'all')) {
        // Many controls can share a style name, so the name alone may repeat. The pair of class
        // and style must be unique in a theme: "Button | Label" with the style "big" defines
        // "Button big" and "Label big".
        this.note('style', theme, style, tag);
        for (const type of names(tag.get('class')))
          this.define('control style', theme, `${type} ${style}`, tag);
      }
    }
  }

  private readFormats(theme: string, style: string, formats: readonly Tag[]): void {
    for (const tag of formats) {
      // Noted inside the loop, so a style without any format stays undefined.
      this.note('format style', theme, style, tag);
      // In the style "big", the id "title | text" defines "big.title" and "big.text".
      for (const field of names(tag.get('id'))) this.define('format', theme, `${style}.${field}`, tag);
    }
  }
}

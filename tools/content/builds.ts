// Checks builds, the layouts of their elements, and control styles.
import { COMMON, type Content } from './Content';
import { checkData } from './descriptions';
import type { LayoutChecker } from './layouts';
import { checkReferences, checkStyle } from './references';
import type { Tag } from './Tag';

const VALUE_TYPES = ['number', 'boolean', 'string', 'XML'];

/** Returns the id without its orientation. A screen's build and layouts share this part of the id. */
const stemOf = (id: string) => id.replace(/[_-]?(Portrait|Landscape)$/i, '');
const turnOf = (id: string) => id.slice(stemOf(id).length);
const basesOf = (build: Tag) => build.get('base').split('.').filter(Boolean);

/** Checks an element that creates a class or a composite component. */
export function checkMade(content: Content, theme: string, tag: Tag): void {
  const [type, component] = ['new', 'component'].map(name => tag.attribute(name));
  if (type) checkStyle(content, theme, tag);
  if (type && !VALUE_TYPES.includes(type.value)) content.require('class', COMMON, type.value, type);
  if (component && !type) checkData(content, theme, component.value, tag, component);
  else checkReferences(content, theme, tag);
}

export function checkBuilds(content: Content): void {
  for (const { theme, tag: build } of content.list('config', 'build')) {
    for (const base of basesOf(build)) content.require('build', theme, base, build);
    for (const tag of build.all()) {
      checkMade(content, theme, tag);
      for (const attribute of tag.get('new') ? tag.attributes : []) {
        if (attribute.name !== 'new' && !content.code.words.has(attribute.name))
          content.report(attribute, `no class has a member "${attribute.name}"`);
      }
    }
  }
}

/** Returns a function that is true if any element has this name. For layouts whose build is unknown. */
function anyElement(content: Content): (name: string) => boolean {
  const names = new Set(content.sheets.flatMap(({ root }) => root.all().map(tag => tag.get('name'))));
  const numbered = content.code.values(/`([a-z]\w*)\$\{/g);
  return name => names.has(name) || content.code.literals.has(name) || numbered.has(name.replace(/\d+$/, ''));
}

export function checkLayouts(content: Content, layouts: LayoutChecker): void {
  const builds = content.list('config', 'build');
  const namedByCode = content.code.values(/(?:\bname(?: =|:) |[eE]lements\.set\()'(\w+)'/g);
  const isAnywhere = anyElement(content);
  for (const { theme, tag } of content.list('config', 'layout')) {
    if (tag.get('shared') === 'true') {
      // A shared layout may place elements that only some screens have.
      layouts.check(tag, { theme, hasElement: () => true, owner: '', rootWords: ['shared'] });
      continue;
    }
    const id = tag.get('id');
    const near = builds
      .filter(build => [theme, build.theme].includes(COMMON) || build.theme === theme)
      .map(build => build.tag);
    const fits = (other: string) =>
      stemOf(other) === stemOf(id) && (other === id || !turnOf(other) || !turnOf(id));
    // Also include builds that extend the layout's build.
    const own = new Set(near.filter(build => fits(build.get('id')) || basesOf(build).some(fits)));
    for (const build of own)
      for (const base of near) if (basesOf(build).includes(base.get('id'))) own.add(base);
    const names = new Set([...own].flatMap(build => build.all().map(element => element.get('name'))));
    const hasElement = own.size > 0 ? (name: string) => names.has(name) || namedByCode.has(name) : isAnywhere;
    layouts.check(tag, {
      theme,
      hasElement,
      owner: own.size > 0 ? `the build "${stemOf(id)}"` : 'any build',
    });
  }
}

export function checkControls(content: Content, layouts: LayoutChecker): void {
  const hasElement = anyElement(content);
  const visit = (theme: string, tag: Tag): void => {
    if (tag.name === 'treeLayout') return layouts.check(tag, { theme, hasElement, owner: 'any control' });
    checkReferences(content, theme, tag);
    for (const setting of tag.settings()) {
      // A control reads constants only from its own theme.
      if (setting.value.startsWith('#'))
        content.require('constant', theme, setting.value.slice(1), setting, true);
    }
    for (const child of tag.children) visit(theme, child);
  };
  for (const { theme, tag } of content.list('config', 'styles/control')) {
    for (const type of tag.get('class').split('|')) {
      if (!content.code.words.has(type.trim())) content.miss('class', type, tag);
    }
    visit(theme, tag);
  }
}

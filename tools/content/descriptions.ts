// Checks the descriptions of composite components.
import { COMMON, type Content } from './Content';
import type { LayoutChecker } from './layouts';
import { checkReferences, checkStyle, isOpen } from './references';
import type { Place, Tag } from './Tag';

const SECTIONS = ['formats', 'styles', 'data', 'params', 'build', 'layout'];
/**
 * Tag names allowed inside `styles`. The comparison is case-sensitive, unlike the one for
 * parameter types.
 */
const STYLE_TYPES = ['Value', 'Pixel', 'Point', 'Size', 'Padding', 'Shape', 'Over', 'Popout', 'ImageConfig'];
/**
 * An array may name the type of its items, but only these three: `array.number` passes and
 * `array.point` doesn't.
 */
const PARAM_TYPE =
  /^(string|boolean|number|point|size|padding|rectangle|color|xml|object|list|array(\.(boolean|number|string))?)$/i;
/**
 * Types that only entries of `data` may have, in addition to the parameter types.
 */
const BOUND_TYPE = /^(source|condition|label|setting|method)$/i;
/**
 * Accepted on the root of a checked layout only. Nodes inside it may not have them.
 */
const LAYOUT_WORDS = ['empty', 'required', 'switcher', 'redirect'];
/** Attributes that every component accepts. */
const COMMON_DATA = new Set(
  (
    'component id container permissions write... mixins clampAction clampTime name theme style dataRoot x y width height ' +
    'alpha visible clickable dataVisible dataLabel state isAutoSize minWidth maxWidth minHeight maxHeight'
  ).split(' '),
);

const descriptionOf = (content: Content, id: string) =>
  content.list('components', 'component').find(({ tag }) => tag.get('id') === id)?.tag;

/** Returns the component's own parameters and those of its class. */
const paramsOf = (content: Content, description: Tag) => [
  ...description.list('params/*'),
  ...content
    .list('components', 'params')
    .filter(({ tag }) => tag.get('class').split('|').includes(description.get('class')))
    .flatMap(({ tag }) => tag.children),
];

/** Checks an element that creates a component, and the values that it passes on. */
export function checkData(content: Content, theme: string, id: string, tag: Tag, place: Place = tag): void {
  // An unknown component ends the check here, because without its description every attribute
  // would be reported as well. The fault goes to `place`, which is the `component` attribute if
  // the caller passes it and otherwise the element.
  const description = descriptionOf(content, id);
  if (!description) return content.miss('component', id, place);
  const params = new Set(paramsOf(content, description).map(param => param.name));
  // Values can be given as attributes or as child tags, so both are compared. For `amont="3"` on
  // the component `tag`, the name is neither a parameter, nor common data, nor a word in the code,
  // so it is reported.
  for (const given of [...tag.attributes, ...tag.children]) {
    if (!params.has(given.name) && !COMMON_DATA.has(given.name) && !content.code.words.has(given.name)) {
      content.report(given, `the component "${id}" has no param "${given.name}"`);
    }
  }
  // The names of formats belong to the component, so skip them here.
  checkReferences(content, theme, tag, ['format']);
}

/**
 * Checks one element of a component's `build`. The tag name decides which rules apply, and a name
 * without rules of its own is taken as the id of another component.
 */
function checkElement(content: Content, description: Tag, tag: Tag): void {
  const id = description.get('id');
  const [format, type, config] = ['format', 'new', 'config'].map(name => tag.attribute(name));
  // Elements can read entries of `data` as well as parameters, so both count as declared.
  const declared = new Set(
    [...paramsOf(content, description), ...description.list('data/*')].map(param => param.name),
  );
  for (const attribute of tag.attributes) {
    // Matches only if the whole value is a reference, and keeps the part before the first dot:
    // `$amount` and `$amount.x` both give `amount`. A value with other text around the reference
    // isn't checked here.
    const name = /^\$(\w+)(\.[\w.]+)?$/.exec(attribute.value)?.[1];
    if (name && attribute.name !== 'permissions' && !declared.has(name) && !content.code.literals.has(name)) {
      content.report(attribute, `the component "${id}" has no param "${name}"`);
    }
  }
  // The items of a collection belong to the same component, so they are checked against the same
  // description.
  if (tag.name === 'Collection')
    return tag.children.forEach(item => checkElement(content, description, item));
  if (tag.name === 'Text' || tag.name === 'Editor') {
    // The part after `~` isn't part of the format's name: `text~uppercase` gives `text`.
    const field = format?.value.split('~')[0] ?? '';
    // A format may be defined only with suffixes. In the component `tag`, the field `text` is
    // valid if `tag.text-up` exists, even without `tag.text`.
    const isStem = (name: string) => name.startsWith(`${id}.${field}-`);
    if (format && !isOpen(field) && !content.namesOf('format').some(isStem))
      content.require('format', COMMON, `${id}.${field}`, format);
    // The format was checked above with the component's id in front. Checking it again as a plain
    // name would report valid formats.
    return checkReferences(content, COMMON, tag, ['format']);
  }
  if (tag.name === 'Image' && config && !isOpen(config.value)) {
    // An image's `config` must be a style of this same description. Styles of other components
    // don't count.
    if (!description.list('styles/*').some(style => style.get('id') === config.value))
      content.miss('style', config.value, config);
  }
  if (tag.name === 'Class' && !isOpen(tag.get('new')))
    content.require('class', COMMON, tag.get('new'), type ?? tag);
  if (tag.name === 'Class') checkStyle(content, COMMON, tag);
  if (['Image', 'Shape', 'Class'].includes(tag.name)) return checkReferences(content, COMMON, tag);
  // A component can be nested as `<Component id="tag">` or directly as `<tag>`.
  const nested = tag.name === 'Component' ? tag.get('id') : tag.name;
  if (!isOpen(nested)) checkData(content, COMMON, nested, tag);
}

/**
 * Runs for each component and also for the root of each components sheet, whose `params` and other
 * sections are shared. Both have the same paths below them.
 */
function checkValues(content: Content, description: Tag): void {
  for (const style of description.list('styles/*')) {
    if (!STYLE_TYPES.includes(style.name)) content.report(style, `"${style.name}" is not a valid style type`);
  }
  for (const param of description.list('params/*')) {
    if (!PARAM_TYPE.test(param.get('type')))
      content.report(param, `"${param.get('type')}" is not a valid parameter type`);
  }
  for (const entry of description.list('data/*')) {
    const type = entry.get('type');
    if (!PARAM_TYPE.test(type) && !BOUND_TYPE.test(type))
      content.report(entry, `"${type}" is not a valid data type`);
  }
  for (const tag of ['formats/*', 'styles/*', 'data/*', 'params/*'].flatMap(path => description.list(path))) {
    if (tag.get('type') === 'color' && tag.get('value'))
      content.require('colorStyle', COMMON, tag.get('value'), tag);
    // Check the default value like an attribute with the parameter's name.
    const isText = tag.get('type') === 'string';
    // A default has to be checked by what the parameter means, not by the word `default`. For
    // `<skin type="string" default="plate" />` the attribute is renamed to `skin`, so `plate` is
    // looked up as a skin.
    const attributes = tag.attributes.map(one =>
      isText && /^(default|value)$/.test(one.name) && tag.name !== 'format'
        ? { ...one, name: tag.name }
        : one,
    );
    // `checkReferences` only calls `settings`, so this object can stand for the tag with its
    // renamed attributes.
    checkReferences(content, COMMON, { settings: () => attributes });
    // `all` begins with the tag itself, which the line above has already checked.
    for (const inner of tag.all().slice(1)) checkReferences(content, COMMON, inner);
  }
}

export function checkDescriptions(content: Content, layouts: LayoutChecker): void {
  for (const { tag } of content.list('components', 'params')) {
    for (const name of tag.get('class').split('|')) content.require('class', COMMON, name, tag);
  }
  for (const { id, root } of content.sheets) if (id === 'components') checkValues(content, root);
  for (const { tag: description } of content.list('components', 'component')) {
    const owner = `the component "${description.get('id')}"`;
    content.require('class', COMMON, description.get('class'), description);
    for (const [index, section] of description.children.entries()) {
      if (!SECTIONS.includes(section.name))
        content.report(section, `descriptions have no section "${section.name}"`);
      else if (description.children.findIndex(other => other.name === section.name) < index) {
        // `findIndex` gives the first section with this name, so only later ones are reported.
        content.report(section, `${owner} has a second "${section.name}"`);
      }
    }
    checkValues(content, description);
    const elements = description.list('build/*');
    for (const tag of elements) checkElement(content, description, tag);

    // Containers count as elements because layouts can target them, as in `#words|>inner`.
    const names = elements.flatMap(tag => tag.all()).flatMap(tag => [tag.get('name'), tag.get('container')]);
    const collections = description.list('build/Collection').map(tag => tag.get('name'));
    // A collection creates numbered elements, so a layout may use names that no tag has: for the
    // collection `rows`, both `rows1` and `rows-1` are accepted.
    const hasElement = (name: string) =>
      names.includes(name) || collections.some(stem => new RegExp(`^${stem}\\W?\\d+$`).test(name));
    const [section] = description.list('layout');
    if (!section) content.report(description, `${owner} has no layout, not even an empty one`);
    // With `required`, the section only groups alternative layouts, and each child is checked as a
    // root of its own. That is why a child may have `redirect`.
    for (const layout of section?.get('required') ? section.children : section ? [section] : []) {
      layouts.check(layout, { theme: COMMON, hasElement, owner, rootWords: LAYOUT_WORDS });
    }
  }
}

/*
 * Turns the attributes and child elements of style nodes into geometry, effect and image settings.
 * The small parsers for lengths share assignPixel, and the larger ones build on them for paddings.
 * Some results keep the defaults of their class for missing attributes, while others leave the
 * field out, so that a caller can tell "not set" from a set value.
 */
import { Pixel } from '../../core/geometry/Pixel';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { PixelSize } from '../../core/geometry/PixelSize';
import { ShapeStyle, type ShapeParams } from '../../core/geometry/ShapeStyle';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { OverEffectStyle } from '../animation/OverEffectStyle';
import { PopoutStyle } from '../animation/PopoutStyle';
import type { ImageConfig } from './ImageConfig';

/**
 * Sets a length and its limits. For the id "width", reads the attributes "width", "minWidth" and "maxWidth".
 */
export function assignPixel(pixel: Pixel, node: INode, id: string): void {
  // The limits use the id with a capital first letter: "width" gives "minWidth".
  const suffix = StringUtils.upperFirst(id);
  pixel.setValue(XPath.string(node, `@${id}`));
  pixel.setMin(XPath.string(node, `@min${suffix}`));
  pixel.setMax(XPath.string(node, `@max${suffix}`));
}

/**
 * Changes the given object and returns it. The cast hides the field type from the compiler, so
 * each id must name a Pixel field.
 */
function assignAll<T extends object>(value: T, node: INode, ids: (keyof T & string)[]): T {
  for (const id of ids) assignPixel(value[id] as Pixel, node, id);
  return value;
}

/**
 * Accepts plain text, a node with a value attribute, or a node whose own text is the length.
 * Limits are read only together with the value attribute.
 */
export function parsePixel(source: INode | string): Pixel {
  if (typeof source === 'string') return new Pixel(source);
  if (!XPath.exists(source, '@value')) return new Pixel(XPath.string(source));
  return new Pixel(
    XPath.string(source, '@value'),
    XPath.string(source, '@min'),
    XPath.string(source, '@max'),
  );
}

export const parsePoint = (node: INode) => assignAll(new PixelPoint(), node, ['x', 'y']);

export const parseSize = (node: INode) => assignAll(new PixelSize(), node, ['width', 'height']);

export const parsePadding = (node: INode) =>
  assignAll(new PixelPadding(), node, ['top', 'left', 'right', 'bottom', 'gap']);

export function parseShape(source: INode | string): ShapeStyle {
  if (typeof source === 'string') return new ShapeStyle(source);
  const shape: ShapeParams = {};
  // Only attributes that exist are copied, so ShapeStyle can tell a missing colour from the colour
  // 0.
  for (const name of ['figure', 'region'] as const) {
    if (XPath.exists(source, `@${name}`)) shape[name] = XPath.string(source, `@${name}`);
  }
  for (const name of ['color', 'alpha'] as const) {
    if (XPath.exists(source, `@${name}`)) shape[name] = XPath.number(source, `@${name}`);
  }
  return new ShapeStyle(shape);
}

/** Returns undefined if the fill type is unknown. */
export function parseOver(node: INode): OverEffectStyle | undefined {
  const style = new OverEffectStyle();
  style.showTime = XPath.number(node, '@showTime', style.showTime);
  style.hideTime = XPath.number(node, '@hideTime', style.hideTime);
  const padding = XPath.node(node, 'padding');
  if (padding) style.padding = parsePadding(padding);
  // A missing fill type means "shape". For "skin" the fill config is an attribute text, for
  // "shape" it is a child element with the same name.
  style.fillType = XPath.string(node, '@fillType', 'shape');
  if (style.fillType === 'skin') {
    style.fillConfig = XPath.string(node, '@fillConfig');
  } else if (style.fillType === 'shape') {
    const fill = XPath.node(node, 'fillConfig');
    style.fillConfig = {
      figure: XPath.string(fill, '@figure'),
      color: XPath.number(fill, '@color'),
      alpha: XPath.number(fill, '@alpha'),
    };
  } else {
    return undefined;
  }
  return style;
}

export function parsePopout(node: INode): PopoutStyle {
  const style = new PopoutStyle();
  for (const name of ['show', 'hide', 'direction'] as const) {
    // The current value of the new style is the fallback, so its defaults survive missing
    // attributes.
    style[name] = XPath.string(node, `@${name}`, style[name]);
  }
  for (const name of ['delay', 'autoHide'] as const)
    style[name] = XPath.number(node, `@${name}`, style[name]);
  const sides = ['top', 'left', 'right', 'bottom'] as const;
  // One side is enough to replace the padding of the style with a new one. Without any side, the
  // style keeps what it had. Unlike parsePadding, this reads no gap.
  if (sides.some(side => XPath.exists(node, `@${side}`))) {
    style.padding = assignAll(new PixelPadding(), node, [...sides]);
  }
  return style;
}

/** Returns undefined if the node has none of the attributes. */
export function parseImageConfig(node: INode): ImageConfig | undefined {
  const config: ImageConfig = {};
  const text = (name: string) => XPath.string(node, `@${name}`);
  const [fillType, scaleType, sourceMask, dynamicAtlas] = [
    text('fillType'),
    text('scaleType'),
    text('sourceMask'),
    text('dynamicAtlas'),
  ];
  // The fallback -1 marks a missing attribute. A duration of 0 is a real setting and is kept,
  // negative ones are dropped.
  const fadeOnValid = XPath.number(node, '@fadeOnValid', -1);
  // The null fallback keeps a missing attribute apart from an explicit false, which is stored
  // below.
  const imageResize = XPath.boolean(node, '@imageResize', null);
  if (fillType) {
    // "a, b" becomes the list "a" and "b", while "a" stays a plain text.
    config.fillType = fillType.includes(',') ? fillType.split(',').map(name => name.trim()) : fillType;
  }
  if (scaleType) config.scaleType = scaleType;
  if (fadeOnValid >= 0) config.fadeOnValid = fadeOnValid;
  if (sourceMask) config.sourceMask = new ShapeStyle(sourceMask);
  if (dynamicAtlas) config.dynamicAtlasId = dynamicAtlas;
  if (imageResize !== null) config.isMultiScaleImage = imageResize;
  return Object.keys(config).length ? config : undefined;
}

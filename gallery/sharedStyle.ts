import { TextStyle, type TextStyleOptions } from 'pixi.js';

const styles = new Map<string, TextStyle>();

/** Returns the same style for equal options, because the renderer caches the size of texts by style. */
export function sharedStyle(options: TextStyleOptions): TextStyle {
  const key = JSON.stringify(options);
  let style = styles.get(key);
  if (!style) styles.set(key, (style = new TextStyle(options)));
  return style;
}

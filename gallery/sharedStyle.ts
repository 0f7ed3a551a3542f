import { TextStyle, type TextStyleOptions } from 'pixi.js';

const styles = new Map<string, TextStyle>();

/** One style for all equal ones: the renderer remembers how large each text is in each style. */
export function sharedStyle(options: TextStyleOptions): TextStyle {
  const key = JSON.stringify(options);
  let style = styles.get(key);
  if (!style) styles.set(key, (style = new TextStyle(options)));
  return style;
}

// Functions for the parts of the lobby's widgets.
import { SkinsManager } from '../assets/skins/SkinsManager';
import { Label } from '../controls/labels/Label';
import { Interfaces } from '../core/events/Interfaces';
import { StringUtils } from '../core/utils/StringUtils';
import type { SkinObject } from '../display/skins/SkinObject';
import { Background } from '../framework/components/Background';
import { TreeLayout } from '../framework/layout/TreeLayout';
import { QVTextField } from '../text/field/QVTextField';

const AUTO_SIZE = { isAutoSize: true, clickable: false, wordWrap: false };

/** Creates a label with the size of its text. */
export const autoLabel = (more: Partial<Label> = {}): Label => Object.assign(new Label(), AUTO_SIZE, more);

/** Same as `autoLabel`, for a text that is never disabled. */
export const autoText = (more: Partial<QVTextField> = {}): QVTextField =>
  Object.assign(new QVTextField(), AUTO_SIZE, more);

export const picture = (skin = '', clickable = false): Background =>
  Object.assign(new Background(), { skin, clickable });

/**
 * Destroys parts whose owner still exists. Also removes them from the owner, because a destructor doesn't.
 */
export function dropParts(
  parts: readonly (Pick<Background, 'removeFromParent' | 'destructor'> | undefined)[],
): void {
  for (const part of parts) {
    part?.removeFromParent();
    part?.destructor();
  }
}

/** Returns the start of a centred length. */
export const middle = (room: number, length: number): number => Math.round((room - length) / 2);

/** Draws a label immediately, so that it can be measured. `maxWidth` limits its width. */
export function measure(label: QVTextField, maxWidth?: number): void {
  if (maxWidth !== undefined) label.maxWidth = maxWidth;
  label.redraw();
}

/** Returns a colour "#rrggbb" as a number. */
export const colourOf = (text: string | undefined, otherwise: number): number =>
  text ? Number(text.replace('#', '0x')) || 0 : otherwise;

/** Returns the layout "<id>Portrait" or "<id>Landscape", or nothing if the theme doesn't have it. */
export function orientedLayout(
  owner: ConstructorParameters<typeof TreeLayout>[1] & { theme: string },
  id: string,
  orientation: string,
): TreeLayout | undefined {
  const name = id + StringUtils.upperFirst(orientation);
  return TreeLayout.hasIdInSource(name, owner.theme) ? new TreeLayout(name, owner, owner.theme) : undefined;
}

/** Returns a skin in its original size, or nothing if the theme doesn't have it. */
export function skinInOwnSize(theme: string, name: string): SkinObject | undefined {
  const skin = SkinsManager.hasSource(theme, name) ? SkinsManager.getSkin(theme, name) : undefined;
  const size = Interfaces.cast(skin, 'ICoreSize')?.getCoreSize();
  if (size) skin?.setSize(size.width, size.height);
  return skin;
}

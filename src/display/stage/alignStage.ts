import { Graphics } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { Direction } from '../../core/geometry/Direction';
import type { CanvasStage } from './CanvasStage';

/** How many halves of the free room lie before the area in use. */
const FACTORS: Partial<Record<string, number>> = {
  [Direction.TOP]: 0,
  [Direction.LEFT]: 0,
  [Direction.BOTTOM]: 2,
  [Direction.RIGHT]: 2,
};

/** Moves the stage to where the area in use lies in the window, and hides what reaches beyond that area. */
export function alignStage(
  stage: CanvasStage,
  area: { readonly width: number; readonly height: number },
  horizontal: string,
  vertical: string,
): void {
  const { width, height } = area;
  const offset = (side: string, room: number) => Math.max(0, Math.round(((FACTORS[side] ?? 1) * room) / 2));
  const x = (stage.x = offset(horizontal, stage.stageWidth - width));
  const y = (stage.y = offset(vertical, stage.stageHeight - height));
  const mask = stage.mask as Graphics | null;
  stage.mask = null;
  mask?.destroy();
  if (!AppInfo.desktop || !(x || y)) return;
  // As its child, the mask lies where the stage does, for the pointer too.
  stage.mask = stage.addChildAt(new Graphics().rect(0, 0, width, height).fill(0xffffff), 0);
}

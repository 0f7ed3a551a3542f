import { Graphics } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { Direction } from '../../core/geometry/Direction';
import type { CanvasStage } from './CanvasStage';

/** The space before the used area, in halves of the free space. */
const FACTORS: Partial<Record<string, number>> = {
  [Direction.TOP]: 0,
  [Direction.LEFT]: 0,
  [Direction.BOTTOM]: 2,
  [Direction.RIGHT]: 2,
};

/** Aligns the used area of the stage in the window, and hides everything outside this area. */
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
  // The mask is a child of the stage, so that it has the same position, also for the pointer.
  stage.mask = stage.addChildAt(new Graphics().rect(0, 0, width, height).fill(0xffffff), 0);
}

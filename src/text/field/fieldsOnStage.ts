import { SimpleCall } from '../../core/events/SimpleCall';
import type { CanvasStage } from '../../display/stage/CanvasStage';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';

interface Field {
  /** Draws the text again because its glyphs were lost. */
  renew(): void;
}

const fields = new Set<Field>();
let stage: CanvasStage | undefined;
let generation = 0;

/**
 * Increases whenever all glyphs are lost, because the drawing context was lost or the pixel ratio changed.
 */
export const glyphGeneration = (): number => generation;

function renewAll(): void {
  generation++;
  for (const field of Array.from(fields)) {
    // A listener of one change may remove other texts.
    if (fields.has(field)) field.renew();
  }
}

/**
 * Adds a field that must be notified when glyphs are lost. All fields share one subscription, because there
 * are thousands of them.
 */
export function joinStage(field: Field): void {
  fields.add(field);
  if (stage === Resolution.stage) return;
  ({ stage } = Resolution);
  stage.addEvent(ResolutionCall.DPI_CHANGED, renewAll);
  if (stage.valid) stage.context.addEvent(SimpleCall.REFRESH, renewAll);
}

export function leaveStage(field: Field): void {
  fields.delete(field);
}

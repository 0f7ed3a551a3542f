import { SimpleCall } from '../../core/events/SimpleCall';
import type { CanvasStage } from '../../display/stage/CanvasStage';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';

interface Field {
  /** Draws the text again because its glyphs are gone. */
  renew(): void;
}

const fields = new Set<Field>();
let stage: CanvasStage | undefined;
let generation = 0;

/** Grows whenever all glyphs drawn before are lost: with the drawing context, or with the pixel ratio. */
export const glyphGeneration = (): number => generation;

function renewAll(): void {
  generation++;
  for (const field of Array.from(fields)) {
    // Whoever hears of one change may take other texts away.
    if (fields.has(field)) field.renew();
  }
}

/** From now on the field is told when glyphs are lost. One subscription serves them all: there are thousands. */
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

/** Text field of a cell that shares the width with others. A limit of 0 means no limit. */
export interface SizedField {
  readonly width: number;
  minWidth: number;
  maxWidth: number;
}

function fix(field: SizedField, width: number): number {
  return (field.minWidth = field.maxWidth = width);
}

/** Gives each field its fixed width, and shares the remaining width among the others. Returns the widths. */
export function shareFixed(
  fields: readonly SizedField[],
  fixed: readonly number[],
  room: number,
  gap: number,
): number[] {
  const used = fields.reduce((sum, _field, i) => sum + (fixed[i] ? fixed[i] + gap : 0), 0);
  const share = Math.round((room - used) / fields.filter((_field, i) => !fixed[i]).length);
  return fields.map((field, i) => fix(field, fixed[i] || share));
}

/**
 * Gives the named fields the width of their texts, in that order. Shares the remaining width among the
 * others. Returns the widths.
 */
export function shareByText(
  fields: readonly SizedField[],
  named: readonly number[],
  room: number,
  gap: number,
): number[] {
  const sizes = new Map<number, number>();
  let left = room;
  for (const index of named) {
    const field = fields[index];
    if (!field) continue;
    const size = field.width > left ? fix(field, Math.max(0, left - gap)) : field.width;
    sizes.set(index, size);
    left -= size;
  }
  const sharing = fields.length - named.length;
  const share = left > 0 && sharing > 0 ? Math.round(left / sharing) : 0;
  return fields.map((field, index) => {
    if (sizes.has(index)) return sizes.get(index)!;
    field.minWidth ||= share;
    field.maxWidth ||= share;
    return share;
  });
}

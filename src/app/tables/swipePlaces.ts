/** Positions of the two tables that share the page during a swipe, in page widths. */
export interface SwipePlaces {
  /** The index of the table that slides in. */
  readonly second: number;
  readonly selectedX: number;
  readonly secondX: number;
}

const fraction = (value: number) => value - Math.floor(value);

/** Returns undefined while one table fills the page. The first table comes again after the last. */
export function swipePlaces(count: number, selected: number, position: number): SwipePlaces | undefined {
  const part = fraction(position);
  if (count < 2 || !part) return undefined;
  if (position < selected) {
    return { second: position < 0 ? count - 1 : Math.floor(position), selectedX: 1 - part, secondX: -part };
  }
  return { second: Math.ceil(position) % count, selectedX: -part, secondX: 1 - part };
}

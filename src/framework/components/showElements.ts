import type { BuilderQVComponent } from './BuilderQVComponent';

/** The keys are names of elements, one or several joined by "|". An element that the build lacks is passed over. */
export function showElements(
  { elements }: Pick<BuilderQVComponent, 'elements'>,
  shown: Readonly<Record<string, boolean>>,
): void {
  for (const [names, visible] of Object.entries(shown)) {
    for (const name of names.split('|')) {
      const element = elements.get(name);
      if (element) element.visible = visible;
    }
  }
}

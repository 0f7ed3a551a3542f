import type { BuilderQVComponent } from './BuilderQVComponent';

/**
 * Shows or hides elements. A key is one name, or several joined by "|". Ignores elements that the build
 * doesn't have.
 */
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

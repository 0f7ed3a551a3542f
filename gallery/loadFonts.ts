import '../build/packs/fonts/fonts.css';

let loaded: Promise<unknown> | undefined;

/** The fonts of the page. Glyphs are drawn once and kept, so texts must wait for them. */
export function loadFonts(): Promise<unknown> {
  loaded ??= Promise.all(
    ['', 'bold ', 'italic ', 'bold italic '].map(style =>
      document.fonts.load(`${style}20px "Roboto Condensed"`, 'A\u0416'),
    ),
  );
  return loaded;
}

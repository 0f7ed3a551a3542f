import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { root } from '../../../tools/install.mjs';
import { filesById, readLocale } from '../../../tools/packs/config.mjs';
import { translate } from '../../../practice/language/translate';
import type { Found, Query, Seen } from '../../browser/probe';

/**
 * Describes what to find:
 * - a text, in English or as its locale key
 * - a pattern for a text
 * - "#name" for an element, or "#outer #name" for one inside another
 * - "#outer Some text" for a text inside an element
 * - "css=input" for an element of the page, or of a web page inside it
 */
export type Target = string | RegExp;

/** Escapes a text for a pattern. Any space matches, because the probe returns each text in one line. */
const escape = (text: string) => text.replace(/\s+/g, ' ').replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
/** Placeholders in the client's texts. */
const HOLES = /%(?:s|\d)/g;
const tableOf = (locale: string) =>
  readLocale(filesById(join(root, 'resources/locale_com'), '.json')[locale] ?? []);

/** Finds elements and texts on the canvases, and in the web pages between them. */
export class Eyes {
  private readonly english = tableOf('en');
  private readonly own: Record<string, string>;
  private readonly translated = new Map<string, string[]>();

  constructor(
    private readonly page: Page,
    private readonly locale: string,
  ) {
    this.own = tableOf(locale);
  }

  /**
   * Returns all matches, the best one first: whole texts come before parts of texts. Then come elements that
   * nothing covers, those that are easiest to touch, and those on top.
   */
  async find(target: Target): Promise<Found[]> {
    if (typeof target === 'string' && target.startsWith('css=')) return this.inPages(target);
    const [, path = '', words = ''] =
      typeof target === 'string' ? /^((?:#[A-Za-z_]\S*\s*)*)(.*)$/s.exec(target)! : [];
    const names = path.match(/(?<=^#|\s#)\S+/g) ?? [];
    const patterns = typeof target === 'string' ? this.patternsOf(words) : [target];
    if (patterns.length === 0) return this.onStage({ names });
    for (const pattern of patterns) {
      const found = await this.onStage({ names, text: { source: pattern.source, flags: pattern.flags } });
      if (names.length === 0) found.push(...(await this.inPages(pattern)));
      if (found.length > 0) return found.toSorted((a, b) => Number(a.covered) - Number(b.covered));
    }
    return [];
  }

  look(): Promise<Seen[]> {
    return this.page.evaluate(() => globalThis.probe.look());
  }

  async texts(): Promise<string[]> {
    const read = this.page
      .frames()
      .map(frame => frame.evaluate(() => document.body.innerText).catch(() => ''));
    const inPages = (await Promise.all(read)).flatMap(text => text.split('\n')).filter(line => line.trim());
    return [...(await this.look()).flatMap(({ text }) => text ?? []), ...inPages];
  }

  private patternsOf(words: string): RegExp[] {
    if (!words) return [];
    const [, text = '', count = ''] = /^(.*?)( \$?\d+| \[\d+\])?$/s.exec(words)!;
    const counted = count && this.translations(text).map(own => own + count);
    const any = [words, translate(words, this.locale), ...this.translations(words), ...counted]
      .map(escape)
      .join('|');
    return [new RegExp(`^(${any})$`, 'i'), new RegExp(any)];
  }

  /**
   * Returns the client's translations of a text. "Level 3" also finds "Level %s". The inserted words may be
   * texts of the operator's site, which are translated, too.
   */
  private translations(words: string): string[] {
    const known = this.translated.get(words);
    if (known) return known;
    const found = Object.entries(this.english).flatMap(([key, text]) => {
      const own = this.own[key];
      if (key === words || text === words) return own ?? [];
      if (!own || this.locale === 'en') return [];
      // Labels may show the text in capitals.
      if (text.toUpperCase() === words) return own;
      const holes = text.match(HOLES);
      if (!holes || !/\w/.test(text.replace(HOLES, ''))) return [];
      const parts = new RegExp(`^${escape(text).replace(HOLES, '(.*)')}$`).exec(words)?.slice(1);
      if (!parts) return [];
      // "%1" has a fixed position, "%s" takes the next value.
      const next = parts.values();
      const fill = (hole: string) => (hole === '%s' ? next.next().value : parts[holes.indexOf(hole)]) ?? '';
      return own.replace(HOLES, hole => translate(fill(hole), this.locale));
    });
    this.translated.set(words, found);
    return found;
  }

  private async onStage(query: Query): Promise<Found[]> {
    const found = await this.page.evaluate(query => globalThis.probe.find(query), query);
    return found.toReversed().toSorted((a, b) => Number(a.covered) - Number(b.covered) || a.reach - b.reach);
  }

  private async inPages(wanted: Target): Promise<Found[]> {
    const found: Found[] = [];
    for (const frame of this.page.frames().toReversed()) {
      const all = typeof wanted === 'string' ? frame.locator(wanted) : frame.getByText(wanted);
      // A frame may disappear while it is read.
      for (const element of await all
        .filter({ visible: true })
        .all()
        .catch(() => [])) {
        const reading = [
          element.boundingBox({ timeout: 1000 }),
          element.textContent({ timeout: 1000 }),
        ] as const;
        const [box, text] = await Promise.all(reading).catch(() => []);
        const place = { within: [], depth: 0, reach: 0, covered: false, locked: false, alpha: 1 };
        if (box) found.push({ name: '', type: 'HTML', text: text ?? '', box, ...place });
      }
    }
    return found;
  }
}

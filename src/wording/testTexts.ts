import { readdirSync, readFileSync } from 'node:fs';
import type { LocaleTable } from '../format/locale/Lang';
import { FormatModuleHtml } from '../text/markup/FormatModuleHtml';
import { FormatsCore } from '../format/FormatsCore';
import { FormatService } from '../format/FormatService';
import { openSession } from '../format/testSession';
import { FormatsPoker } from './FormatsPoker';

const FOLDER = `${import.meta.dirname}/../../resources/locale_com`;

/** Reads all texts of a locale. */
export function readTable(locale: string): LocaleTable {
  const files = readdirSync(FOLDER).filter(name => name.startsWith(`${locale}.`));
  return Object.assign(
    {},
    ...files.map(name => JSON.parse(readFileSync(`${FOLDER}/${name}`, 'utf8')) as LocaleTable),
  ) as LocaleTable;
}

/** Starts a session for format tests, with all English texts and the poker formatters. */
export function openTexts(): void {
  FormatsCore.html.fill(() => new FormatModuleHtml());
  openSession(readTable('en'));
  for (const formatter of FormatsPoker.links()) FormatService.register(formatter);
}

/**
 * Formats a text and replaces non-breaking spaces with normal ones, so that the expected texts are easier to
 * read.
 */
export const format = (id: string, ...params: unknown[]): string =>
  FormatService.format(id, ...params).replaceAll('\u00a0', ' ');

/*
 * Flattens a zip archive into one record from entry name to text, descending into nested archives,
 * and checks that each file's encryption fits the password.
 */
import { Uint8ArrayReader, Uint8ArrayWriter, ZipReader } from '@zip.js/zip.js';
import { expect } from 'vitest';

/** Returns the texts of an archive, including those of archives inside it. */
export async function unpack(bytes: Uint8Array, password = ''): Promise<Record<string, string>> {
  const texts: Record<string, string> = {};
  for (const entry of await new ZipReader(new Uint8ArrayReader(bytes), { password }).getEntries()) {
    if (entry.directory) continue;
    expect(entry.encrypted).toBe(!!password);
    const content = await entry.getData(new Uint8ArrayWriter());
    // The inner archive is read without a password, so its files must be unencrypted.
    if (entry.filename.endsWith('.zip')) Object.assign(texts, await unpack(content));
    else texts[entry.filename] = Buffer.from(content).toString();
  }
  return texts;
}

// Items of a selector for settings. The selector's key is one setting, several settings separated by "|", or
// "CONFIG".

export type SettingItem = Readonly<Record<string, unknown>>;

/** Key of a selector whose items contain the names of their settings. */
const CONFIG = 'CONFIG';
const NO_SETTINGS = ['state', 'skin'];

/** Returns the settings of an item. A value is `undefined` if the item doesn't have it. */
export function settingsOf(key: string, item: SettingItem): [name: string, value: string | undefined][] {
  const text = (value: unknown) =>
    value === undefined || value === null ? undefined : String(value as string);
  if (key !== CONFIG && !key.includes('|')) return [[key, text(item['value'])]];
  const names =
    key === CONFIG ? Object.keys(item).filter(name => !NO_SETTINGS.includes(name)) : key.split('|');
  return names.map(name => [name, text(item[name])]);
}

/** Returns the index of the first item that matches the stored settings, or 0 if none does. */
export function indexOfStored(
  key: string,
  items: readonly SettingItem[],
  stored: (name: string) => string,
): number {
  const index = items.findIndex(item =>
    settingsOf(key, item).every(([name, value]) => value === stored(name)),
  );
  return Math.max(index, 0);
}

/** True if a change of the setting may select another item. */
export const dependsOn = (key: string, name: string): boolean =>
  key === CONFIG || key.split('|').includes(name);

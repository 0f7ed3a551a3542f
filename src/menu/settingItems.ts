// The items of a selector that is bound to settings. Its key is one setting, several joined by bars, or "CONFIG".

export type SettingItem = Readonly<Record<string, unknown>>;

/** Each item names its own settings. */
const CONFIG = 'CONFIG';
const NO_SETTINGS = ['state', 'skin'];

/** The settings that an item stands for; `undefined` where it has nothing to say of one. */
export function settingsOf(key: string, item: SettingItem): [name: string, value: string | undefined][] {
  const text = (value: unknown) =>
    value === undefined || value === null ? undefined : String(value as string);
  if (key !== CONFIG && !key.includes('|')) return [[key, text(item['value'])]];
  const names =
    key === CONFIG ? Object.keys(item).filter(name => !NO_SETTINGS.includes(name)) : key.split('|');
  return names.map(name => [name, text(item[name])]);
}

/** The first item that agrees with what is stored, or else the first of all. */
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

/** Whether a change of that setting may change which item agrees. */
export const dependsOn = (key: string, name: string): boolean =>
  key === CONFIG || key.split('|').includes(name);

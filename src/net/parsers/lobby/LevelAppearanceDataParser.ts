import { children, numbers, optional, type Parsed, record, texts } from '../fields';

const parseLevelAppearanceConfig = record({
  levels: children(
    'Level',
    record({
      ...texts('name'),
      ...numbers('priority'),
      ...optional.texts('iconId'),
      ...optional.booleans('manual'),
    }),
  ),
});
export type LevelAppearanceConfig = Parsed<typeof parseLevelAppearanceConfig>;

/** Parses the names and icons of player levels. The record must be valid JSON, because it is stored. */
export const LevelAppearanceDataParser = { parseLevelAppearanceConfig };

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

/** Reads the names and icons of the player levels. The record is stored as JSON, too. */
export const LevelAppearanceDataParser = { parseLevelAppearanceConfig };

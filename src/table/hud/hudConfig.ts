/*
 * Reads the operator's texts from the data service once and returns a function that looks them up
 * by kind and field. Without the data it logs an error and returns undefined, so callers must
 * handle a missing function.
 */
import { QVLog } from '../../core/log/QVLog';
import { DataService } from '../../data/DataService';
import { DataKeyGlobal } from '../../net/vocabulary/keys/DataKeyGlobal';
import { operatorText } from '../game/subjects/messages';

type Field = 'name' | 'shortDescription' | 'fullDescription';

/** Returns the operator's text about a playing style, aggression or luck, escaped for a template. */
export type HudWords = (kind: string | undefined, field: Field) => string;

export function readHudConfig(reader: object): HudWords | undefined {
  const config: Record<string, Partial<Record<Field, string>> | undefined> | undefined = DataService.getData(
    DataKeyGlobal.HUD_CONFIG,
  );
  // A missing kind or field becomes an empty text and doesn't throw.
  if (config) return (kind, field) => operatorText(config[kind ?? '']?.[field] ?? '');
  QVLog.error('[data] Empty hud config?', reader);
  return undefined;
}

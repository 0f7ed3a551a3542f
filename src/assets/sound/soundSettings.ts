import { AppSettings } from '../../core/settings/AppSettings';

export interface SoundSettings {
  /** From 0 to 1; missing where the sound has no volume of its own. */
  readonly volume: number | undefined;
  readonly audible: boolean;
}

/** What the player has set under that very id. */
export function ownSoundSettings(id: string): SoundSettings {
  const volume = AppSettings.number(id, -1);
  return { volume: volume >= 0 ? volume : undefined, audible: AppSettings.boolean(`${id}Mute`, true) };
}

/** What holds for a sound: several sounds may share the settings of one. */
export const soundSettings = (id: string): SoundSettings =>
  ownSoundSettings(AppSettings.string(`${id}Redirect`) || id);

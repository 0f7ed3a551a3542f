import { AppSettings } from '../../core/settings/AppSettings';

export interface SoundSettings {
  /** From 0 to 1. Undefined if the sound has no volume of its own. */
  readonly volume: number | undefined;
  readonly audible: boolean;
}

/** Returns the player's settings for exactly this id. */
export function ownSoundSettings(id: string): SoundSettings {
  const volume = AppSettings.number(id, -1);
  return { volume: volume >= 0 ? volume : undefined, audible: AppSettings.boolean(`${id}Mute`, true) };
}

/** Returns the settings that apply to a sound. Several sounds may share the same settings. */
export const soundSettings = (id: string): SoundSettings =>
  ownSoundSettings(AppSettings.string(`${id}Redirect`) || id);

/*
 * Keeps the client's sound switches and passes them to one shared player, which is created on
 * first use. The setters for volume, sound, mute and `alwaysPlay` change the module's state first
 * and then copy it, so values set before the player exists aren't lost. Samples go to a second
 * player that receives only the volume.
 */
import { SimpleSoundPlayer, type SoundChannel } from './SimpleSoundPlayer';
import { ownSoundSettings, soundSettings, type SoundSettings } from './soundSettings';

let player: SimpleSoundPlayer | undefined;
/** Plays samples and ignores the sound switches. */
let sampler: SimpleSoundPlayer | undefined;
/**
 * Null or undefined allows all sounds. An empty list allows none, unless `alwaysPlay` is on.
 */
let allowed: readonly string[] | null | undefined;
const state = { volume: 1, enabled: true, mute: false, alwaysPlay: false };

/**
 * A missing volume stays undefined, so callers can tell it from silence. A setting of 0.5 gives
 * 0.5 if audible, otherwise 0.
 */
const loudness = ({ volume, audible }: SoundSettings) => (volume === undefined || audible ? volume : 0);

function applySwitches(): void {
  if (sampler) sampler.volume = state.volume;
  if (!player) return;
  player.enabled = state.enabled;
  player.muted = state.mute;
  player.alwaysPlay = state.alwaysPlay;
  // `state.volume` keeps its value meanwhile: 0.8 becomes 0 while muted and 0.8 again afterwards.
  player.volume = state.enabled && !state.mute ? state.volume : 0;
}

/** Plays the sounds outside the tables. Each table has its own player. */
export class AudioPlayer {
  static get defaultPlayer(): SimpleSoundPlayer {
    if (!player) {
      player = new SimpleSoundPlayer();
      applySwitches();
    }
    return player;
  }

  /** Plays a sound. `settingsPlayer` is for samples on a settings screen, which play even if sound is off. */
  static play(
    id: string,
    loops = 0,
    volume = -1,
    resume = false,
    _useDefaultPlayer = true,
    settingsPlayer = false,
    onComplete?: (() => void) | null,
  ): SoundChannel | undefined {
    if (!state.alwaysPlay) {
      // The list applies to samples too, unlike the switches below.
      if (allowed && !allowed.includes(id)) return undefined;
      if (!settingsPlayer && (!state.enabled || state.mute)) return undefined;
    }
    // -1 means that no volume was requested. It is passed on if the sound has no volume setting
    // either, and the player then uses its own volume.
    const chosen = volume === -1 ? (loudness(soundSettings(id)) ?? -1) : volume;
    if (!settingsPlayer) return AudioPlayer.defaultPlayer.play(id, loops, chosen, resume, onComplete);
    sampler ??= Object.assign(new SimpleSoundPlayer(), { volume: state.volume });
    return sampler.play(id, loops, chosen, resume, onComplete);
  }

  static stop(id: string): void {
    AudioPlayer.defaultPlayer.stop(id);
    sampler?.stop(id);
  }

  static fade(id: string, from: number, to: number, duration: number, innerId?: number): void {
    // Samples aren't faded.
    AudioPlayer.defaultPlayer.fade(id, from, to, duration, innerId);
  }

  static setSoundVolume(id: string, volume: number): void {
    AudioPlayer.defaultPlayer.setSoundVolume(id, volume);
    sampler?.setSoundVolume(id, volume);
  }

  /** Updates the volume of a playing sound from its setting. */
  static updateChanelVolume(id: string): void {
    // Without a volume setting, the playing sound keeps its current volume.
    const volume = loudness(ownSoundSettings(id));
    if (volume !== undefined) AudioPlayer.setSoundVolume(id, volume);
  }

  /** Allows only these sounds from now on. Without a list, allows all. */
  static setEnabledSounds(ids?: readonly string[] | null): void {
    allowed = ids;
  }

  static get alwaysPlay(): boolean {
    return state.alwaysPlay;
  }

  static set alwaysPlay(value: boolean) {
    state.alwaysPlay = value;
    applySwitches();
  }

  static get volume(): number {
    return state.volume;
  }

  static set volume(value: number) {
    state.volume = value;
    applySwitches();
  }

  static get enabled(): boolean {
    return state.enabled;
  }

  static set enabled(value: boolean) {
    state.enabled = value;
    applySwitches();
  }

  static get mute(): boolean {
    return state.mute;
  }

  static set mute(value: boolean) {
    state.mute = value;
    applySwitches();
  }

  /**
   * Goes directly to the player and isn't kept in `state`. It creates the player if necessary, and
   * samples are unaffected.
   */
  static set muteSounds(value: boolean) {
    AudioPlayer.defaultPlayer.muteSounds = value;
  }

  static set muteMusic(value: boolean) {
    AudioPlayer.defaultPlayer.muteMusic = value;
  }
}

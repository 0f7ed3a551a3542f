import { Howl, Howler } from 'howler';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { ResourceManager, type SoundRecord } from '../packs/ResourceManager';
import { ResourceType } from '../packs/ResourceType';
import { soundSettings } from './soundSettings';

declare module '../../core/events/Interfaces' {
  interface Markers {
    ISoundPlayer: SimpleSoundPlayer;
  }
}

export type SoundChannel = Howl | HTMLAudioElement;

/** Playing sound, with its volume before the master volume is applied. */
interface Voice {
  readonly sound: Howl;
  readonly src: string;
  volume: number;
}

interface Playback {
  readonly loops: number;
  readonly volume: number;
  readonly muted: boolean;
  readonly onComplete: (() => void) | null | undefined;
}

const ENDLESS = -1;
const NO_VOLUME = -1;
/**
 * Time in milliseconds after which a blocked sound counts as ended. Sounds never start before the first touch
 * or without a sound device.
 */
const HELD_BACK_MS = 5000;

const recordOf = (id: string): SoundRecord | undefined => ResourceManager.getSounds()[id];
const isMusic = (id: string) => recordOf(id)?.soundCategory === ResourceType.BACKGROUND_SOUND;

/** Unused sounds by file, so that a sound needs no new download, decoding and player each time. */
const spares = new Map<string, Howl[]>();

function takeSound(src: string): Howl {
  const spare = spares.get(src)?.pop();
  if (spare?.state() === 'loaded') return spare;
  const format = /^data:audio\/(\w+)|\.(\w+)(?:$|\?)/.exec(src)?.slice(1).join('') ?? 'mp3';
  return new Howl({ src: [src], format: [format] });
}

/**
 * Makes the next touch enable sound permanently. The library itself waits for a touch only after its first
 * sound, and the player may not touch the screen then.
 */
export function unlockSound(): void {
  // Otherwise Safari would stay paused forever, and no sound would play.
  Howler.autoSuspend = false;
  void new Howl({ src: [''], preload: false, onunlock: () => (Howler.autoSuspend = true) });
}

const isHeldBack = () => Howler.usingWebAudio && Howler.ctx?.state !== 'running';

function endSound({ sound, src }: Voice): void {
  sound.off().stop();
  // While the browser blocks sound, the library delays the stop. It would then stop the next use of this
  // sound, so don't keep it.
  if (Howler.usingWebAudio && !isHeldBack() && sound.state() === 'loaded')
    spares.set(src, [...(spares.get(src) ?? []), sound]);
  else sound.unload();
}

/**
 * Plays the sounds of the client by id. The volume depends on the player's settings and on this object's own
 * switches.
 */
export class SimpleSoundPlayer {
  enabled = true;
  /** If true, sounds also play silently while sound is off, for callers that wait for the end of a sound. */
  alwaysPlay = false;
  private _volume = 1;
  private _muted = false;
  private _muteSounds = false;
  private _muteMusic = false;
  private readonly elements = new Map<string, HTMLAudioElement>();
  private readonly elementEnds = new Map<string, AbortController>();
  private readonly voices = new Map<string, Voice[]>();
  private readonly waitsForTouch = AppInfo.group('apple');

  constructor() {
    if (this.waitsForTouch) Resolution.stage.addEvent(ResolutionCall.ACTIVATE_SOUND, this.activate, this);
  }

  destructor(): void {
    this.stopAll();
    if (this.waitsForTouch) Resolution.stage.removeEvent(ResolutionCall.ACTIVATE_SOUND, this.activate, this);
  }

  /**
   * Plays a sound. `loops` is the number of plays, or -1 for endless. 0 plays it once, like 1.
   * Returns undefined if the sound was not started.
   */
  play(
    id: string,
    loops = 0,
    volume = NO_VOLUME,
    resume = false,
    onComplete?: (() => void) | null,
  ): SoundChannel | undefined {
    if (!this.enabled && !this.alwaysPlay) return undefined;
    const record = recordOf(id);
    if (!record) {
      QVLog.warn(`No sound -${id}- !`, this);
      return undefined;
    }
    const muted = this.isMuted(id);
    // Music and endless sounds start muted, so that they become audible when sound is turned on.
    if (muted && !isMusic(id) && loops >= 0 && !this.alwaysPlay) return undefined;
    const setting = soundSettings(id).volume;
    const given = volume === NO_VOLUME ? undefined : volume;
    const loudness = setting === undefined ? (given ?? this._volume) : this._volume * setting;
    const playback = { loops, volume: loudness, muted, onComplete };
    if (record.audioElement) return this.playElement(id, record.audioElement, playback);

    let voice = resume ? this.voices.get(id)?.at(-1) : undefined;
    try {
      const { src = '' } = record;
      voice ??= { sound: takeSound(src), src, volume: 1 };
      voice.volume = setting ?? given ?? 1;
      return this.playVoice(id, voice, playback);
    } catch {
      const flags = [this.enabled && '[enabled]', this._muted && '[muted]', loops !== 0 && '[loops]'];
      QVLog.warn(`Fail to play sound "${id}", volume: ${loudness} ${flags.filter(Boolean).join('')}`, this);
      return voice?.sound;
    }
  }

  /** Stops a sound. Its `onComplete` is not called. */
  stop(id: string): void {
    const element = this.elements.get(id);
    if (element) {
      this.elementEnds.get(id)?.abort();
      element.pause();
      element.currentTime = 0;
    }
    this.voices.get(id)?.forEach(endSound);
    this.elements.delete(id);
    this.voices.delete(id);
  }

  /** Stops one sound that `play` has started. Others with the same id continue. */
  stopChannel(channel: SoundChannel): void {
    for (const [id, element] of this.elements) if (element === channel) this.stop(id);
    for (const [id, voices] of this.voices) {
      const voice = voices.find(({ sound }) => sound === channel);
      if (voice) this.endVoice(id, voice);
    }
  }

  stopAll(): void {
    for (const id of [...this.elements.keys(), ...this.voices.keys()]) this.stop(id);
  }

  fade(id: string, from: number, to: number, duration: number, innerId?: number): void {
    for (const voice of this.voices.get(id) ?? []) {
      voice.volume = to;
      if (!this.enabled) continue;
      voice.sound.fade(from, to, duration, innerId);
      if (this.isMuted(id)) voice.sound.mute(true);
    }
  }

  setSoundVolume(id: string, volume: number): void {
    for (const voice of this.voices.get(id) ?? []) {
      voice.volume = volume;
      voice.sound.volume(volume * this._volume);
    }
    const element = this.elements.get(id);
    if (element) element.volume = volume;
  }

  get volume(): number {
    return this._volume;
  }

  set volume(value: number) {
    if (value === this._volume) return;
    this._volume = value;
    for (const voices of this.voices.values()) {
      for (const { sound, volume } of voices) sound.volume(value * volume);
    }
    for (const element of this.elements.values()) element.volume = value;
  }

  get muted(): boolean {
    return this._muted;
  }

  set muted(value: boolean) {
    if (value === this._muted) return;
    this._muted = value;
    this.applyMute();
  }

  get muteSounds(): boolean {
    return this._muteSounds;
  }

  set muteSounds(value: boolean) {
    if (value === this._muteSounds) return;
    this._muteSounds = value;
    this.applyMute();
  }

  get muteMusic(): boolean {
    return this._muteMusic;
  }

  set muteMusic(value: boolean) {
    if (value === this._muteMusic) return;
    this._muteMusic = value;
    this.applyMute();
  }

  toString(): string {
    return '[- SimpleSoundPlayer -]';
  }

  private isMuted(id: string): boolean {
    return this._muted || (isMusic(id) ? this._muteMusic : this._muteSounds) || !soundSettings(id).audible;
  }

  private applyMute(): void {
    for (const [id, element] of this.elements) element.muted = this.isMuted(id);
    for (const [id, voices] of this.voices) for (const { sound } of voices) sound.mute(this.isMuted(id));
  }

  private playElement(id: string, element: HTMLAudioElement, playback: Playback): HTMLAudioElement {
    const warn = () => QVLog.warn(`Sound play error: ${id}`, this);
    try {
      element.currentTime = 0;
      element.volume = playback.volume;
      element.loop = playback.loops !== 0;
      element.muted = playback.muted;
      this.elements.set(id, element);
      const ended = () => {
        this.elements.delete(id);
        playback.onComplete?.();
      };
      const wait = new AbortController();
      this.elementEnds.get(id)?.abort();
      this.elementEnds.set(id, wait);
      element.addEventListener('ended', ended, { once: true, signal: wait.signal });
      element.play().catch(warn);
    } catch {
      warn();
    }
    return element;
  }

  private playVoice(id: string, voice: Voice, { loops, volume, muted, onComplete }: Playback) {
    const { sound } = voice;
    sound.off();
    sound.volume(this.enabled ? volume : 0);
    sound.loop(loops !== 0);
    sound.mute(muted);
    sound.play();
    if (Howler.noAudio && !isMusic(id) && loops !== ENDLESS) {
      QVLog.warn(`Sound playing error id=${id}`, this);
      sound.mute(true).unload();
      onComplete?.();
      return undefined;
    }
    const channel = this.voices.get(id) ?? [];
    if (!channel.includes(voice)) this.voices.set(id, [...channel, voice]);

    const finish = () => {
      // The end event of a stopped sound may arrive when the sound is already reused.
      if (!this.voices.get(id)?.includes(voice)) return;
      this.endVoice(id, voice);
      if (loops !== ENDLESS) onComplete?.();
    };
    // A sound that can't be loaded has no end event, but a caller may be waiting for it.
    sound.on('loaderror', () => {
      QVLog.warn(`Sound playing error id=${id}`, this);
      finish();
    });
    if (loops === ENDLESS) return sound;
    let left = loops;
    const played = () => {
      if (--left <= 0) finish();
    };
    if (isHeldBack()) Delay.wait(HELD_BACK_MS, () => isHeldBack() && finish());
    // A sound that waited for the first touch is too late, and all of them would play at the same time.
    return sound.on('end', played).on('unlock', played);
  }

  private endVoice(id: string, voice: Voice): void {
    endSound(voice);
    const others = (this.voices.get(id) ?? []).filter(other => other !== voice);
    if (others.length) this.voices.set(id, others);
    else this.voices.delete(id);
  }

  private activate(): void {
    void Howler.ctx?.resume();
  }
}

Interfaces.mark(SimpleSoundPlayer, 'ISoundPlayer', 'IDestructor');

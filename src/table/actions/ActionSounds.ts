import { SkinsManager } from '../../assets/skins/SkinsManager';
import { PokerSounds as S } from '../../assets/sound/PokerSounds';
import type { SimpleSoundPlayer } from '../../assets/sound/SimpleSoundPlayer';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';

const SOUNDS = new Map<string, readonly [sound: string, voice: string]>([
  ['Fold', ['', S.VOICE_FOLD]],
  ['Check', [S.SOUND_CHECK, S.VOICE_CHECK]],
  ['Pass', [S.SOUND_CHECK, S.VOICE_CHECK]],
  ['Call', [S.SOUND_BET, S.VOICE_CALL]],
  ['Bet', [S.SOUND_BET, S.VOICE_BET]],
  ['DoubleBet', [S.SOUND_BET, S.VOICE_BET]],
  ['Open', [S.SOUND_BET, S.VOICE_BET]],
  ['Raise', [S.SOUND_RAISE, S.VOICE_RAISE]],
  ['DoubleRaise', [S.SOUND_RAISE, S.VOICE_RAISE]],
]);

const AGGRESSIVE = ['Raise', 'DoubleRaise', 'Bet', 'DoubleBet'];

/** Plays the sound and the voice for an action of a player. */
export class ActionSounds {
  /** The last action at any table. */
  private static _lastAction = '';

  /** Call this after the chips have left the seat: an empty stack means all-in. */
  static play(
    { name }: { readonly name: string },
    seat: { readonly balance: number; readonly theme: string; readonly tableIndex: number },
    soundPlayer: Pick<SimpleSoundPlayer, 'play'>,
  ): void {
    const [sound, plain] = SOUNDS.get(name) ?? [S.SOUND_BET, ''];
    const reRaise = plain === S.VOICE_RAISE && AGGRESSIVE.includes(ActionSounds._lastAction);
    ActionSounds._lastAction = name;
    if (sound) soundPlayer.play(sound);
    // Despite its name, the setting is true if voices are on.
    if (!plain || !AppSettings.boolean(PokerSettings.VOICE_MUTE)) return;
    const voice = seat.balance === 0 ? S.VOICE_ALL_IN : reRaise ? S.VOICE_RE_RAISE : plain;
    const own = `${voice}_${seat.tableIndex}`;
    const volume = AppSettings.number(PokerSettings.VOICE_VALUE);
    soundPlayer.play(SkinsManager.hasSource(seat.theme, own) ? own : voice, 0, volume);
  }
}

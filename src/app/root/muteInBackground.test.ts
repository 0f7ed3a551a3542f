// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { AudioPlayer } from '../../assets/sound/AudioPlayer';
import { AppInfo } from '../../core/environment/AppInfo';
import { muteInBackground } from './muteInBackground';

// The container flag must be set before the call, which reads it once to choose its listeners.
// Dispatching runs them synchronously, so the mute state can be read right afterwards.
test('in a container the client is silent in the background', () => {
  vi.spyOn(console, 'log').mockReturnValue();
  AppInfo.isContainer3D = true;
  muteInBackground();
  const after = (type: string) => (document.dispatchEvent(new Event(type)), AudioPlayer.mute);
  expect(['pause', 'resume'].map(after)).toEqual([true, false]);
});

// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { AudioPlayer } from '../../assets/sound/AudioPlayer';
import { AppInfo } from '../../core/environment/AppInfo';
import { Muting } from './Muting';

test('in a container, the client is muted in the background and behind a web page', () => {
  vi.spyOn(console, 'log').mockReturnValue();
  AppInfo.isContainer3D = true;
  const muting = new Muting();
  muting.followActivity();
  // The comma expression first sends the event, then returns the mute state that it left behind.
  const after = (type: string) => (document.dispatchEvent(new Event(type)), AudioPlayer.mute);
  expect(['pause', 'resume'].map(after)).toEqual([true, false]);
  // Resuming takes away only the 'inactive' reason, so the web page keeps the client muted in both
  // cases.
  muting.set('web', true);
  expect(['pause', 'resume'].map(after)).toEqual([true, true]);
});

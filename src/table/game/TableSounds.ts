/*
 * Decides whether one table can be heard, from its active flag, the stage's visibility, the
 * player's enabled state and an open web view. The listen method subscribes refresh to these
 * outside changes and runs it once, and setting active leads to the same calculation. Outside
 * mobile, activity events also set the static AudioPlayer.mute, which is not tied to one table.
 */
import { AudioPlayer } from '../../assets/sound/AudioPlayer';
import { PokerSounds } from '../../assets/sound/PokerSounds';
import { SimpleSoundPlayer } from '../../assets/sound/SimpleSoundPlayer';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import type { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { WebCall } from '../../shell/web/WebCall';

const ENDLESSLY = -1;

/** Sounds of one table. Only audible while the player sees the table. */
export class TableSounds {
  readonly player = new SimpleSoundPlayer();
  private _active = true;
  private metronome = false;

  get active(): boolean {
    return this._active;
  }

  set active(value: boolean) {
    this._active = value;
    this.refresh();
  }

  listen(events: Subscriptions): void {
    const refresh = () => this.refresh();
    events.on(Resolution.stage, { [ResolutionCall.VISIBILITY_CHANGE]: refresh });
    events.on(Interfaces.cast(Resolution.web, 'IWebView'), {
      [WebCall.OPENED]: refresh,
      [WebCall.CLOSED]: refresh,
    });
    if (!AppInfo.mobile)
      events.on(Resolution.stage, { [ResolutionCall.ACTIVITY]: () => this.followActivity() });
    refresh();
  }

  refresh(): void {
    // On mobile a hidden stage is enough. Elsewhere it must also be inactive, so a hidden but
    // active stage stays audible.
    const hidden = Resolution.hidden && (AppInfo.mobile || !Resolution.stage.active);
    const muted = !this._active || hidden || !this.player.enabled || !!Resolution.web?.opened;
    // Without a change, neither the log nor the player is touched, so repeated events cost
    // nothing.
    if (muted === this.player.muted) return;
    QVLog.info(`Table sounds enable ${!muted}`, this);
    this.player.muted = muted;
  }

  runMetronome(): void {
    // The flag is set only if play returns something truthy. After a failed start the next call
    // tries again, while a running metronome is not started twice.
    this.metronome ||= !!this.player.play(PokerSounds.SOUND_METRONOME, ENDLESSLY);
  }

  stopMetronome(): void {
    if (this.metronome) this.player.stop(PokerSounds.SOUND_METRONOME);
    this.metronome = false;
  }

  destructor(): void {
    this.player.destructor();
  }

  private followActivity(): void {
    const { active } = Resolution.stage;
    QVLog.info(`Resolution activity change « ${active} »`, this);
    AudioPlayer.mute =
      AppSettings.boolean(PokerSettings.VOLUME_MUTE_INACTIVE) && Resolution.hidden && !active;
  }
}

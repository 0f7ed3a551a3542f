import { CompositeComponent } from '../../composite/component/CompositeComponent';
import { Lang } from '../../format/locale/Lang';
import { statusLooks } from './statusLooks';

/** `news` changes with what a refreshed record holds. */
const INPUTS = ['details', 'schedule', 'time', 'news'];

/** Shows where a tournament stands: its status, a time or a count, and how much of the last hour has gone. */
export class TourneyStatusIcon extends CompositeComponent {
  override redraw(): void {
    this.drawStatus();
    super.redraw();
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    if (INPUTS.some(key => keys.has(key))) this.drawStatus();
  }

  private drawStatus(): void {
    const { details, schedule, time, timeStatesCount } = this.params;
    const clock = { now: time?.getTime() ?? Date.now(), offset: time?.runtimeOffset ?? 0 };
    const looks = statusLooks(details, schedule, clock, timeStatesCount);
    // Above a time or a count, the status has one line only: long ones have a brief text.
    const brief = `STR_STATUS_ICON_${details?.status}`;
    const statusLine = Lang.exist(brief)
      ? `{locale|${brief}_UPPERCASE}`
      : looks.statusLabel.replace('_BREAKSPACES', '');
    Object.assign(this.params, looks, { statusLine });
  }
}

import { CompositeComponent } from '../../composite/component/CompositeComponent';
import { Lang } from '../../format/locale/Lang';
import { statusLooks } from './statusLooks';

/** `news` changes when the content of a refreshed record does. */
const INPUTS = ['details', 'schedule', 'time', 'news'];

/** Status of a tournament, with a time or a count, and the progress of the last hour. */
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
    // With a time or a count below it, the status has only one line, so use the short text if there is one.
    const brief = `STR_STATUS_ICON_${details?.status}`;
    const statusLine = Lang.exist(brief)
      ? `{locale|${brief}_UPPERCASE}`
      : looks.statusLabel.replace('_BREAKSPACES', '');
    Object.assign(this.params, looks, { statusLine });
  }
}

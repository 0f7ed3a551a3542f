/*
 * Shows a web page in the phone container's native view and remembers in static fields which page
 * that is. `open` sets `active` before the view answers; a "closed" report, a failure or `close`
 * clears it again.
 */
import { withoutOtp } from '../../core/addresses/withoutOtp';
import { QVLog } from '../../core/log/QVLog';
import { phoneContainer } from '../../services/containers';

const LOOK = {
  hidden: false,
  animated: true,
  transition: 'slide',
  enterReaderModeIfAvailable: false,
  tintColor: '#00ffff',
  barColor: '#010101',
  controlTintColor: '#FFFFFF',
};

/** The phone's built-in view for web pages. */
export class SafariView {
  static active: { readonly url: string } | undefined;
  static opened = false;

  static open(url: string): void {
    this.log(`Start '${url}'`);
    this.active = { url };
    phoneContainer()?.nativeView?.show(
      { url, ...LOOK },
      report => {
        this.log(`Status changed '${JSON.stringify(report, null, 2)}'`);
        if (report.event === 'opened') this.opened = true;
        if (report.event === 'closed') this.active = undefined;
      },
      report => {
        this.log(`Failed: ${JSON.stringify(report, null, 2)}`);
        this.active = undefined;
      },
    );
  }

  static close(): void {
    // Without an active page there is nothing to hide, so repeated calls do nothing.
    if (!this.active) return;
    this.log(`Close '${this.active.url}'`);
    phoneContainer()?.nativeView?.hide();
    // Cleared at once, without waiting for the "closed" report.
    this.active = undefined;
  }

  private static log(text: string): void {
    // Addresses and reports may contain a one-time code, so log through this method only.
    QVLog.info(`[web][safari] ${withoutOtp(text)}`, this);
  }
}

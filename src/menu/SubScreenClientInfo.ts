/*
 * Writes the client's version label and build date into two labels whenever the sub-screen is
 * prepared after its initialization.
 */
import { Label } from '../controls/labels/Label';
import { SystemSubScreen } from './SystemSubScreen';

/** Shows the client's version. */
export class SubScreenClientInfo extends SystemSubScreen {
  static readonly LABEL_CLIENT_VERSION = 'labelClientVersion';
  static readonly LABEL_CLIENT_BUILD = 'labelClientBuild';

  protected override prepareForShow(): void {
    if (!this._initialization) return;
    // Without the global object, the labels get an empty string and 0.
    const { label = '', buildDate = 0 } = globalThis.ClientVersion ?? {};
    this.getElementFromScreen(SubScreenClientInfo.LABEL_CLIENT_VERSION, Label)!.labelParams = [label];
    this.getElementFromScreen(SubScreenClientInfo.LABEL_CLIENT_BUILD, Label)!.labelParams = [buildDate];
  }
}

/*
 * Sends a table's title to its external host whenever a pooled label reports a new value. The
 * label combines the template with the data root, and refresh decodes the XML symbols before the
 * call.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { Screening } from '../../core/xml/Screening';
import { ComponentsPool } from '../../display/binding/ComponentsPool';
import { DataLabel } from '../../display/binding/DataLabel';
import type { IExternal } from '../../net/dialogs/IExternal';
import { ExternalProtocol } from '../../net/vocabulary/protocol/ExternalProtocol';

/** Updates the window title of a table from a template and the table's data. */
export class WindowTitle {
  private readonly label = ComponentsPool.get(DataLabel);

  constructor(
    private _external: IExternal | undefined,
    template: string,
    dataRoot: string,
  ) {
    this.label.setDataRoot(dataRoot);
    this.label.label = template;
    this.label.addEvent(SimpleCall.CHANGE, this.refresh, this);
    this.refresh();
  }

  set external(value: IExternal | undefined) {
    if (value === this._external) return;
    this._external = value;
    this.refresh();
  }

  setDataRoot(value: string): void {
    this.label.setDataRoot(value);
  }

  destructor(): void {
    this._external = undefined;
    // The listener must go before the label returns to the pool, or changes by its next user would
    // still call this object.
    this.label.removeEvent(SimpleCall.CHANGE, this.refresh, this);
    ComponentsPool.store(this.label);
  }

  private refresh(): void {
    const title = Screening.decodeXMLSymbols(this.label.value);
    // An empty title is not sent, so the host keeps the last one.
    if (title) this._external?.makeCall(ExternalProtocol.SET_TITLE, title);
  }
}

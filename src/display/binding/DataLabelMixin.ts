/*
 * Gives a component a text that a pooled DataLabel builds from a template. The label is taken from
 * the pool when a non-empty template is first set, and goes back when the template is emptied or
 * the component is destroyed. It holds its own copy of the data roots, so drawDataRoot hands each
 * new root on to it. Changes of the text end in drawDataLabel, where a component can show the
 * result.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ComponentsPool } from './ComponentsPool';
import { DataLabel } from './DataLabel';
import type { DataOwner } from './DataVisibleMixin';
import type { Constructor } from './SimpleDataRootMixin';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IDataLabel: { dataLabel: string };
  }
}

/** Mixin for a text that follows the data tree. */
export function DataLabelMixin<T extends Constructor<DataOwner>>(Base: T) {
  class DataLabelMixin extends Base {
    protected _dataLabel: DataLabel | undefined;

    override destructor(): void {
      super.destructor();
      this.releaseDataLabel();
    }

    override drawDataRoot(value: string, identifier: string): void {
      super.drawDataRoot(value, identifier);
      this._dataLabel?.setDataRoot(value, identifier);
    }

    get dataLabel(): string {
      return this._dataLabel?.label ?? '';
    }

    set dataLabel(value: string | null | undefined) {
      if (value && this._dataLabel) this._dataLabel.label = value;
      else if (value) {
        // Read before the pool is used, because the base implementation throws. A component
        // without a style then leaves no label behind.
        const formatStyle = this.getDataLabelFormatStyle();
        const label = (this._dataLabel = ComponentsPool.get(DataLabel));
        this.applyDataRoots(label);
        label.formatStyle = formatStyle;
        label.label = value;
        // Added after the template is set, so the first text doesn't arrive as an event. The
        // direct call below draws it exactly once, even if the text is empty.
        label.addEvent(SimpleCall.CHANGE, this.eventListenerDataLabel, this);
        this.drawDataLabel();
      } else if (this._dataLabel) {
        this.releaseDataLabel();
        this.drawDataLabel();
      }
    }

    eventListenerDataLabel(): void {
      this.drawDataLabel();
    }

    /** Returns the text style for formats in the template. Each component must override this. */
    getDataLabelFormatStyle(): string {
      throw new Error('Set base format style for data label');
    }

    /** Called when the text has changed. */
    drawDataLabel(): void {}

    private releaseDataLabel(): void {
      const label = this._dataLabel;
      // Cleared before the label is stored, so drawDataLabel already finds no label when the
      // template is removed.
      this._dataLabel = undefined;
      if (label) ComponentsPool.store(label);
    }
  }

  Interfaces.mark(DataLabelMixin, 'IDataLabel');
  return DataLabelMixin;
}

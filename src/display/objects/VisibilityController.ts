import { EventsController } from '../../core/events/EventsController';
import { SimpleCall } from '../../core/events/SimpleCall';

/**
 * Visibility of an object. It is visible while all sources are visible. A missing source counts as visible.
 */
export class VisibilityController extends EventsController {
  private readonly sources = new Map<string, boolean>();
  private combined = true;

  get value(): boolean {
    return this.combined;
  }

  process(key: string, value: boolean): void {
    if (this.sources.get(key) === value) return;
    this.sources.set(key, value);
    this.apply(value && (this.combined || this.allVisible()));
  }

  /** Removes a source. */
  disable(key: string): void {
    this.sources.delete(key);
    this.apply(this.allVisible());
  }

  check(key: string): boolean {
    return this.sources.get(key) ?? true;
  }

  private allVisible(): boolean {
    for (const value of this.sources.values()) if (!value) return false;
    return true;
  }

  private apply(value: boolean): void {
    if (value === this.combined) return;
    this.combined = value;
    this.callEvent(SimpleCall.CHANGE, this, value);
  }
}

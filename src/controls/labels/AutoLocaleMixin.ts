/*
 * Extends a component class so that it listens to the shared settings from its configuration until
 * its destruction. A refresh that names the locale among its changed keys invalidates the complex
 * label.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';

interface Localized {
  configurate(): void;
  destructor(): void;
  invalidateComplexLabel(): void;
}

/**
 * Mixin for components that aren't part of a screen. Updates their texts when the player changes the
 * language.
 */
export function AutoLocaleMixin<T extends abstract new (...args: any[]) => Localized>(Base: T) {
  abstract class AutoLocaleMixin extends Base {
    override configurate(): void {
      super.configurate();
      AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventLocaleSettingChanged, this);
    }

    override destructor(): void {
      // Otherwise, the settings would go on calling a destroyed component.
      AppSettings.status.removeEvent(SimpleCall.REFRESH, this.eventLocaleSettingChanged, this);
      super.destructor();
    }

    eventLocaleSettingChanged(_type: string, _target: unknown, keys: readonly string[] | null): void {
      // Without a list of keys, the texts stay as they are.
      if (keys?.includes('client/@locale')) this.invalidateComplexLabel();
    }
  }
  return AutoLocaleMixin;
}

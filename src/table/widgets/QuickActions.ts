/*
 * Keeps a set of toggle buttons in which selecting one clears the rest. Buttons join through
 * addChild, and the order in which they are added decides which hotkey digit reaches them. A
 * button's own SELECT event and a hotkey both end in eventListenerSelect, which clears the other
 * buttons and then raises ACTION. The event carries the action of the group, so the chosen button
 * has to be read from selectedAction.
 */
import { TButton } from '../../controls/buttons/TButton';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { HotkeyData } from '../../display/input/Hotkeys';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import type { BaseContainer } from '../../display/renderer/base';
import { Resolution } from '../../display/stage/Resolution';
import { StyledQVComponent } from '../../framework/components/StyledQVComponent';
import type { IQuickActions } from '../contracts/actionMarkers';

/** Index of the button for a single action. It uses the hotkey of the second button. */
const LONE_BUTTON = 6;

/** Pre-actions: a group of toggle buttons with at most one selected. Raises its action after each change. */
export class QuickActions extends StyledQVComponent implements IQuickActions {
  action = '';
  private readonly _buttons: TButton[] = [];

  override destructor(): void {
    Resolution.focus.remove(this);
    // splice(0) empties the list and hands the removed buttons to the loop, so the group refers to
    // none of them afterwards.
    for (const button of this._buttons.splice(0))
      button.removeEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.addEvent(KeyboardCall.HOTKEY, this.eventListenerHotkey, this);
    Resolution.focus.add(this);
    this.drawLayout();
  }

  override containDataElements(): boolean {
    return true;
  }

  get elements(): readonly TButton[] {
    return this._buttons;
  }

  /**
   * Empty if no button is selected.
   */
  get selectedAction(): string {
    return this._buttons.find(button => button.selected)?.action ?? '';
  }

  clearSelected(): void {
    for (const button of this._buttons) button.selected = false;
  }

  override addChild<U extends BaseContainer[]>(...children: U): U[0] {
    for (const child of children) {
      // The check for a known button keeps one that is added again from taking a second index,
      // which would shift the hotkeys of later buttons.
      if (child instanceof TButton && !this._buttons.includes(child)) {
        this._buttons.push(child);
        child.addEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
      }
      if (Interfaces.check(child, 'IQVThemeComponent')) child.theme = this.theme;
    }
    return super.addChild(...children);
  }

  /**
   * Hides all buttons together with the group. They become visible again one by one, when they are updated.
   */
  override drawVisibility(visible: boolean): void {
    super.drawVisibility(visible);
    if (!visible) for (const button of this._buttons) button.visible = false;
  }

  private eventListenerSelect(_type: string, source: TButton): void {
    for (const button of this._buttons) if (button !== source) button.selected = false;
    this.callEvent(SimpleCall.ACTION, { action: this.action });
  }

  private eventListenerHotkey(type: string, _target: unknown, hotkey: HotkeyData): void {
    // For example, "gameQuick3" yields "3" and so the button at index 3. Other hotkeys yield
    // undefined and are left to other listeners.
    const digit = /^gameQuick([0-5])$/.exec(hotkey.action)?.[1];
    if (!digit || !DisplayUtils.isOnVisible(this)) return;
    // The hotkey is consumed before the button is examined, so it goes no further even if the
    // button is hidden or the group is not clickable.
    hotkey.stopPropagation?.();
    const own = this._buttons[Number(digit)];
    const button = digit === '1' && !own?.visible ? this._buttons[LONE_BUTTON] : own;
    // Repeats of a held key are dropped, as each one would toggle the button again.
    if (!button?.visible || !this.clickable || hotkey.key?.repeat) return;
    button.selected = !button.selected;
    this.eventListenerSelect(type, button);
  }
}

Interfaces.mark(QuickActions, 'IFocusTarget', 'IQuickActions', 'IActionElement');

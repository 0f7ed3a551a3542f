/*
 * Copies keyboard shortcuts from the settings into the `Hotkeys` registry and lists them for
 * display. Settings named `hotkeyAction…` hold the keys of one shortcut, those named
 * `hotkeyGroup…` switch a group on or off, and `useHotkeys` is the master switch. `register`
 * enters the permitted shortcuts, applies the group states, and then subscribes to setting
 * changes, which `eventListenerSetting` passes on one by one. The class keeps no state of its own,
 * so settings and registry are tied together only by the ids that `extractId` cuts from the names.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { HotkeyCoreGroup, type HotkeyMode } from '../../display/input/HotkeyCore';
import { Hotkeys } from '../../display/input/Hotkeys';

/** A keyboard shortcut, as the settings list it. */
export interface HotkeyRow {
  setting: string;
  hotkey: string;
  keys: string;
  group: string;
  label: string;
  editable: boolean;
  fake: boolean;
  pressMode: string;
}

const USE = 'useHotkeys';
const GROUP = 'hotkeyGroup';
const ACTION = 'hotkeyAction';

/**
 * An empty permission string permits the shortcut without asking `ClientPermissions`.
 */
function permitted(node: INode | null): boolean {
  const permissions = XPath.string(node, '@permissions');
  return !permissions || ClientPermissions.checkPermission(permissions);
}

/** Updates the registered keyboard shortcuts when the player changes the settings. */
export class PokerHotkeys {
  static readonly SETTING_USE_HOTKEYS = USE;
  static readonly SETTING_HOTKEY_GROUP = GROUP;
  static readonly SETTING_HOTKEY_ACTION = ACTION;

  static register(): void {
    for (const [name, keys] of Object.entries(AppSettings.getRecords(ACTION))) {
      const id = this.extractId(name, ACTION);
      const node = AppSettings.node(name);
      // These shortcuts are neither registered nor removed here, so whatever the registry holds
      // for them stays as it is.
      if (
        id.startsWith(HotkeyCoreGroup.CORE) ||
        XPath.boolean(node, '@fake') ||
        this.isHotkeyFocusAction(node)
      )
        continue;
      const mode = XPath.string(node, '@mode') as HotkeyMode | '';
      // Without a mode the options are empty, which leaves the choice to `Hotkeys`.
      if (permitted(node)) Hotkeys.register(id, keys, mode ? { mode } : {});
      else Hotkeys.remove(id);
    }
    this.updateHotkeysGroupsState();
    AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventListenerSetting, this);
    QVLog.info('[hotkeys] Register hotkeys success', this);
  }

  static updateHotkeysGroupsState(): void {
    for (const name of Object.keys(AppSettings.getRecords(GROUP))) this.switchGroup(name);
  }

  static getHotkeysGroup(group: string): ArrayCollection<HotkeyRow> {
    // The group "lobby" gives the prefix `hotkeyActionLobby`.
    const prefix = ACTION + group.charAt(0).toUpperCase() + group.slice(1);
    const rows: HotkeyRow[] = [];
    for (const [setting, value] of Object.entries(AppSettings.getRecords(prefix))) {
      const node = AppSettings.node(setting);
      if (!node || XPath.boolean(node, '@hidden') || this.isHotkeyFocusAction(node) || !permitted(node))
        continue;
      // Cut by `ACTION`, not by the longer prefix, so that the id equals the one used in
      // `register`: `hotkeyActionLobbyOpen` gives `lobbyOpen`.
      const hotkey = this.extractId(setting, ACTION);
      // A shortcut without keys in its setting shows the ones that the registry holds for its id.
      rows.push({
        setting,
        hotkey,
        group,
        keys: Hotkeys.parseFromKeys(value ? Hotkeys.parseToKeys(value) : Hotkeys.getHotKey(hotkey)),
        label: XPath.string(node, '@label'),
        editable: XPath.boolean(node, '@editable', true),
        fake: XPath.boolean(node, '@fake'),
        pressMode: XPath.string(node, '@pressMode'),
      });
    }
    return new ArrayCollection(rows);
  }

  /** True for a shortcut that moves the focus on macOS, where the browser uses these keys itself. */
  static isHotkeyFocusAction(node: INode | null): boolean {
    return XPath.boolean(node, '@focusAction') && AppInfo.os('mac') && !AppInfo.isDesktop3D;
  }

  static eventListenerSetting(_type: string, _target: unknown, names: readonly string[]): void {
    for (const name of names) {
      if (name.startsWith(ACTION)) Hotkeys.update(this.extractId(name, ACTION), AppSettings.string(name));
      else if (name.startsWith(GROUP)) this.switchGroup(name);
      else if (name === USE) this.updateHotkeysGroupsState();
    }
  }

  /**
   * Removes as many characters as the prefix has, without checking that they match, and lowers the
   * next one: `hotkeyActionFold` gives `fold`.
   */
  static extractId(name: string, prefix: string): string {
    return name.charAt(prefix.length).toLowerCase() + name.slice(prefix.length + 1);
  }

  /**
   * A group is on only if its own setting and the master switch are both on. Switching the master
   * off therefore leaves the group settings untouched, and they apply again when it is switched
   * on.
   */
  private static switchGroup(name: string): void {
    Hotkeys.group(this.extractId(name, GROUP), AppSettings.boolean(name) && AppSettings.boolean(USE));
  }
}

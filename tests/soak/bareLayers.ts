// The layers above the pages, without their pictures: the side menu and the notices.
import { SimpleCall } from '../../src/core/events/SimpleCall';
import type { BackTarget } from '../../src/display/input/BackList';
import { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { Resolution } from '../../src/display/stage/Resolution';
import { PokerActions } from '../../src/net/vocabulary/views/PokerActions';
import { NetworkServices } from '../../src/services/NetworkServices';
import type { IApplication } from '../../src/shell/pages/IApplication';
import { MobileActions } from '../../src/shell/pages/MobileActions';

/**
 * Gives both layers an empty method and a plain field in place of drawing, so that callers can use
 * them without pictures.
 */
class Layer extends InteractiveContainer {
  theme = '';
  invalidateComplexLabel(): void {}
}

export class Menu extends Layer implements BackTarget {
  readonly temporary = false;
  application!: IApplication;
  opened = false;

  show(): void {
    // A menu that is already open, or has no lobby behind it, stays as it is and reports no
    // change.
    if (this.opened || !NetworkServices.networks.lobby) return;
    this.opened = true;
    // From now on the back list can close the menu through `back`. `hide` must take it out again,
    // so the two calls stay in pairs.
    Resolution.back.add(this);
    this.callEvent(SimpleCall.CHANGE);
  }

  hide(): void {
    if (!this.opened) return;
    this.opened = false;
    Resolution.back.remove(this);
    this.callEvent(SimpleCall.CHANGE);
  }

  back(): void {
    this.hide();
  }

  /** Selects an entry of the menu. */
  choose(action: string): void {
    // Closes first, so listeners to the action already find the menu closed and out of the back
    // list.
    this.hide();
    this.callEvent(SimpleCall.ACTION, {
      action: action === PokerActions.LOBBY_LOGOUT ? MobileActions.LOGOUT : action,
    });
  }

  setDataRoot(): void {}
}

export class Notices extends Layer {
  /** The action of each notice, by the notice's id. */
  readonly shown = new Map<string, string>();

  showNotification(
    id: string,
    _state: string,
    _priority: number,
    _message: string,
    _time = 0,
    applyAction = '',
  ): string {
    // A second notice with the same id replaces the action of the first.
    this.shown.set(id, applyAction);
    return id;
  }

  hideNotification(id: string, group = false): boolean {
    // With `group`, the id works as a prefix: "seat" would remove both "seat1" and "seat2".
    const ids = [...this.shown.keys()].filter(other => (group ? other.startsWith(id) : other === id));
    for (const each of ids) this.shown.delete(each);
    return ids.length > 0;
  }

  hideNotifications(...idsToKeep: string[]): void {
    // Deleting during the loop is fine, since a Map's iterator copes with removed keys.
    for (const id of this.shown.keys()) if (!idsToKeep.includes(id)) this.shown.delete(id);
  }

  tap(id: string): void {
    // Only reports the tap. The notice stays until somebody hides it.
    this.callEvent(SimpleCall.ACTION, { action: this.shown.get(id), notificationId: id });
  }
}

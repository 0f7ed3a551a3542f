/*
 * Builds dialogs, toasts and shades from settings entries and pools those no longer shown. The
 * constructor sorts the permitted entries into buildable ones and animations. A request first
 * looks for a parked element with the same theme and id, and builds one from the entry if there is
 * none. Callers of the shared instance also share its pools and animation objects.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { AppSettings } from '../../core/settings/AppSettings';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import type { DataSprite } from '../../display/binding/DataSprite';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import type { Background } from '../../framework/components/Background';
import type { IDialog, IDialogAnimation, OpenRecord } from '../window/IDialog';
import type { Message } from './Message';

/**
 * Serves both as a node name in the settings and as the id that getMessage looks up, so the entry
 * for toasts needs the id "message" as well. The same holds for "modal".
 */
export const MESSAGE = 'message';
export const MODAL = 'modal';
const BUILT = new Set(['dialog', MESSAGE, MODAL]);

type Stocked = DataSprite & { theme: string };

/** Creates dialogs, toasts and shades from the settings. Keeps the unused ones for all layers. */
export class InteractionStock {
  private static _shared: InteractionStock | undefined;

  private readonly _build = new Map<string, INode>();
  private readonly _animation = new Map<string, IDialogAnimation>();
  /** Unused elements by theme and id. */
  private readonly _pool = new Map<string, Stocked[]>();

  /** Reads the settings and the permissions only once, on first use. */
  static get shared(): InteractionStock {
    return (InteractionStock._shared ??= new InteractionStock(AppSettings.node('interaction')));
  }

  /**
   * Dialogs, toasts and shades share one set of ids, and a later entry replaces an earlier one
   * with the same id. Animations are created right here, the others on request.
   */
  constructor(settings: INode | null) {
    for (const entry of XPath.getChildren(settings)) {
      const permission = XPath.string(entry, '@permission');
      if (permission && !ClientPermissions.checkPermission(permission)) continue;
      const id = XPath.string(entry, '@id');
      const kind = XPath.nodeName(entry);
      if (BUILT.has(kind)) this._build.set(id, entry);
      else if (kind === 'animation') this._animation.set(id, create(entry));
    }
  }

  canBuild(id: string): boolean {
    const entry = this._build.get(id);
    if (XPath.exists(entry, '@new')) return ObjectBuilder.hasClass(XPath.string(entry, '@new'));
    if (XPath.exists(entry, '@component'))
      return ObjectBuilder.hasComponent(XPath.string(entry, '@component'));
    return !!entry;
  }

  getDialog(id: string, theme: string, record: OpenRecord): IDialog | undefined {
    const parked = this.unpark<IDialog>(theme, id);
    parked?.invalidateComplexLabel();
    const entry = this._build.get(id);
    if (parked || !entry) return parked;
    // Writes into the caller's own object, but only when a new dialog is built.
    record['theme'] = theme;
    const dialog: IDialog = XPath.exists(entry, '@component')
      ? ObjectBuilder.createComponent(id, record)
      : Object.assign(create(entry), { theme });
    // Dialogs that name the same animation share one object.
    dialog.animation = this._animation.get(XPath.string(entry, '@animation'));
    return dialog;
  }

  getMessage(theme: string): Message | undefined {
    return this.take<Message>(theme, MESSAGE, (message, entry) => {
      message.isAutoSize = true;
      message.skin = XPath.string(entry, '@skin');
      message.icon = XPath.string(entry, '@icon');
    });
  }

  getModal(theme: string): Background | undefined {
    return this.take<Background>(theme, MODAL, (shade, entry) => {
      shade.skin = XPath.string(entry, '@skin');
      shade.clickable = true;
    });
  }

  /** Removes an element from the screen and keeps it for later. Destroys it if it can't be stored. */
  park(element: Stocked, id: string): void {
    const storable = Interfaces.cast(element, 'IStoreComponent');
    element.visible = false;
    storable?.store();
    element.parent?.removeChild(element);
    if (!storable) element.destructor();
    // The theme at this moment selects the pool. The check below keeps destroyed elements out, and
    // a second call for the same element can't add it twice, which would hand one object to two
    // callers.
    const pool = this.getPool(element.theme, id);
    if (!element.destroyed && !pool.includes(element)) pool.push(element);
  }

  /**
   * Destroys only parked elements. Those on screen are not in a pool, and the entries stay, so new
   * ones can still be built.
   */
  clear(): void {
    for (const pool of this._pool.values()) for (const element of pool) element.destructor();
    this._pool.clear();
  }

  /**
   * Runs `setUp` only for a new element. A reused one keeps its skin and just becomes visible
   * again, because `park` hid it.
   */
  private take<T extends Stocked>(theme: string, id: string, setUp: (element: T, entry: INode) => void) {
    let element = this.unpark<T>(theme, id);
    const entry = this._build.get(id);
    if (element) element.visible = true;
    else if (entry) setUp((element = create(entry) as T), entry);
    if (element) element.theme = theme;
    return element;
  }

  private unpark<T extends Stocked>(theme: string, id: string): T | undefined {
    const element = this.getPool(theme, id).pop() as T | undefined;
    Interfaces.cast(element, 'IStoreComponent')?.restore();
    return element;
  }

  private getPool(theme: string, id: string): Stocked[] {
    const key = `${theme}/${id}`;
    const pool = this._pool.get(key) ?? [];
    // Stored even when empty, so that a push by `park` reaches the map.
    this._pool.set(key, pool);
    return pool;
  }
}

/**
 * A constant below the class is enough, because it is first read when an instance is constructed,
 * after the module has loaded.
 */
const create = (entry: INode) => ObjectBuilder.createClass(XPath.string(entry, '@new'));

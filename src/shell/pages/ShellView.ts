import { AnalyticsManager } from '../../core/analytics/AnalyticsManager';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { InteractionNode } from '../../dialogs/layer/InteractionNode';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Await } from '../../display/stage/Await';
import { Resolution } from '../../display/stage/Resolution';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import type { IPageProcessDependent } from './IPageProcessDependent';
import { MobileActions } from './MobileActions';
import { MobilePages } from './MobilePages';
import type { SwitchRequest } from './SwitchRequest';

export interface DialogAction extends ActionData {
  id: string;
  variation?: string;
}

/** Handlers by dialog id. They run as methods of the page or screen. */
export type DialogActionsMap = Record<string, (data: DialogAction) => unknown>;

/** Dialogs whose actions are not sent to analytics: they contain amounts and secrets, or happen too often. */
const UNTRACKED_DIALOGS = new Set([
  'DialogMessage',
  'DialogBuyChipsMobile',
  'DialogBuyChips',
  'DialogRebuyMobile',
  'DialogRebuy',
  'DialogPlayerNote',
  'DialogPassword',
  'DialogNewRoundMobile',
  'DialogNewRound',
]);

/**
 * Base class of pages and screens, with a build, a layout for each orientation, a time limit for the
 * creation, and dialogs.
 */
export abstract class ShellView extends BuilderQVComponent {
  protected _created = false;
  protected _failed = false;
  protected _orientation = Resolution.orientation;
  protected _mapActionsDialogs: DialogActionsMap = {};
  /** Listeners that are removed by `stop`. */
  protected readonly _whileStarted = new Subscriptions(this);
  private _creationWaits: (Await | Delay)[] = [];

  abstract get id(): string;
  abstract get buildName(): string;
  abstract get layoutName(): string;

  /** True once the view is built. A view that has only been under others on a stack is not built yet. */
  get configured(): boolean {
    return this._configured;
  }

  get created(): boolean {
    return this._created;
  }

  get failed(): boolean {
    return this._failed;
  }

  /** If false, the input is locked and the busy screen is shown during the creation. */
  get fastInit(): boolean {
    return true;
  }

  get interaction(): InteractionNode | undefined {
    return this.element('interaction', InteractionNode);
  }

  protected abstract initializeComplete(): void;
  protected abstract initializeFailed(message?: string): void;
  protected abstract eventListenerAction(type: string, target: unknown, data: ActionData): void;

  protected build(): void {
    this.refreshOrientation();
    ObjectBuilder.build(this, this._theme, this.buildName);
    this.walkChildren();
    this.recreateLayout();
    this._layout?.setSize(this.width, this.height);
  }

  protected configurateDependencies(): void {
    for (const element of this._elements.values()) {
      Interfaces.cast(element, 'IElementsDependent')?.setElements(this._elements);
    }
  }

  protected refreshOrientation(): void {
    this._orientation = Resolution.orientation;
  }

  protected refreshOrientationDependent(): void {}

  /** Uses the layout for the current orientation, or the common one. */
  protected recreateLayout(): void {
    const id = this._layout?.id ?? '';
    if (!id.includes(this._orientation) && /.(Portrait|Landscape)/.test(id)) {
      this._layout?.destructor();
      this._layout = undefined;
    }
    if (this._layout) return;
    const turned = this.layoutName + this._orientation;
    const name = TreeLayout.hasIdInSource(turned, this._theme) ? turned : this.layoutName;
    this._layout = new TreeLayout(name, this, this._theme);
  }

  /** Completes the creation when the stage has settled, or lets it fail after the limit. */
  protected awaitCreation(limit: number, reason?: string): void {
    this.cancelCreation();
    this._creationWaits = [
      Await.wait(() => this.initializeComplete()),
      Delay.wait(limit, () => this.initializeFailed(reason)),
    ];
  }

  protected cancelCreation(): void {
    for (const wait of this._creationWaits.splice(0)) wait.destructor();
  }

  /** Stores the result of the creation. Returns false if the creation had already ended. */
  protected endCreation(created: boolean): boolean {
    if (this._created || this._failed) return false;
    this._created = created;
    this._failed = !created;
    this.cancelCreation();
    return true;
  }

  protected tellDependents(...steps: (keyof IPageProcessDependent)[]): void {
    for (const element of this._elements.values()) {
      if (Interfaces.check(element, 'IPageProcessDependent')) for (const step of steps) element[step]();
    }
  }

  /** Listens to the elements and the dialogs until `stop`. */
  protected listenToActions(): void {
    this._whileStarted.on(this.interaction, { [SimpleCall.ACTION]: this.eventListenerInteraction });
    for (const element of this._elements.values()) {
      if (Interfaces.check(element, 'IActionElement')) {
        this._whileStarted.on(element, { [SimpleCall.ACTION]: this.eventListenerElementAction });
      }
    }
  }

  /** Controls without an action, such as a tab bar, raise the event without data. */
  private eventListenerElementAction(type: string, target: unknown, data?: ActionData | null): void {
    if (data) this.eventListenerAction(type, target, data);
  }

  protected requestSwitch(request: SwitchRequest): void {
    this.callEvent(SimpleCall.SWITCH, request);
  }

  goToTables(): void {
    this.requestSwitch({ page: MobilePages.TABLES });
  }

  goToLogin(): void {
    this.requestSwitch(MobileActions.LOGOUT);
  }

  protected createActionsDialogsMap(): DialogActionsMap {
    return {
      [InteractionIds.DIALOG_MESSAGE]: this.eventDialogMessage,
      [InteractionIds.DIALOG_CONNECTION]: this.eventDialogConnection,
    };
  }

  protected eventDialogMessage({ variation }: DialogAction): void {
    this.interaction?.hideDialog(InteractionIds.DIALOG_MESSAGE, variation);
  }

  /** Called when the player doesn't want to wait for the connection any longer. */
  protected eventDialogConnection(_data: DialogAction): void {
    this.requestSwitch(MobileActions.GIVE_UP);
  }

  protected eventListenerInteraction(_type: string, _target: unknown, data: DialogAction): void {
    const dialog = Interfaces.cast(data.subTargets?.[0], 'IDialog');
    if (!dialog) return;
    const { id } = dialog;
    const { action } = data;
    QVLog.info(`[application][action][dialog] Dialog « ${id} », call Action « ${action} »`, this);
    this._mapActionsDialogs[id]?.call(this, data);
    if (AnalyticsManager.fbAvailable) {
      AnalyticsManager.trackEventFB(AnalyticsManager.FB_ACTION_DIALOG_ACTION, {
        ...AnalyticsManager.formatActionParams(action, data.currentTarget),
        [AnalyticsManager.FB_CUSTOM_PARAM_DIALOG_ID]: id,
      });
    }
    if (AnalyticsManager.gaAvailable && !UNTRACKED_DIALOGS.has(id)) {
      AnalyticsManager.trackEventGA(AnalyticsManager.GA_CATEGORY_DIALOG_ACTION, `${id}][${action}`, '');
    }
  }

  /** Writes a title and all non-empty lines to the log. */
  protected logBlock(title: string, ...lines: (string | undefined)[]): void {
    QVLog.info([`[application] ${title}`, ...lines.filter(Boolean)].join('\n    '), this);
  }
}

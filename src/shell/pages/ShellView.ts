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

/** By dialog id; the handlers run as methods of the page or screen. */
export type DialogActionsMap = Record<string, (data: DialogAction) => unknown>;

/** Their actions carry amounts and secrets, or come too often. */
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

/** What pages and screens have in common: a build, a layout for each orientation, a creation with a time limit, dialogs. */
export abstract class ShellView extends BuilderQVComponent {
  protected _created = false;
  protected _failed = false;
  protected _orientation = Resolution.orientation;
  protected _mapActionsDialogs: DialogActionsMap = {};
  /** Listeners that end with `stop`. */
  protected readonly _whileStarted = new Subscriptions(this);
  private _creationWaits: (Await | Delay)[] = [];

  abstract get id(): string;
  abstract get buildName(): string;
  abstract get layoutName(): string;

  /** It has been built; one that only lies under others on a stack has not. */
  get configured(): boolean {
    return this._configured;
  }

  get created(): boolean {
    return this._created;
  }

  get failed(): boolean {
    return this._failed;
  }

  /** A slow one has the input locked and the busy screen shown while it is created. */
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

  /** Takes the layout for the present orientation, or the one for both. */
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

  /** Creation completes when the stage has settled, or fails after the limit. */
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

  /** Marks how creation ended; false when it had ended before. */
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

  /** Hears the elements and the dialogs until `stop`. */
  protected listenToActions(): void {
    this._whileStarted.on(this.interaction, { [SimpleCall.ACTION]: this.eventListenerInteraction });
    for (const element of this._elements.values()) {
      if (Interfaces.check(element, 'IActionElement')) {
        this._whileStarted.on(element, { [SimpleCall.ACTION]: this.eventListenerElementAction });
      }
    }
  }

  /** A control that has no action of its own, like a bar of tabs, raises the event without one. */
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

  /** The player won't wait for the connection any longer. */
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

  /** A block of the log: a title, and the lines that have a text. */
  protected logBlock(title: string, ...lines: (string | undefined)[]): void {
    QVLog.info([`[application] ${title}`, ...lines.filter(Boolean)].join('\n    '), this);
  }
}

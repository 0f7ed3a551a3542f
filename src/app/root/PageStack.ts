import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { describeParams } from '../../shell/pages/describeParams';
import type { IApplication } from '../../shell/pages/IApplication';
import type { SwitchResult } from '../../shell/pages/Switcher';
import { SwitchPageType } from '../../shell/pages/SwitchPageType';
import type { ViewParams } from '../../shell/pages/SwitchRequest';
import { MobileApplication_Switcher } from './MobileApplication_Switcher';
import { View, type PageClass } from './View';

/**
 * Stack of the pages that the player can go back to, and the pool of pages that were left. Raises "switch" and
 * "action" of the current page, "complete" with the result of a switch, and "failed". The data of "failed" is true if
 * no page is left to return to.
 */
export class PageStack extends EventCaller {
  readonly switcher: MobileApplication_Switcher;
  private _views: View[] = [];
  private _pool: View[] = [];
  private _view: View | null = null;

  constructor(private readonly _owner: IApplication) {
    super();
    this.switcher = new MobileApplication_Switcher(_owner);
    this.switcher.addEvent(SimpleCall.COMPLETE, (_type, _target, result) => this.complete(result));
    this.switcher.addEvent(SimpleCall.FAILED, (_type, _target, result) => this.fail(result));
  }

  get views(): readonly View[] {
    return this._views;
  }

  get current(): View | null {
    return this._view;
  }

  /** Opens a page. With `swap`, it replaces the current one. */
  push(page: PageClass, params: ViewParams | undefined, type: SwitchPageType, swap: boolean): void {
    const what = `${swap ? 'Swap page' : 'Add active page'} '${page.name} / ${this._views.length}'`;
    this.log(`${what} [${type}]${this.switchingTag}${describeParams(params)}`);
    this.stopSwitching();
    const from = this._view;
    if (from) this.stopView(from, swap);
    this.switcher.switchPage(from, this.createView(page, params), type);
  }

  addEmpty(page: PageClass, params?: ViewParams): void {
    this.log(`Add empty page '${page.name} / ${this._views.length}'${describeParams(params)}`);
    this.startView(this.createView(page, params));
  }

  /** Goes back to the page with this index. With a negative index, goes back by one page. */
  back(index: number, params: ViewParams | null | undefined, type: SwitchPageType): boolean {
    const size = this._views.length;
    if (size <= 1 || index >= size - 1) {
      this.log(`Page back to ${index}/${size - 1} canceled`);
      return false;
    }
    const { switchingTag } = this;
    this.stopSwitching();
    const keep = index < 0 ? size - 1 : index + 1;
    for (const view of this._views.splice(keep).toReversed()) {
      if (view === this._view) this.stopView(view);
      else this.closeView(view);
    }
    const to = this._views.at(-1)!;
    if (params !== undefined) to.changeParams(params);
    this.log(`Page back to '${to.id}' [${index}/${size}][${type}]${switchingTag}${describeParams(params)}`);
    if (to === this._view && to.page) {
      this.log('Page back instantly..');
      this.complete({ from: null, to, created: true });
    } else {
      this.switcher.switchPage(to === this._view ? null : this._view, to, type);
    }
    return true;
  }

  private get switchingTag(): string {
    return this.switcher.active ? '[switching..]' : '';
  }

  private createView(page: PageClass, params: ViewParams | undefined): View {
    const view = this._pool.find(pooled => pooled.page instanceof page) ?? new View(this._owner, page);
    this._pool = this._pool.filter(pooled => pooled !== view);
    view.changeParams(params);
    this._views.push(view);
    return view;
  }

  private stopSwitching(): void {
    const result = this.switcher.stop();
    if (!result) return;
    const dropped = result.created ? result.from : result.to;
    if (dropped) this.closeView(dropped);
    this._view = result.created ? result.to : result.from;
  }

  private startView(view: View): void {
    view.addEvent(SimpleCall.SWITCH, this.passOn, this);
    view.addEvent(SimpleCall.ACTION, this.passOn, this);
    this._view = view;
    view.start();
  }

  private stopView(view: View, remove = false): void {
    view.stop();
    view.removeEvent(SimpleCall.SWITCH, this.passOn, this);
    view.removeEvent(SimpleCall.ACTION, this.passOn, this);
    if (remove) this._views = this._views.filter(other => other !== view);
  }

  /** Closes a page. If it has left the stack, it forgets its state and goes to the pool. */
  private closeView(view: View): void {
    if (view === this._view) this._view = null;
    const left = !this._views.includes(view);
    view.close(left);
    if (left && !this._pool.includes(view)) this._pool.push(view);
  }

  private complete(result: SwitchResult<View>): void {
    this.log(`Switch to page success '${result.to.id}'`);
    const fromId = result.from?.id ?? '';
    if (result.from) this.closeView(result.from);
    if (this._views.length === 1) for (const view of this._pool.splice(0)) view.destructor();
    this.startView(result.to);
    this.callEvent(SimpleCall.COMPLETE, { fromId, toId: result.to.id });
  }

  /** Returns to the page that was left. The failure is fatal if there is none, or if the first page has failed. */
  private fail({ from, to }: SwitchResult<View>): void {
    this.log(`Switch to page '${to.id}' from '${from?.id ?? ''}' page failed`);
    const fatal = !from || to === this._views[0];
    if (!fatal) {
      if (this._views.includes(from)) {
        this._views = this._views.filter(view => view !== to);
        to.destructor();
      } else {
        // The player was going back to this page, and may try again.
        this.closeView(to);
        this._views.push(from);
      }
      if (!from.page) from.create();
      this.startView(from);
    }
    this.callEvent(SimpleCall.FAILED, fatal);
  }

  private passOn(type: string, _view: View, data: unknown): void {
    this.callEvent(type, data);
  }

  private log(text: string): void {
    QVLog.info(`[application] ${text}`, this._owner);
  }
}

/*
 * Works out how high a panel must be when closed and whether closing it would hide anything.
 * Elements join with roles such as main, trigger or a marked part, in any order, and each role
 * taken leads to a new calculation. The calculation also runs when the panel raises refresh or
 * resize. Its result goes to the panel's heights and to the trigger's visibility; a change of that
 * visibility comes back as an event and sets whether the panel stays open.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { GroupController } from '../../display/objects/GroupController';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { RootContainer } from '../../display/objects/RootContainer';
import { isInstance } from './isInstance';

type Element = RootContainer;

/** Panel that animates between a closed and an open height. */
interface ResizableContent extends InteractiveContainer {
  alwaysOpen: boolean;
  closedHeight: number;
  openedHeight: number;
  switchState(): void;
}

interface TextRows extends Element {
  getLineY(index: number): number;
  getLineHeight(index: number): number;
}

const MAIN_ARC = 'main';
const TRRIGGER = 'trigger';
const VISIBLE_WHEN_MINIMIZED = 'visibleWhenMinimized';
const CLOSED_HEIGHT_TEXT_ROWS = 'closedHeightTextRows';

const bottomOf = ({ y, height }: Element): number => y + height;

/**
 * Turns a content into a collapsible panel. When closed, it shows the elements marked for it, or the first
 * rows of a text. The button that opens it is visible only if something is hidden.
 */
export class GCAnimatedResizableContent extends GroupController<Element> {
  private _main: ResizableContent | undefined;
  private _trigger: Element | undefined;
  private _minimized: Element[] = [];
  private _text: TextRows | undefined;
  private _rows = 0;

  override destructor(): void {
    super.destructor();
    this.setMain(undefined);
    this.setTrigger(undefined);
    this._minimized = [];
    this._text = undefined;
  }

  override setElement(element: Element, params: readonly string[] = []): void {
    super.setElement(element, params);
    // A parameter is a role, optionally with a value after a colon: "closedHeightTextRows:3"
    // becomes the pieces "closedHeightTextRows" and "3". A role that the element's class can't
    // fill ends the loop, and later roles are dropped.
    for (const param of params) if (param && !this.takeRole(element, param.split(':'))) return;
  }

  override removeElement(element: Element): void {
    super.removeElement(element);
    if (element === this._main) this.setMain(undefined);
    if (element === this._trigger) this.setTrigger(undefined);
    if (element === this._text) this._text = undefined;
    this._minimized = this._minimized.filter(other => other !== element);
  }

  /** Assigns the roles in `pieces`. Returns true if the element can have other roles, too. */
  private takeRole(element: Element, pieces: readonly string[]): boolean {
    let fit = true;
    if (pieces.includes(MAIN_ARC)) {
      if (!isInstance<ResizableContent>(element, 'AnimatedResizableContent')) {
        QVLog.error(`${element.name} is not AnimatedResizableContent`, this);
        return false;
      }
      this.setMain(element);
    } else if (pieces.includes(TRRIGGER)) this.setTrigger(element);
    else {
      if (pieces.includes(VISIBLE_WHEN_MINIMIZED)) this._minimized.push(element);
      if (pieces.includes(CLOSED_HEIGHT_TEXT_ROWS)) fit = this.setText(element, pieces[1]);
    }
    // Roles arrive one at a time, so this often runs while others are still missing. The
    // calculation then returns early, and the last role to arrive completes it.
    this.refresh();
    return fit;
  }

  private setMain(element: ResizableContent | undefined): void {
    for (const type of [SimpleCall.REFRESH, SimpleCall.RESIZE]) {
      // The old panel loses its listeners before the new one gets them, so a replaced panel can't
      // start calculations any more.
      this._main?.removeEvent(type, this.refresh, this);
      element?.addEvent(type, this.refresh, this);
    }
    this._main = element;
  }

  private setTrigger(element: Element | undefined): void {
    this._trigger?.removeEvent(SimpleCall.ACTION, this.eventListenerTrigger, this);
    this._trigger?.removeEvent(SimpleCall.ENABLER, this.eventListenerEnabler, this);
    this._trigger = element;
    element?.addEvent(SimpleCall.ACTION, this.eventListenerTrigger, this);
    element?.addEvent(SimpleCall.ENABLER, this.eventListenerEnabler, this);
  }

  private setText(element: Element, rows: string | undefined): boolean {
    if (element === this._text) return true;
    if (!rows) {
      const example = `${CLOSED_HEIGHT_TEXT_ROWS}:3`;
      QVLog.error(`${CLOSED_HEIGHT_TEXT_ROWS} should have syntax like ${example}`, this);
      // A missing row count is logged, but the element keeps its other roles. Only a wrong class,
      // below, stops them.
      return true;
    }
    if (!isInstance<TextRows>(element, 'QVTextField')) {
      QVLog.error(`${element.name} is not QVTextField`, this);
      return false;
    }
    this._text = element;
    this._rows = Number(rows);
    return true;
  }

  private eventListenerTrigger(): void {
    this._main?.switchState();
  }

  /** If nothing is hidden, the panel always stays open. */
  private eventListenerEnabler(): void {
    if (this._main && Interfaces.check(this._trigger, 'IVisible')) {
      this._main.alwaysOpen = !this._trigger.visible;
    }
  }

  private refresh(): void {
    const main = this._main;
    let lowest: Element | undefined;
    // Runs at every step of the panel's animation, so it must be fast.
    for (const element of this._minimized) {
      // With equal bottoms the later element wins. A text marked after another element of the same
      // bottom is therefore the one compared with _text below.
      if (element.visible && (!lowest || bottomOf(element) >= bottomOf(lowest))) lowest = element;
    }
    // Without a panel or a visible marked element, the heights and the trigger stay as they were.
    if (!main || !lowest) return;
    const bottom = bottomOf(lowest);
    let overflow: boolean;
    // The row count matters only if the text is also marked as visibleWhenMinimized and is the
    // lowest such element. Otherwise its full bottom is just one of the candidates.
    if (lowest === this._text) {
      const text = this._text;
      // Indexes start at 0, so with 3 rows this asks for index 4, the fifth line. A text with four
      // lines doesn't count as overflowing, although its last line lies below the closed height.
      // The test needs a line that doesn't exist to have no positive y.
      overflow = text.getLineY(this._rows + 1) > 0;
      let closedHeight = 0;
      for (let row = 0; row < this._rows; row++) {
        // For a text at y 10 with rows 20 apart and 18 high, three rows give 28, 48 and 68, so the
        // closed height is 68.
        closedHeight = Math.max(closedHeight, text.y + text.getLineY(row) + text.getLineHeight(row));
      }
      main.closedHeight = closedHeight;
      // A bottom of 0 is not passed on, so the panel keeps its earlier opened height.
      if (bottom) main.openedHeight = bottom;
    } else {
      overflow = false;
      for (let index = main.numElements - 1; index >= 0 && !overflow; index--) {
        const child = main.getElementAt(index) as Element;
        // Skip the panel's mask. It is a child, too, and has the panel's current height.
        if (child === main.mask) continue;
        // One visible child that isn't marked and reaches below the marked ones is enough. With a
        // marked bottom of 30, a list that ends at 230 overflows.
        overflow = child.visible && bottomOf(child) > bottom && !this._minimized.includes(child);
      }
      main.closedHeight = bottom;
    }
    // Last step, after the heights are set: a change here raises the enabler event, and
    // eventListenerEnabler then updates alwaysOpen.
    if (Interfaces.check(this._trigger, 'IVisible')) this._trigger.visible = overflow;
  }
}

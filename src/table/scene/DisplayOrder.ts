/*
 * Keeps the focused element as the last child, so that it is drawn above its siblings. Adding a
 * child subscribes to its press and focus events, and removing it cancels them. A press or a focus
 * event moves the element to the end and passes the focused flag on from the previous holder.
 */
import type { Container } from 'pixi.js';
import { Interfaces, type Markers } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { MouseCall } from '../../display/objects/MouseCall';
import { QVComponent } from '../../framework/components/QVComponent';

/** A layer that brings a pressed or focused element to the top. Hidden while it is empty. */
export class DisplayOrder extends QVComponent {
  private focusedElement: Markers['IFocused'] | null = null;

  constructor() {
    super();
    // Listen to the children, because elements can also remove themselves.
    this.on('childAdded', child => this.follow(child, true));
    this.on('childRemoved', child => this.follow(child, false));
    // No child event has occurred yet, so the empty layer has to be hidden here.
    this.visibility.process('content', false);
  }

  setFocusAt(index: number): void {
    const element = this.children[index];
    // An index of -1, from an unknown element or when no child is visible, leaves the focus as it
    // is.
    if (!element) return;
    // Clear the old flag before setting the new one. If both are the same element, it ends up
    // focused.
    if (this.focusedElement) this.focusedElement.focused = false;
    this.setChildIndex(element, this.children.length - 1);
    this.focusedElement = Interfaces.cast(element, 'IFocused');
    if (this.focusedElement) this.focusedElement.focused = true;
  }

  setFocusAtDisplayObject(element: Container): void {
    this.setFocusAt(this.children.indexOf(element));
  }

  private follow(element: Container, on: boolean): void {
    this.visibility.process('content', this.children.length > 0);
    // Forget a removed element, or the next change of focus would still write to it.
    if (!on && Interfaces.cast(element, 'IFocused') === this.focusedElement) this.focusedElement = null;
    const source = Interfaces.cast(element, 'IEventCaller');
    // Both directions share the same calls, so each subscription is removed with exactly the
    // arguments that added it.
    const method = on ? 'addEvent' : 'removeEvent';
    source?.[method](MouseCall.DOWN, this.eventListenerFocus, this);
    // Other elements still come to the top when pressed, but have no focus events to follow.
    if (!Interfaces.check(element, 'IFocused')) return;
    source?.[method](SimpleCall.FOCUS, this.eventListenerFocus, this);
    source?.[method](SimpleCall.UNFOCUS, this.eventListenerUnfocus, this);
  }

  private eventListenerFocus(_type: string, element: Container): void {
    if (element.parent === this) this.setFocusAtDisplayObject(element);
    else QVLog.warn(`Warning: attempt to focus at object '${element.label}', which is not on scene.`, this);
  }

  private eventListenerUnfocus(): void {
    // The focus goes to the topmost visible child: with visible, visible, hidden it is index 1.
    this.setFocusAt(this.children.findLastIndex(child => child.visible));
  }
}

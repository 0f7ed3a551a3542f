/*
 * Joins a content and a scroller into one container that looks like a plain parent to its users.
 * Elements that are added go into the content, while positions, steps, skin and theme are passed
 * on to the scroller. The scroller gets the container as its controller and reports the start and
 * end of a movement to it, which the container passes on as events. Name lookups search the
 * container first and then the content.
 */
import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Rectangle } from '../../core/geometry/Rectangle';
import { DataSprite } from '../../display/binding/DataSprite';
import type { BaseContainer } from '../../display/renderer/base';
import type { Content } from '../../framework/components/Content';
import type { IScrollController } from '../contracts/scrollMarkers';
import { createScroller } from './createScroller';
import { ScrolledContent } from './ScrolledContent';

/**
 * Container with scrollable elements. Layouts set the size of the scrolled area as `innerSize`. Raises
 * "start" and "stop".
 */
export class ScrollableContent extends DataSprite implements IScrollController {
  /**
   * Created here and handed to the scroller, which doesn't own it. That is why the destructor of
   * this class destroys it.
   */
  readonly content: Content = Object.assign(new ScrolledContent(), { fill: true });
  readonly scroller = createScroller();
  private _scrolling = false;

  constructor() {
    super();
    this.scroller.content = this.content;
    this.scroller.controller = this;
    this.addChild(this.scroller);
  }

  override destructor(): void {
    super.destructor();
    this.content.destructor();
  }

  override containDataElements(): boolean {
    return true;
  }

  store(): void {
    this.scroller.store();
  }

  restore(): void {
    this.scroller.restore();
  }

  override get name(): string {
    return super.name;
  }

  override set name(value: string) {
    super.name = value;
    // The name "list" gives "listScroller" and "listContent", so the inner parts can be told
    // apart.
    this.scroller.name = `${value}Scroller`;
    this.content.name = `${value}Content`;
  }

  get skin(): string {
    return this.scroller.skin;
  }

  set skin(value: string) {
    this.scroller.skin = value;
  }

  get style(): string {
    return this.scroller.style;
  }

  set style(value: string) {
    // The getter reads the style of the scroller, so both parts have to be set together here.
    this.scroller.style = this.content.style = value;
  }

  get theme(): string {
    return this.scroller.theme;
  }

  set theme(value: string) {
    this.scroller.theme = value;
  }

  get innerSize(): Content {
    return this.content;
  }

  /**
   * Assignments are ignored, because the content itself is the size object. Without a setter, an
   * assignment would throw in strict mode.
   */
  set innerSize(_value: unknown) {}

  get vision(): Rectangle | null {
    return this.scroller.vision;
  }

  get vPosition(): number {
    return this.scroller.vPosition;
  }

  set vPosition(value: number) {
    this.scroller.vPosition = value;
  }

  get hPosition(): number {
    return this.scroller.hPosition;
  }

  set hPosition(value: number) {
    this.scroller.hPosition = value;
  }

  get vStep(): number {
    return this.scroller.vStep;
  }

  set vStep(value: number) {
    this.scroller.vStep = value;
  }

  get hStep(): number {
    return this.scroller.hStep;
  }

  set hStep(value: number) {
    this.scroller.hStep = value;
  }

  startScrolling(): void {
    // Listeners of this event still see `isScrollingNow()` as it was before. A new step during a
    // movement raises the event again.
    this.callEvent(SimpleCall.START);
    this._scrolling = true;
  }

  /**
   * Nothing to redraw: the scroller moves the content as a whole.
   */
  updateScrolling(): void {}

  stopScrolling(): void {
    // Cleared before the event, so that its listeners already see the container at rest.
    this._scrolling = false;
    this.callEvent(SimpleCall.STOP);
  }

  isScrollingNow(): boolean {
    return this._scrolling;
  }

  interruptScrolling(): void {
    this.scroller.interruptScrolling();
  }

  override getElementByName(name: string): Container | null {
    // Elements that were added are in the content, so the own search alone could miss them.
    return super.getElementByName(name) ?? this.content.getElementByName(name);
  }

  override getChildByName(name: string): Container | null {
    return this.getElementByName(name);
  }

  override addElement(element: Container): void {
    this.content.addElement(element);
  }

  override addElementAt(element: Container, index: number): void {
    this.content.addElementAt(element, index);
  }

  /** Ignores the child, because nothing may be below the scroller. */
  override addChildAt<U extends BaseContainer>(child: U, _index: number): U {
    return child;
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    this.scroller.setSize(this.width, this.height);
    super.drawSize(horizontal, vertical);
  }
}

// TypeScript interfaces don't exist at run time. The marks let `Interfaces` recognise the class,
// for example when `Scroller.addElement` looks for a controller.
Interfaces.mark(
  ScrollableContent,
  'ISkinned',
  'IScrollController',
  'IScrollableContent',
  'IStyled',
  'IStoreComponent',
  'IQVThemeComponent',
);

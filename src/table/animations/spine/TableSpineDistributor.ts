/*
 * Keeps the running animations of one table layer and gives them what they need from the table:
 * container, theme, sound and targets. A subclass creates a processor in distribute(), hands it to
 * addAnimation() and stores the id through the base method. Closing events of the processors lead
 * to drop() and checkComplete(), which reports the id once no processor is left. There is one id
 * for the layer, so a later distribute() replaces an id not yet reported.
 */
import { Rectangle, type Container } from 'pixi.js';
import type { SimpleSoundPlayer } from '../../../assets/sound/SimpleSoundPlayer';
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { QVLog } from '../../../core/log/QVLog';
import type { InteractionNode } from '../../../dialogs/layer/InteractionNode';
import { ComplexQVComponent } from '../../../framework/components/ComplexQVComponent';
import type { LayoutNode } from '../../../framework/layout/LayoutNode';
import type { TableElements } from '../../contracts/markers';
import { SPINE_LOG, type ProcessorOwner, type SpineAnimationProcessor } from './SpineAnimationProcessor';

/**
 * Parts of the table that an animation can move or use as a target. For `SEAT_AREA`, the seat number is
 * appended.
 */
export const TableSpecificTarget = {
  TABLE_AREA: 'tableArea',
  CONTROLS_AREA: 'controlsArea',
  SEATS_AREA: 'seatsArea',
  SEAT_AREA: 'seatArea',
} as const;

/**
 * The seat prefix is not the name of an element, so it is kept apart from the names that can be
 * looked up directly.
 */
const { SEAT_AREA, ...AREAS } = TableSpecificTarget;

interface Seats {
  /**
   * The index is the seat number used in target ids. Places can be empty.
   */
  readonly active: readonly (Container & { readonly throwableAroundArea: LayoutNode | undefined })[];
}

/**
 * Layer of the table for skeletal animations. Raises "action" with the animation's id after the last one has
 * ended.
 */
export class TableSpineDistributor extends ComplexQVComponent implements ProcessorOwner {
  protected readonly processors = new Set<SpineAnimationProcessor>();
  private tableElements: TableElements | undefined;
  /**
   * Undefined while there is nothing to report.
   */
  private animationId: string | undefined;

  constructor() {
    super();
    this.clickable = false;
  }

  /**
   * The elements go first, so whatever clear() sets off finds no message layer or audio player.
   */
  override destructor(): void {
    this.tableElements = undefined;
    this.clear();
    super.destructor();
  }

  setElements(elements: TableElements): void {
    this.tableElements = elements;
  }

  get interaction(): InteractionNode | undefined {
    return this.tableElement('interaction');
  }

  get audioPlayer(): SimpleSoundPlayer | undefined {
    return this.tableElement('audioPlayer');
  }

  get audioVolume(): number {
    const player = this.audioPlayer;
    return !player || player.muted ? 0 : player.volume;
  }

  get container(): this {
    return this;
  }

  /**
   * Returns the element itself for an area, which an animation can move, but a new Rectangle for a
   * seat. 'seatArea3' reads the seat at index 3 and shifts its bounds by the seat's position.
   * Other names get the index -1, find no seat and are logged. An area without an element returns
   * undefined with no log entry here.
   */
  getSpecificTarget(id: string): Container | Rectangle | undefined {
    if (Object.values<string>(AREAS).includes(id)) return this.tableElement<Container>(id);
    const index = id.startsWith(SEAT_AREA) ? parseInt(id.slice(SEAT_AREA.length), 10) : -1;
    const seat = this.tableElement<Seats>('seatsBuilder')?.active[index];
    const area = seat?.throwableAroundArea?.bounds;
    if (seat && area) return new Rectangle(seat.x + area.x, seat.y + area.y, area.width, area.height);
    QVLog.error(`${SPINE_LOG} Throw animation request unknown target '${id}'`, this);
    return undefined;
  }

  /** Stores the id for the report. Subclasses start the animations. */
  distribute(animationId: string, _data: unknown, _instantly = false): void {
    this.animationId = animationId;
  }

  /** Completes running animations and cancels those that have not started. */
  clear(): void {
    // A processor with units raises "complete" here and leaves the set during the loop, which a
    // Set allows. One that is still loading raises nothing, so the set is emptied afterwards.
    for (const processor of this.processors) processor.destructor();
    this.processors.clear();
  }

  override drawLayout(): void {
    for (const processor of this.processors) processor.setSize(this.width, this.height);
  }

  /**
   * Call this in the same synchronous step that creates the processor. Its preparation starts in a
   * microtask, and events raised before the listeners exist would be lost.
   */
  protected addAnimation(processor: SpineAnimationProcessor): void {
    processor.addEvent(SimpleCall.START, () => this.eventListenerStart(processor));
    processor.addEvent(SimpleCall.FAILED, () => this.eventListenerFailed(processor));
    processor.addEvent(SimpleCall.CANCEL, () => this.eventListenerCancel(processor));
    processor.addEvent(SimpleCall.COMPLETE, () => this.eventListenerComplete(processor));
    processor.setSize(this.width, this.height);
    this.processors.add(processor);
  }

  protected eventListenerStart(_processor: SpineAnimationProcessor): void {}

  protected eventListenerComplete(processor: SpineAnimationProcessor): void {
    this.drop(processor);
    this.checkComplete();
  }

  /**
   * Cancelled and failed animations count as done by default, so that the report still comes.
   * Subclasses can override this, for example to show something else first.
   */
  protected eventListenerCancel(processor: SpineAnimationProcessor): void {
    this.eventListenerComplete(processor);
  }

  protected eventListenerFailed(processor: SpineAnimationProcessor): void {
    this.eventListenerComplete(processor);
  }

  /**
   * destructor() can raise "complete" and so call this again for the same processor. Deleting
   * first keeps it out of the count in that nested call, and the second pass finds no units.
   */
  protected drop(processor: SpineAnimationProcessor): void {
    this.processors.delete(processor);
    processor.destructor();
  }

  protected checkComplete(): void {
    const id = this.animationId;
    if (this.processors.size || id === undefined) return;
    // Cleared before the event, so the report comes once, and a listener can start the next
    // animation at once without losing its id.
    this.animationId = undefined;
    QVLog.info(`${SPINE_LOG} Distribute complete ${id}`, this);
    this.callEvent(SimpleCall.ACTION, id);
  }

  /** Doesn't check the class of the element. */
  protected tableElement<T>(name: string): T | undefined {
    return this.tableElements?.get(name) as T | undefined;
  }
}

Interfaces.mark(TableSpineDistributor, 'IDistributor', 'IElementsDependent');

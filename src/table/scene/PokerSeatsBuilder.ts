/*
 * Keeps the seats of a table in two lists: by seat number for the game, and by position for the
 * whole ring, where unused positions get filler seats. Each seat stores its displayed place in
 * `tableIndex`, which is its original position plus the rotation `div`, wrapped around the table.
 * Rebuilding reuses seats from a pool, and sitting down only changes the rotation. Mode, hint
 * container and drawing order are remembered, so that seats created or reused later are set up
 * like the rest.
 */
import type { Container } from 'pixi.js';
import type { SimpleSoundPlayer } from '../../assets/sound/SimpleSoundPlayer';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { SeatState } from '../../net/vocabulary/tables/SeatState';
import type { IDistributor, ITableContent, ITableLayout } from '../contracts/markers';
import type { GameDetails, GameStatus } from '../contracts/tableInfo';
import type { TableSeatMobile } from '../seats/TableSeatMobile';
import { DisplayOrder } from './DisplayOrder';

/**
 * The remainder of a negative number is negative in JavaScript, hence the second step. For 9
 * places, -2 becomes 7 and 10 becomes 1.
 */
const wrap = (place: number, places: number) => ((place % places) + places) % places;

/** Creates the seats of a table, and rotates them so that the player sits at the preferred position. */
export class PokerSeatsBuilder<Seat extends TableSeatMobile = TableSeatMobile> extends ComplexQVComponent {
  /** Class name of the seats. */
  seatRenderer = '';
  /** Seats by seat number. The array must stay the same object, because animations keep it. */
  readonly active: Seat[] = [];
  /** Seats by position, including positions that the server doesn't use. */
  readonly all: Seat[] = [];
  /**
   * Seats taken off the table, kept for later use. They are no longer children of the builder, so
   * the destructor has to destroy them separately.
   */
  private readonly pool: Seat[] = [];
  private readonly sameLevel = this.addChild(new DisplayOrder());
  private _div = 0;
  private drawingOrder: readonly string[] = [];
  private mode = '';
  private display = '';
  private hintContainer: unknown;

  override get lockInteraction(): boolean {
    return false;
  }

  /** The number of positions by which all seats are rotated. */
  get div(): number {
    return this._div;
  }

  override destructor(): void {
    // Emptying both lists while copying them means that no seat can be reached through them during
    // its destruction.
    for (const seat of [...this.all.splice(0), ...this.pool.splice(0)]) {
      seat.destructor();
      seat.removeFromParent();
    }
    this.active.length = 0;
    this.hintContainer = undefined;
    super.destructor();
  }

  /** Creates the seats. They stay hidden until the controller shows a state. */
  build(
    details: GameDetails,
    status: GameStatus,
    layout: ITableLayout,
    player: SimpleSoundPlayer,
    div = 0,
  ): void {
    this.reBuild(details, status, layout, player, undefined, div);
    for (const seat of this.active) seat.visible = false;
  }

  reBuild(
    details: GameDetails,
    status: GameStatus,
    layout: ITableLayout,
    player: SimpleSoundPlayer,
    distributor: IDistributor | undefined,
    div = 0,
  ): void {
    const { tableSeats, tableSeatsPositions, tableSeatsIndexes } = layout.positions;
    const { active, all, pool } = this;
    this._div = div;
    this.drawingOrder = tableSeatsIndexes;
    // Collects the fillers and the seats above the new total. The fillers must be found before
    // splice shortens `active`, or the removed seats would be listed twice. From 9 to 6 seats,
    // splice removes 6, 7 and 8, and the reversed order puts 6 on top of the pool, so it is the
    // first to be reused.
    const leaving = [
      ...all.filter(seat => !active.includes(seat)),
      ...active.splice(details.seatsTotal).toReversed(),
    ];
    for (const seat of leaving) {
      seat.prepareToPool();
      seat.removeFromParent();
      pool.push(seat);
    }

    // A known seat is only configured again, and keeps its parent, visibility and distributor. A
    // seat from the pool or a new one also has to be shown and added to the stage.
    const seatAt = (known: Seat | undefined, index: number, position: number): Seat => {
      const seat = known ?? pool.pop() ?? this.createSeat();
      this.configSeat(seat, index, wrap(position + div, tableSeats), details, status, layout, player);
      if (known) return seat;
      if (distributor) seat.setCardDistributor(distributor);
      seat.visible = true;
      return this.addChild(seat);
    };
    for (let index = 0; index < details.seatsTotal; index++) {
      // The layout gives the unrotated position of each seat number. Position 7 with a `div` of 4
      // at 9 places is shown at place 2.
      active[index] = seatAt(active[index], index, Number(tableSeatsPositions[index]));
    }
    all.length = 0;
    for (let position = 0; position < tableSeats; position++) {
      // Fills the ring in order of the unrotated positions. If no active seat has the rotated
      // place, seatHasIndex returns -1, `active[-1]` is undefined, and a filler seat takes the
      // position. This relies on the loop above having set `tableIndex` for the active seats.
      all.push(
        active[this.seatHasIndex(wrap(position + div, tableSeats))] ?? seatAt(undefined, position, position),
      );
    }
    this.drawSeatsIndexes();
  }

  /** Rotates the seats so that the seat at `oldPlace` moves to `newPlace`. */
  sitHere(newPlace: number, oldPlace: number): void {
    QVLog.info(`newSeat: ${newPlace}; oldSeat: ${oldPlace}`, this);
    // With 9 positions, moving from place 3 to place 0 turns everything by -3, so the seat at
    // place 1 goes to place 7.
    const turned = (place: number) => wrap(place + newPlace - oldPlace, this.all.length);
    // Turns along with the seats, so a rebuild that receives this value as `div` keeps the
    // rotation.
    this._div = turned(this._div);
    for (const seat of this.all) seat.tableIndex = turned(seat.tableIndex);
    this.drawSeatsIndexes();
    // The bounds themselves are unchanged, but their listeners have to follow the seats to the new
    // places.
    this.announceBounds();
  }

  refreshOrientation(): void {
    if (!this.all.length) return;
    for (const seat of this.all) seat.setOrientation(Resolution.orientation);
    this.announceBounds();
  }

  setMode(mode: string, display = ''): void {
    this.mode = mode;
    this.display = display;
    for (const seat of this.all) seat.setMode(mode, display);
  }

  setHintContainer(layer: unknown): void {
    this.hintContainer = layer;
    for (const seat of this.all) seat.setTipsContainer(layer, this.sameLevel);
  }

  getAnyOpenSeatIndex(): number {
    // The result is a seat number, or -1 if no seat is open.
    return this.active.findIndex(seat => seat.state === SeatState.OPEN);
  }

  getSeatByTableIndex(place: number): Seat | undefined {
    // Searches all positions, so it can also return a filler seat, unlike seatHasIndex.
    return this.all.find(seat => seat.tableIndex === place);
  }

  /** Returns the number of the seat at a position, or -1. */
  seatHasIndex(place: number): number {
    return this.active.findIndex(seat => seat.tableIndex === place);
  }

  getTableContent(): ITableContent | undefined {
    // Walks up the parents to the nearest table content. There is none while the builder is off
    // the stage.
    for (let parent: Container | null = this.parent; parent; parent = parent.parent) {
      const content = Interfaces.cast(parent, 'ITableContent');
      if (content) return content;
    }
    return undefined;
  }

  createSeat(): Seat {
    return ObjectBuilder.createClass(this.seatRenderer);
  }

  configSeat(
    seat: Seat,
    index: number,
    place: number,
    details: GameDetails,
    status: GameStatus,
    layout: ITableLayout,
    player: SimpleSoundPlayer,
  ): void {
    const content = this.getTableContent();
    // Stays set until the last setter has run, so any new setter belongs before the line that
    // clears it.
    seat.lockLayout = true;
    if (content) seat.setTableBounds(content.tableBounds);
    seat.setTipsContainer(this.hintContainer, this.sameLevel);
    seat.setTableLayout(layout);
    seat.setGameInfo(details, status);
    seat.setMode(this.mode, this.display);
    seat.setSoundPlayer(player);
    seat.seatIndex = index;
    seat.tableIndex = place;
    seat.setOrientation(Resolution.orientation);
    seat.setSize(this.width, this.height);
    seat.lockLayout = false;
  }

  override drawLayout(): void {
    for (const seat of this.all) seat.setSize(this.width, this.height);
  }

  private drawSeatsIndexes(): void {
    if (this.drawingOrder.length < 2) return;
    for (const place of this.drawingOrder) {
      const seat = this.getSeatByTableIndex(Number(place));
      // Adding an existing child again moves it to the top, so seats later in the order are drawn
      // above earlier ones.
      if (seat) this.addChild(seat);
    }
    // Ends up above the seats, because they have just been moved to the top one by one.
    this.addChild(this.sameLevel);
  }

  private announceBounds(): void {
    this.getTableContent()?.tableBounds.callEvent(SimpleCall.RESIZE);
  }
}

Interfaces.mark(PokerSeatsBuilder, 'ICurrencyComponent', 'IHintContainerDependent');

import type { PointData } from 'pixi.js';
import { SimpleSprite } from '../../controls/content/SimpleSprite';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { Content } from '../../framework/components/Content';
import { BOARD, DISCARD, FIVE_CARDS, HANDS_NAMES, ROW_SIZES, THREE_CARDS } from '../../sessions/ofc/rows';
import type { Spot } from '../contracts';
import type { Slot } from '../placement/CardGrid';
import { fantasyRow } from '../placement/fantasyRow';

const MOST_CARDS = 17;
const MOST_DISCARDS = 4;
const CARD_RATIO = 1.4;

const box = (name: string) => Object.assign(new SimpleSprite(0, 0.001), { name });
const boxes = (name: string, length: number) => Array.from({ length }, (_, col) => box(name + col));
const frame = () =>
  Object.assign(new Background(), { style: 'ballonCardSpot', skin: 'skinCardSpotMine', clickable: false });

/** Places a frame or a marker around a card position. */
export function resizeBorder(border: Background, { x, y, width, height }: Spot): void {
  border.setPosition(x - 2, y - 2);
  border.setSize(width + 3, height + 3);
}

/**
 * Positions and touch areas of a seat's cards. Comes from the layout, except for hands with a variable width.
 */
export class Spots {
  readonly rowHits = ROW_SIZES.map((size, row) => boxes(HANDS_NAMES[row]!.toLowerCase(), size));
  readonly mainHits = boxes('hand', FIVE_CARDS);
  readonly threeCardHits = boxes('hand', THREE_CARDS);
  readonly fantasyHits = boxes('hand', MOST_CARDS);
  readonly discardHits = boxes('discard', MOST_DISCARDS);
  /** Area for the hand of another player. Defines the top position and the height of its cards. */
  readonly smallCards = box('smallCards');

  /** Area around the player's cards. Without it, a touch just beside a card could swipe to another table. */
  readonly ground = Object.assign(new SimpleSprite(0, 0.001, true), { name: 'ownGround' });

  /** Positions of the five rows. The array stays the same object, but the row for the hand is replaced. */
  readonly positions: (readonly Spot[])[] = [...this.rowHits, this.mainHits, this.discardHits];
  readonly frames = new Content();
  readonly hits = new Content();

  private readonly framed = [...this.rowHits.flat(), ...this.discardHits].map(spot => ({
    spot,
    border: frame(),
  }));
  private handHits: readonly SimpleSprite[] = [];

  constructor() {
    this.frames.clickable = false;
    this.frames.addChild(...this.framed.map(({ border }) => border));
    this.hits.eventMode = 'auto';
    this.hits.addChild(...this.touchable);
  }

  destructor(): void {
    for (const unseen of [...this.discardHits, this.smallCards]) unseen.destructor();
  }

  get touchable(): SimpleSprite[] {
    return [...this.rowHits.flat(), ...this.mainHits, ...this.threeCardHits, ...this.fantasyHits];
  }

  at({ row, col }: Slot): Spot | undefined {
    return this.positions[row]?.[col];
  }

  slotOf(hit: Spot): Slot | undefined {
    const row = this.positions.findIndex(spots => spots.includes(hit));
    return row < 0 ? undefined : { row, col: this.positions[row]!.indexOf(hit) };
  }

  /** Returns the slots at a point, from the lowest to the highest one. */
  slotsAt({ x, y }: PointData): Slot[] {
    const holds = (hit: Spot) => x > hit.x && x < hit.x + hit.width && y > hit.y && y < hit.y + hit.height;
    return [...this.rowHits.flat(), ...this.handHits].filter(holds).flatMap(hit => this.slotOf(hit) ?? []);
  }

  /** Updates the frames. `discards` tells whether the discards have frames. */
  drawFrames(own: boolean, discards: boolean): void {
    for (const { spot, border } of this.framed) {
      border.skin = own ? 'skinCardSpotMine' : 'skinCardSpotOther';
      border.visible = discards || this.slotOf(spot)?.row !== DISCARD;
      resizeBorder(border, spot);
    }
  }

  drawOwnHand(slots: number, fantasy: boolean, bounds: Spot | undefined): void {
    const [first, second] = this.mainHits as [SimpleSprite, SimpleSprite];
    let hits = slots === THREE_CARDS ? this.threeCardHits : this.mainHits;
    if (fantasy) {
      const spots =
        slots > FIVE_CARDS && bounds
          ? fantasyRow(slots, first, second.x - first.x, bounds, !Resolution.isPortrait())
          : this.mainHits;
      hits = this.fantasyHits.slice(0, slots);
      hits.forEach((hit, col) => {
        const { x, y, width, height } = spots[col] ?? first;
        hit.setPosition(x, y);
        hit.setSize(width, height);
      });
    }
    this.showHand(hits, hits);
  }

  drawOtherHand(slots: number): void {
    const { x, y, width: room, height } = this.smallCards;
    const width = Math.round(height / CARD_RATIO);
    const start = x + (room - slots * width) / 2;
    const spots = Array.from({ length: slots }, (_, col) => ({
      x: Math.round(start + width * col),
      y: Math.round(y) - height,
      width,
      height,
    }));
    this.showHand(spots, []);
  }

  private showHand(spots: readonly Spot[], hits: readonly SimpleSprite[]): void {
    this.positions[BOARD] = spots;
    this.handHits = hits;
    for (const hit of [...this.mainHits, ...this.threeCardHits, ...this.fantasyHits])
      hit.visible = hits.includes(hit);
  }
}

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

/** Puts a frame or a marker around a spot. */
export function resizeBorder(border: Background, { x, y, width, height }: Spot): void {
  border.setPosition(x - 2, y - 2);
  border.setSize(width + 3, height + 3);
}

/** Where the cards of a seat lie, and where they are touched. The layout places all but the hands that vary in width. */
export class Spots {
  readonly rowHits = ROW_SIZES.map((size, row) => boxes(HANDS_NAMES[row]!.toLowerCase(), size));
  readonly mainHits = boxes('hand', FIVE_CARDS);
  readonly threeCardHits = boxes('hand', THREE_CARDS);
  readonly fantasyHits = boxes('hand', MOST_CARDS);
  readonly discardHits = boxes('discard', MOST_DISCARDS);
  /** Another player's hand stands on its upper edge, in cards as high as it is. */
  readonly smallCards = box('smallCards');

  /** Around the player's cards: a finger that misses one by a little must not slide to another table. */
  readonly ground = Object.assign(new SimpleSprite(0, 0.001, true), { name: 'ownGround' });

  /** The five rows of spots; the list is kept, its hand is exchanged. */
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

  /** From the lowest to the topmost. */
  slotsAt({ x, y }: PointData): Slot[] {
    const holds = (hit: Spot) => x > hit.x && x < hit.x + hit.width && y > hit.y && y < hit.y + hit.height;
    return [...this.rowHits.flat(), ...this.handHits].filter(holds).flatMap(hit => this.slotOf(hit) ?? []);
  }

  /** The discards have frames only where they are kept, and room while there can be some. */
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

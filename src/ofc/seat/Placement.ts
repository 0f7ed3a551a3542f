/*
 * Turns presses, taps, drags and row buttons into changes of the seat's arrangement, and redraws
 * the cards from it. A press on a card remembers its slot and listens on the stage; moving far
 * enough turns it into a CardDrag, and the release drops the card. A tap selects a hand card or
 * fills an empty slot. Changes of the placement end in settle(), which updates positions, starts
 * the animations and calls owner.arranged(). letGo() resets the state of a gesture, so handlers
 * copy the fields they still need before they call it.
 */
import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { TButton } from '../../controls/buttons/TButton';
import { CardConstants } from '../../controls/cards/CardConstants';
import type { MobileCard } from '../../controls/cards/MobileCard';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { Visibility } from '../../display/objects/Visibility';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { BOARD, FIVE_CARDS, ROWS } from '../../sessions/ofc/rows';
import { DistributorActions as Play } from '../../table/contracts/DistributorActions';
import type { Spot } from '../contracts';
import { CardDrag } from '../placement/CardDrag';
import type { Slot } from '../placement/CardGrid';
import type { SeatCards } from './SeatCards';
import { resizeBorder } from './Spots';

export interface PlacementOwner {
  /** Container that defines the coordinates of the positions. */
  readonly view: Container;
  distribute(type: string, fields?: object): void;
  /** Called when the player may have changed the arrangement. */
  arranged(): void;
}

/**
 * Where the pointer went down, in stage coordinates. It holds the slot and not the card, so
 * pickUp() looks the card up when the drag starts.
 */
interface Press {
  readonly slot: Slot;
  readonly x: number;
  readonly y: number;
}

/** Distance after which a press becomes a drag. */
const DRAG_THRESHOLD = 20;
const BUTTON_SKINS = { add: 'ballonButtonApply', remove: 'ballonButtonCancel' };

/** Handles the player's input. Changes the arrangement and updates the cards, markers and row buttons. */
export class Placement {
  /**
   * The index of a button is the row it fills or empties.
   */
  readonly buttons = ROWS.map(row =>
    Object.assign(new TButton(), {
      name: `rowButton${row}`,
      style: 'ballonBoard',
      skin: BUTTON_SKINS.add,
      hideLabel: true,
    }),
  );
  /** Markers for the slots where cards would be placed. */
  readonly markers = Array.from({ length: FIVE_CARDS }, () =>
    Object.assign(new Background(), {
      name: 'dropMarker',
      skin: 'skinCardsDragPlace',
      clickable: false,
      visible: false,
    }),
  );

  private _active = false;
  private press: Press | undefined;
  /** The slot that will be tapped, unless the pointer leaves it or starts a drag. */
  private tapped: Slot | undefined;
  /**
   * Set from the moment the pointer passes the threshold until letGo().
   */
  private drag: CardDrag<MobileCard> | undefined;
  private readonly listeners = new Subscriptions(this);
  /**
   * Filled only while a card is pressed, and cleared by letGo(). The listeners above stay until
   * the destructor.
   */
  private readonly stageListeners = new Subscriptions(this);

  constructor(
    private readonly cards: SeatCards,
    private readonly owner: PlacementOwner,
  ) {
    for (const hit of cards.spots.touchable) {
      this.listeners.on(hit, {
        [MouseCall.DOWN]: (_type, _hit, data: ClickData) => this.eventListenerCardsDown(hit, data),
        [MouseCall.CLICK]: this.eventListenerTap,
        [MouseCall.OUT]: this.eventListenerCardsOut,
      });
    }
    this.buttons.forEach((button, row) =>
      this.listeners.on(button, { [SimpleCall.ACTION]: () => this.pressRowButton(row) }),
    );
    // Placement starts inactive, so this hides the row buttons and the touch areas.
    this.refresh();
  }

  destructor(): void {
    this.listeners.clear();
    this.stageListeners.clear();
  }

  get active(): boolean {
    return this._active;
  }

  set active(value: boolean) {
    this._active = value;
    // The selection has to change before interrupt(), whose refresh() draws the card states from
    // it.
    if (!value) this.cards.arrangement.select();
    if (value) this.refresh();
    else this.interrupt();
  }

  get isDragging(): boolean {
    return !!this.drag;
  }

  /** Ends the current gesture. A dragged card returns to its slot immediately. */
  interrupt(): void {
    // The drag is copied first because letGo() clears the field. stopMoves() runs only if there
    // was a drag, so other card moves go on undisturbed.
    const { drag, cards } = this;
    this.letGo();
    drag?.cancel();
    if (drag) cards.stopMoves();
    this.refresh();
  }

  // ---------------------------------------------------------------- actions of the table's buttons

  autoMove(fantasyDiscards: boolean): void {
    const { arrangement } = this.cards;
    this.interrupt();
    if (arrangement.isUntouched) arrangement.autoMove(fantasyDiscards);
    else arrangement.undo();
    this.settle(false);
  }

  sort(bySuit: boolean): void {
    this.interrupt();
    if (this.cards.arrangement.sortHand(bySuit)) this.owner.distribute(Play.PLAYER_BOARD_CARDS_SORT);
    // Adding the cards again in hand order makes their overlap follow the new order.
    this.cards.raiseHand();
    this.refresh();
  }

  selectCombination(values: readonly string[]): void {
    const { arrangement, grid } = this.cards;
    this.interrupt();
    // Only cards still in the hand can match; values of placed cards are ignored.
    arrangement.select(grid.hand.filter(card => values.includes(card.value)));
    this.cards.raiseHand();
    this.refresh();
  }

  /** Updates the selection, the row buttons, and the areas that handle touches. */
  refresh(): void {
    const { grid, arrangement, spots } = this.cards;
    // During a drag only the dragged card looks lifted, whatever is selected.
    const lifted = this.drag ? [this.drag.card] : arrangement.selected;
    for (const card of grid.active) card.state = lifted.includes(card) ? CardConstants.STATE_SELECTED_3D : '';
    this.buttons.forEach((button, row) => {
      const action = this._active ? arrangement.rowAction(row) : undefined;
      button.visibility.process(Visibility.SETTING, !!action);
      if (action)
        Object.assign(button, { action, skin: BUTTON_SKINS[action], icon: `${BUTTON_SKINS[action]}Icon` });
    });
    spots.hits.visible = spots.ground.visible = this._active;
    for (const hit of spots.touchable) {
      const slot = spots.slotOf(hit);
      const card = slot && grid.at(slot);
      // True for a card that isn't locked and for an empty slot outside the hand, false for a
      // locked card and an empty hand slot. eventListenerCardsDown() draws the same line between
      // slots that react and slots that don't.
      hit.lockInteraction = card ? !grid.locked.has(card) : slot?.row !== BOARD;
    }
  }

  // ---------------------------------------------------------------- taps

  private pressRowButton(row: number): void {
    const { arrangement } = this.cards;
    const action = this._active && arrangement.rowAction(row);
    if (!action) return;
    this.interrupt();
    if (action === 'add') arrangement.fillRow(row);
    else arrangement.emptyRow(row);
    this.settle(action === 'add');
  }

  private eventListenerCardsDown(hit: Spot, { stageX: x, stageY: y }: ClickData): void {
    const { grid, arrangement, spots } = this.cards;
    const slot = spots.slotOf(hit);
    // While a card is being dragged, another press must not reach letGo() below, which would lose
    // the drag.
    if (!this._active || this.drag || !slot) return;
    const card = grid.at(slot);
    this.letGo();
    if (!card) {
      // An empty slot reacts only if it is in a row and the hand has cards to put there. It gets
      // no press, so it can't start a drag.
      if (slot.row === BOARD || !grid.hand.length) return;
      this.tapped = slot;
      return this.mark(arrangement.landingSlots(slot));
    }
    if (grid.locked.has(card)) return;
    // Only hand cards can be tapped. A placed card can be dragged, but a tap on it does nothing.
    if (slot.row === BOARD) this.tapped = slot;
    this.press = { slot, x, y };
    // The stage is used because the pointer leaves the touch area of the card during a drag.
    this.stageListeners.on(Resolution.stage, {
      [MouseCall.MOVE]: this.eventListenerDrag,
      [MouseCall.UP]: this.eventListenerStopDrag,
      [MouseCall.LEAVE]: this.eventListenerStopDrag,
    });
  }

  private eventListenerCardsOut(): void {
    // Leaving the area ends a tap on a row slot, but not one on a hand card, which lasts until a
    // drag starts.
    if (this.drag || this.tapped?.row === BOARD) return;
    this.tapped = undefined;
    this.mark([]);
  }

  private eventListenerTap(): void {
    const { tapped: slot, cards } = this;
    if (!slot) return;
    this.letGo();
    const card = cards.grid.at(slot);
    if (card) {
      // Toggling changes only the selection, so refresh() is enough and owner.arranged() isn't
      // called.
      cards.arrangement.toggle(card);
      return this.refresh();
    }
    cards.arrangement.fastMove(slot);
    this.settle(true);
  }

  // ---------------------------------------------------------------- drags

  private eventListenerDrag(_type: string, _stage: unknown, data: ClickData): void {
    const { cards, owner } = this;
    const drag = data.buttonDown && (this.drag ?? this.pickUp(data));
    if (!drag) return;
    const { card } = drag;
    const point = owner.view.toLocal({ x: data.windowX, y: data.windowY });
    card.setPosition(Math.round(point.x - card.width / 2), Math.round(point.y - card.height / 2));

    // slotsAt() goes from the lowest to the highest slot, so the last one that accepts the card is
    // the topmost.
    const findSlot = () => cards.spots.slotsAt(point).findLast(slot => drag.accepts(slot));
    const first = findSlot();
    const widens = !!first && drag.needsRoom(first);
    if (widens) {
      // Drawing the hand with another number of slots moves them, so the slot under the pointer is
      // looked up again. If none is there now, the first one found still counts.
      drag.makeRoom(() => {
        cards.drawHand();
        return findSlot() ?? first;
      });
    }
    const slot = widens ? findSlot() : first;
    if ((slot && drag.hover(slot)) || widens)
      this.animate(true, { over: cards.spots.at(drag.home), isCardSwitch: true });
    this.mark([drag.landing]);
  }

  private pickUp({ stageX, stageY }: ClickData): CardDrag<MobileCard> | undefined {
    const { press, cards } = this;
    const card = press && cards.grid.at(press.slot);
    // The larger of the two distances counts. From a press at (100, 100), (118, 115) gives 18 and
    // remains a press, while (121, 100) gives 21 and starts the drag. Exactly 20 isn't enough.
    if (!card || Math.max(Math.abs(stageX - press.x), Math.abs(stageY - press.y)) <= DRAG_THRESHOLD)
      return undefined;
    // Without this, the click after the release would also count as a tap.
    this.tapped = undefined;
    this.drag = new CardDrag(cards.arrangement, card);
    // A move still running would pull the card away from the pointer.
    gsap.killTweensOf(card);
    cards.moving.addChild(card);
    this.refresh();
    return this.drag;
  }

  private eventListenerStopDrag(): void {
    const { drag, tapped } = this;
    this.letGo();
    // The tap event comes after the release.
    this.tapped = tapped;
    if (!drag) return this.owner.arranged();
    drag.drop();
    // The drop may change the number of hand slots, so the hand is drawn before the position is
    // read.
    this.cards.drawHand();
    const position = this.cards.spots.at(drag.home);
    this.settle(true, position);
    this.owner.distribute(Play.PLAYER_CARDS_SWITCH, { card: drag.card, position });
  }

  private letGo(): void {
    // The dragged card stays where it is; callers finish with cancel() or drop() on their own copy
    // of the drag.
    this.press = this.tapped = this.drag = undefined;
    this.stageListeners.clear();
    this.mark([]);
  }

  // ---------------------------------------------------------------- drawing

  private mark(slots: readonly Slot[]): void {
    // Markers beyond the given slots are hidden, so an empty list hides them all.
    this.markers.forEach((marker, index) => {
      const slot = slots[index];
      const spot = slot && this.cards.spots.at(slot);
      marker.visible = !!spot;
      if (spot) resizeBorder(marker, spot);
    });
  }

  private animate(simpleSwap: boolean, more: object): void {
    this.owner.distribute(Play.PLAYER_BALLON_CARDS_MOVE, { simpleSwap, ...more });
    this.owner.distribute(Play.PLAYER_BOARD_CARDS_MOVE, { simpleSwap, ...more });
  }

  /** Moves the cards to their slots after a change, and triggers a report. */
  private settle(short: boolean, over?: Spot): void {
    // The new hand positions have to come first: refresh() finds the slots of the touch areas
    // through them.
    this.cards.drawHand();
    this.cards.raiseHand();
    this.refresh();
    this.animate(short, { over });
    this.owner.arranged();
  }
}

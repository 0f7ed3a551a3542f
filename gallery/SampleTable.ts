/*
 * Shows the client's own table scene with fixed players, so that gallery entries and tests can
 * drive it by hand. show() loads the client, fills in the game details and adds the table to the
 * scene, and configurate() then builds the elements and connects them through the shared details
 * and status. After that, entries deal cards with lay(), set labels with say() and run animations
 * with play().
 */
import { EventCaller } from '../src/core/events/EventCaller';
import { SimpleSoundPlayer } from '../src/assets/sound/SimpleSoundPlayer';
import { Interfaces } from '../src/core/events/Interfaces';
import { SimpleCall } from '../src/core/events/SimpleCall';
import { Resolution } from '../src/display/stage/Resolution';
import { ObjectBuilder } from '../src/framework/builder/ObjectBuilder';
import { BuilderQVComponent } from '../src/framework/components/BuilderQVComponent';
import { GroundLabel } from '../src/framework/components/GroundLabel';
import { holdServices, NetworkServices, type Services } from '../src/services/NetworkServices';
import { GameDetails } from '../src/sessions/table/state/GameDetails';
import { GameStatus } from '../src/sessions/table/state/GameStatus';
import { BoardCardStack } from '../src/table/pieces/BoardCardStack';
import { DealerChipControl } from '../src/table/scene/DealerChipControl';
import { PokerCardsDistributor } from '../src/table/scene/PokerCardsDistributor';
import { PokerChipsDistributor } from '../src/table/scene/PokerChipsDistributor';
import { PokerLayout } from '../src/table/scene/PokerLayout';
import { PokerPotsBuilder } from '../src/table/scene/PokerPotsBuilder';
import { PokerSeatsBuilder } from '../src/table/scene/PokerSeatsBuilder';
import type { PokerSeatMobile } from '../src/table/seats/PokerSeatMobile';
import type { GalleryScene } from './GalleryEntry';
import { loadClient } from './loadClient';

declare global {
  interface Window {
    /** The latest table, for the console and for tests. */
    sampleTable: SampleTable;
  }
}

/**
 * Nickname, face, colour and stack for each seat, in the order of the seats. A table can have at
 * most as many seats as there are rows, and the first row is the player's own seat.
 */
const PLAYERS = [
  ['you_there', '🐱', '#4554b8', 184],
  ['rosalind', '🦁', '#cf8a1f', 310],
  ['tomsen', '🐼', '#b8436d', 96.5],
  ['elio', '🦉', '#5a3fb5', 148],
  ['mara_k', '🦊', '#c4552d', 212],
  ['kaito88', '🐯', '#2a62c4', 407],
  ['WWW_the_longest_name', '🐺', '#51658f', 1234567.89],
  ['bruno_v', '🐻', '#2f7f9f', 172],
  ['juniper', '🐨', '#1b8a72', 88.25],
  ['northwind', '🐸', '#4f6b3c', 1258],
] as const;

/** The space for the strip of tables: below the table, or on its left in landscape. */
const STRIP = { height: 123, width: 167 };

/**
 * Draws the picture as a data URL, so that an avatar needs no file and no server.
 */
function portrait(face: string, colour: string): string {
  const canvas = Object.assign(document.createElement('canvas'), { width: 192, height: 192 });
  const pen = Object.assign(canvas.getContext('2d')!, {
    fillStyle: colour,
    font: '112px sans-serif',
    textAlign: 'center',
  });
  pen.fillRect(0, 0, 192, 192);
  pen.fillText(face, 96, 124);
  return canvas.toDataURL();
}

/** Converts a text such as "as kh" to card records. */
export const cardsOf = (text: string) => text.split(' ').map((value, id) => ({ id, value }));

/** The real scene of a poker table, but without a server. This class replaces the controller. */
export class SampleTable extends BuilderQVComponent {
  readonly net = { details: new GameDetails(), status: new GameStatus() };
  tableLayout: PokerLayout | undefined;
  readonly player = Object.assign(new SimpleSoundPlayer(), { enabled: false });

  static async show(scene: GalleryScene, seatsTotal: number, facts: Partial<GameDetails> = {}) {
    await loadClient();
    // The avatar service must stay after this entry is closed, because avatar selectors of other entries use
    // it.
    const avatars = Object.assign(new EventCaller(), { systems: {}, getDefaultAvatar: () => '' });
    if (!NetworkServices.avatars) holdServices({ avatars } as unknown as Services);
    const table = new SampleTable();
    // Must come before the table joins the scene, because configurate() builds the seats from
    // these details. `facts` come last and can replace the defaults.
    Object.assign(table.net.details, { seatsTotal, gameType: 'TEXAS_HOLDEM', mode: 'USD' }, facts);
    table.theme = 'move#poker';
    scene.root.addChild(table).fit(scene);
    window.sampleTable = table;
    return table;
  }

  /** Replaces this table by another one. */
  replace(seatsTotal: number, facts: Partial<GameDetails> = {}): Promise<SampleTable> {
    // Read the parent first: after removeFromParent() there is none to put the new table in.
    const scene = { root: this.parent!, width: Resolution.width, height: Resolution.height };
    this.destructor();
    this.removeFromParent();
    return SampleTable.show(scene, seatsTotal, facts);
  }

  /**
   * The layout and the sound player were created by this class, so it ends them itself before the
   * base class ends the rest.
   */
  override destructor(): void {
    this.tableLayout?.destructor();
    this.player.destructor();
    super.destructor();
  }

  override configurate(): void {
    const { details, status } = this.net;
    // The order matters from here on: the getters below find elements by name, so these must be
    // built first, and `seats` reads the active seats of the builder, so builder.build() must run
    // before the dealer and the players are set.
    for (const id of ['TableScene', 'TableActions']) ObjectBuilder.build(this, this.theme, id);
    this.walkChildren();
    this.tableLayout = new PokerLayout(this);
    this.tableLayout.create();
    this.builder.build(details, status, this.tableLayout, this.player);
    this.dealer.setSeats(this.seats);
    for (const distributor of [this.cards, this.chips]) {
      distributor.setGameInfo(details, status);
      // Passes a copy of the elements with the sound player added, so that the table's own map
      // stays as it is.
      distributor.setElements(new Map<string, unknown>([...this.elements, ['audioPlayer', this.player]]));
    }
    // Elements that do not have this interface are skipped.
    for (const element of this.elements.values())
      Interfaces.cast(element, 'ICurrencyComponent')?.setMode('USD', '');
    this.seats.forEach((seat, index) => {
      const [nickname, face, colour, stackSize] = PLAYERS[index]!;
      seat.applyPlayerInfo({ uuid: nickname, nickname, chips: { stackSize } });
      Object.assign(seat, { state: 'active', visible: true, mainSeat: index === 0 });
      seat.avatarEntity.imageUrl = portrait(face, colour);
    });
  }

  get gameLayoutId(): string {
    return this.tableLayout?.gameId ?? '';
  }

  get builder() {
    return this.element('seatsBuilder', PokerSeatsBuilder<PokerSeatMobile>)!;
  }

  get seats(): PokerSeatMobile[] {
    // Filled by builder.build() in configurate().
    return this.builder.active;
  }

  get board() {
    return this.element('dealerCards', BoardCardStack)!;
  }

  get pots() {
    return this.element('pots', PokerPotsBuilder)!;
  }

  get dealer() {
    return this.element('dealerChipControl', DealerChipControl)!;
  }

  get cards() {
    return this.element('cardsDistributor', PokerCardsDistributor)!;
  }

  get chips() {
    return this.element('chipsDistributor', PokerChipsDistributor)!;
  }

  /**
   * Leaves out the strip: in portrait, a scene of 720 by 1280 gives the table 720 by 1157 at x 0.
   * In landscape, 1200 by 800 gives 1033 by 800 at x 167.
   */
  fit({ width, height }: GalleryScene): void {
    const [left, bottom] = Resolution.isPortrait() ? [0, STRIP.height] : [STRIP.width, 0];
    this.x = left;
    this.tableLayout?.setSize(width - left, height - bottom);
  }

  setComplexInfoData(): void {}

  /** Sets the text of a label on the felt. */
  say(name: 'totalPotLabel' | 'handStrengthLabel', label: string): void {
    Object.assign(this.element(name, GroundLabel)!, { label, visible: true });
  }

  /** Gives each seat its cards without an animation. Other players' cards are face down. */
  lay(own: string, board = ''): void {
    // For "as kh", the main seat gets these two cards and each other seat gets "xx" twice. Cards
    // are added to those already there.
    for (const seat of this.seats) {
      for (const { value } of cardsOf(own)) seat.cards.push(seat.mainSeat ? value : 'xx');
    }
    // The check is needed because splitting an empty text still gives one card, with an empty
    // value.
    if (board) for (const { value } of cardsOf(board)) this.board.pushToBoard(value);
  }

  /** Starts an animation and waits for its end, like a controller. */
  play(
    distributor: PokerCardsDistributor | PokerChipsDistributor,
    type: string,
    change: unknown,
    instantly = false,
  ): Promise<void> {
    return new Promise(resolve => {
      const hear = (_type: string, _target: unknown, { action }: { action: string }) => {
        // The distributor reports other actions through the same event, so wait for the one that
        // was started. Two calls with the same type at once would both end with the first report.
        if (action !== type) return;
        distributor.removeEvent(SimpleCall.ACTION, hear);
        resolve();
      };
      // Listen before starting, because an instant change may report its end before distribute()
      // returns, and the promise would then stay open.
      distributor.addEvent(SimpleCall.ACTION, hear);
      distributor.distribute(type, change, instantly);
    });
  }
}

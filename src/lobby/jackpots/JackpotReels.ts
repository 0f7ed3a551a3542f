/*
 * Draws a text as a row of character reels, either at once or by spinning from the old text to the
 * new one. The setters go straight to drawAtOnce, which rebuilds the resting state. changeValue
 * instead prepares tapes and places, starts the spins and waits until no reel is playing, when
 * checkReelsStopped calls drawAtOnce and raises the event. The reels and _places share their
 * indexes, and index 0 is the last character. The timeline alters the place objects, and
 * getSymbolLayout hands the same objects to the reels.
 */
import { gsap } from 'gsap';
import { Interfaces } from '../../core/events/Interfaces';
import { Screening } from '../../core/xml/Screening';
import { ComponentsPool } from '../../display/binding/ComponentsPool';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { JackpotSymbol } from './JackpotSymbol';
import { type ReelOwner, type SymbolLayout, TapeReel } from './TapeReel';
import { ReelCall, normalizePosition } from './tapes';

const BLANK = ' ';
const DIGITS: readonly string[] = [...'9876543210'];
const SEPARATORS: readonly string[] = [',', '.', '\u00A0'];
const SMALL: readonly string[] = ['$'];

/** In seconds. */
const FADE_TIME = 0.5;
const MOVING_TIME_START = 0.3;
/** In milliseconds. */
const SpinTime = { SWAP: 100, SMALL: 700, MEDIUM: 1000, LONG: 2000 } as const;

/**
 * Digits and separators get the shared constant array itself, not a copy, because spinReels
 * recognises a plain separator reel by identity. A character such as "$" gets a tape of its own
 * with one entry.
 */
const tapeOf = (character: string) =>
  [DIGITS, SEPARATORS].find(tape => tape.includes(character)) ?? [character];

/**
 * Shows an amount on reels. Each character has one reel, counted from the right. Raises "stopped" after a
 * change.
 */
export class JackpotReels extends ComplexQVComponent implements ReelOwner {
  static readonly EMPTY_SYMBOL = BLANK;
  static readonly DIGIT_TAPE = DIGITS;
  static readonly SEPARATOR_TAPE = SEPARATORS;
  static readonly SMALL_SYMBOLS = SMALL;
  static readonly SYMBOL_SKIN = 'jackpotSymbolBg';

  /** 1 to count up, -1 to count down. */
  direction = 1;
  readonly reels: TapeReel[] = [];

  private readonly _window = new MaskSkin();
  private _places: SymbolLayout[] = [];
  private _value = '';
  private _format = '';
  private _reelsColor = '';
  private _enabled = true;
  private _timeline: gsap.core.Timeline | undefined;
  private _symbolHeight = 0;
  private _symbolOffset = 0;

  override destructor(): void {
    if (this.destroyed) return;
    this.store();
    this._window.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    // A value set earlier was stored but not drawn, because drawAtOnce stops early without a
    // configurator.
    this.drawAtOnce();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    this._symbolHeight = this._configurator!.number('symbolHeight', 37);
    this._symbolOffset = this._configurator!.number('symbolOffset');
  }

  override store(): void {
    // With an empty value, drawAtOnce reduces the reel count to 0 and so returns the reels to the
    // pool.
    this._value = '';
    this.drawAtOnce();
    super.store();
  }

  get value(): string {
    return this._value;
  }

  /** Shows the text without an animation. */
  set value(value: string) {
    // changeValue stores its target before the spin, so setting that same text during the spin
    // doesn't interrupt it.
    if (value === this._value) return;
    this._value = value;
    this.drawAtOnce();
  }

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    if (value === this._format) return;
    this._format = value;
    this.drawAtOnce();
  }

  get reelsColor(): string {
    return this._reelsColor;
  }

  set reelsColor(value: string) {
    if (value === this._reelsColor) return;
    this._reelsColor = value;
    this.drawAtOnce();
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    if (value === this._enabled) return;
    this._enabled = value;
    this.drawAtOnce();
  }

  /** Spins the reels to a new text. A greater difference takes longer. */
  changeValue(text: string, difference: number): void {
    if (text === this._value) return;
    // Settles an unfinished change on the old value first, so that the tapes and the reel count
    // match the text that prepareChange compares with.
    this.stopReels();
    const before = this._value;
    // Must be set before prepareChange, because characterOf and columns read the target text from
    // here.
    this._value = text;
    if (!this._configurator || !text) return this.drawAtOnce();
    this._window.setSize(this.width, this.height);
    this.mask = this.addChild(this._window);
    // A difference of 99 gives 700 ms, 100 gives 1000 ms and 1000 gives 2000 ms.
    const time = difference < 100 ? SpinTime.SMALL : difference < 1000 ? SpinTime.MEDIUM : SpinTime.LONG;
    this.spinReels(this.prepareChange(before, text), time);
  }

  /** True if the reels fit into a width. Half of the first character may be outside. */
  isReelsFit(width: number): boolean {
    return !this._value || (this.columns(width).at(-1) ?? 0) >= 0;
  }

  stopReels(): void {
    this.drawAtOnce();
  }

  override drawLayout(): void {
    if (this.width && this.height) this.drawAtOnce();
  }

  getSymbolLayout({ index }: TapeReel, distance: number): SymbolLayout | undefined {
    const place = this._places[index];
    // Only y is computed here; x and alpha belong to the timeline. With a height of 40, a symbol
    // height of 37 and no offset, distance 0 gives 20 and distance 1 gives 57.
    if (place) place.y = Math.round(this.height / 2 + distance * this._symbolHeight + this._symbolOffset);
    return place;
  }

  pinSymbol(reel: TapeReel, character: string, position: number): void {
    const cell = ComponentsPool.get(JackpotSymbol);
    const text = Screening.convertRawString(character);
    cell.theme = this.theme;
    cell.restore();
    cell.style = this.style;
    cell.labelFormat = this._reelsColor
      ? `{color|${text}|${Screening.convertRawString(this._reelsColor)}}`
      : text;
    cell.skin = this._configurator?.boolean('isSkinnedSymbol') ? JackpotReels.SYMBOL_SKIN : '';
    cell.format = this._format + (SMALL.includes(character) ? 'Small' : '');
    // The reel's index serves as the depth, limited to the number of children because a higher
    // index would lie outside the list.
    reel.pin(this.addChildAt(cell, Math.min(reel.index, this.children.length)), position);
  }

  removeSymbol(_reel: TapeReel, cell: JackpotSymbol): void {
    ComponentsPool.store(cell);
  }

  private characterOf(reel: number): string {
    // Counts from the right: in "12.5", reel 0 has "5" and reel 3 has "1". Reel 4 is beyond the
    // text and gets a blank, which is what a disappearing reel turns to.
    return this._value[this._value.length - 1 - reel] ?? BLANK;
  }

  /** Stops any animation without raising an event. */
  private drawAtOnce(): void {
    // The tweens hold the old place objects, so they must end before _places is replaced.
    this._timeline?.kill();
    this._timeline = undefined;
    this.mask = null;
    this._window.removeFromParent();
    if (!this._configurator) return;
    // The reel count comes first, because columns returns one centre for each existing reel.
    this.setReelCount(this._value.length);
    this._places = this.columns(this.width).map(x => ({ x, y: 0, alpha: 1 }));
    for (const reel of this.reels) this.rest(reel, tapeOf(this.characterOf(reel.index)));
  }

  private rest(reel: TapeReel, tape = reel.tape, character = this.characterOf(reel.index)): void {
    // A character that is missing from the tape falls back to the first position.
    reel.interrupt(tape, Math.max(0, tape.indexOf(character)));
  }

  private setReelCount(count: number): void {
    // Removes the reels from the left end of the text. Their listeners go before they are pooled,
    // so that a reel reused elsewhere doesn't report to this component.
    for (const reel of this.reels.splice(count).toReversed()) {
      reel.removeEvent(ReelCall.STOPPED, this.checkReelsStopped, this);
      ComponentsPool.store(reel);
    }
    for (let index = this.reels.length; index < count; index++) {
      const idle = ComponentsPool.get(TapeReel.name);
      const reel =
        idle instanceof TapeReel ? Object.assign(idle, { owner: this, index }) : new TapeReel(this, index);
      reel.addEvent(ReelCall.STOPPED, this.checkReelsStopped, this);
      this.reels.push(reel);
      // Stays transparent until drawAtOnce replaces the place or animatePlaces fades it in.
      this._places[index] = { x: 0, y: 0, alpha: 0 };
    }
  }

  /** Returns the centres of the reels for the given width. */
  private columns(width: number): number[] {
    const style = this._configurator!;
    const widthOf = (character: string) =>
      style.number(
        SEPARATORS.includes(character)
          ? 'separatorWidth'
          : SMALL.includes(character)
            ? 'smallSymbolWidth'
            : 'digitWidth',
      );
    const { right, gap } = this.paddingOf();
    const sum = [...this._value].reduce((total, character) => total + widthOf(character), 0);
    const align = style.string('symbolsAlign', 'right');
    // Starts at the right edge of the text and walks left. For "1.5" aligned right in a width of
    // 100, with digits of 20, a separator of 10, a gap of 2 and no padding, the centres are 90, 73
    // and 56.
    let x = (align === 'left' ? sum : align === 'center' ? Math.round((width + sum) / 2) : width) - right;
    return this.reels.map((_, index) => {
      const beside = index ? widthOf(this.characterOf(index - 1)) : 0;
      return (x -= Math.round((widthOf(this.characterOf(index)) + beside) / 2) + (index ? gap : 0));
    });
  }

  /**
   * Sets the reels' tapes and starts their slides and fades. Returns the highest index of a reel that spins.
   */
  private prepareChange(before: string, text: string): number {
    // A shorter centred text drops the old reels completely, so the new ones count as added and
    // fade in.
    if (text.length < before.length && this._configurator!.string('symbolsAlign') === 'center')
      this.setReelCount(0);
    const [had, needed] = [this.reels.length, text.length];
    if (had === needed)
      return needed - 1 - text.split('').findIndex((character, at) => character !== before[at]);
    // These reels may need a character that is not on their tapes.
    for (const reel of this.reels.slice(Math.min(had, needed) - 1)) this.addSymbolToReel(reel);
    // While the text gets shorter, the surplus reels must stay to fade out. The final drawAtOnce
    // removes them.
    this.setReelCount(Math.max(had, needed));
    this.animatePlaces(Math.min(had, needed), needed > had);
    for (const reel of this.reels.slice(had))
      this.rest(reel, [...tapeOf(this.characterOf(reel.index)), BLANK], BLANK);
    return this.reels.length - 1;
  }

  private addSymbolToReel(reel: TapeReel): void {
    const { tape, position } = reel;
    const character = this.characterOf(reel.index);
    if (tape.includes(character)) return;
    // Both branches build a new array, since the tape may be one of the shared constants. From
    // "$99" to "$100", reel 2 has just "$" and gets the digits added after it.
    const longer = DIGITS.includes(character)
      ? [...tape, ...DIGITS]
      : tape.toSpliced(normalizePosition(position + this.direction, tape.length), 0, character);
    // Rests on the character that was visible before, so that the longer tape causes no jump.
    this.rest(reel, longer, tape[position]);
  }

  /** Slides the reels with an index below `firstFading`. The others fade in or out. */
  private animatePlaces(firstFading: number, show: boolean): void {
    const timeline = (this._timeline = gsap.timeline({
      defaults: { duration: FADE_TIME, ease: 'sine.out' },
      // Resting reels, such as an unchanged separator, get their position assigned again, so that
      // they follow the places while these slide.
      onUpdate: () => {
        for (const reel of this.reels) if (!reel.isPlaying()) reel.point = reel.position;
      },
    }));
    this.columns(this.width).forEach((x, index) => {
      const place = this._places[index]!;
      // When the text grows, the old reels make room immediately. When it shrinks, they wait 0.3 s
      // while the surplus ones fade.
      if (index < firstFading) timeline.to(place, { x }, show ? 0 : MOVING_TIME_START);
      else timeline.to(Object.assign(place, show && { x }), { alpha: Number(show) }, 0);
    });
  }

  private spinReels(highest: number, digitTime: number): void {
    for (const reel of this.reels.slice(0, highest + 1)) {
      // An unchanged separator keeps the constant tape and stays still. A new separator has a copy
      // with a blank added, so it passes this test and spins in.
      if (reel.tape === SEPARATORS) continue;
      const target = this.characterOf(reel.index);
      // The digit tape has ten entries and a new separator's has four, so both are long. A new "$"
      // has two and swaps within 100 ms.
      const long = reel.tape.length > 3;
      if (long && DIGITS.includes(target)) reel.spin(digitTime, target, highest - reel.index, this.direction);
      else reel.spin(long ? SpinTime.SMALL : SpinTime.SWAP, target, 0, this.direction);
    }
    // Ends the change directly if the loop started no reel. Otherwise the event would never come.
    this.checkReelsStopped();
  }

  private checkReelsStopped(): void {
    if (this.reels.some(reel => reel.isPlaying())) return;
    // Restores the normal tapes and removes the mask before the event, so a listener can start the
    // next change from a settled state.
    this.drawAtOnce();
    this.callEvent(ReelCall.STOPPED);
  }
}

Interfaces.mark(JackpotReels, 'IFormated', 'IEnableElement');

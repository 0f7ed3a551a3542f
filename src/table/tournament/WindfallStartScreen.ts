/*
 * Shows the draw of a windfall prize over the table and hides again afterwards. `setGameInfo` and
 * `configurate` can come in either order; when both are done, changes of the details go through
 * `chooseStage`. WAITING only dims the table, while a drawn prize starts the reel. From there,
 * frame and reel take turns: the frame raises CHANGE, `roll` moves the reel and calls `play` on
 * the frame again, and COMPLETE leads to `end`. GSAP counts in seconds, REEL in milliseconds.
 */
import { gsap } from 'gsap';
import type { SimpleSoundPlayer } from '../../assets/sound/SimpleSoundPlayer';
import { Label } from '../../controls/labels/Label';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';
import { FormatService } from '../../format/FormatService';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import type { TableElements } from '../contracts/markers';
import type { GameDetails, GameStatus } from '../contracts/tableInfo';
import { type PrizeCell, prizeCells, REEL, reelLines, reelPlan } from './reel';
import { WindfallAnimation } from './WindfallAnimation';

type Stage = 'INIT' | 'WAITING' | 'DETERMINATE' | 'INSTANT_DETERMINATE' | 'EMPTY';

const FADE = REEL.FADE_IN / 1000;
const JACKPOT = { skin: 'tableWindfallTourneyJackpot', width: 171, height: 40 };
const JACKPOT_GAP = '     ';

/**
 * Animation that draws the prize of a windfall. The table becomes darker, and a reel of prizes rotates and
 * stops. Shown once.
 */
export class WindfallStartScreen extends ComplexQVComponent {
  static readonly SKIN_BACKGROUND = 'windfallAnimationFade';
  static readonly FORMAT_VALUES = 'windfallJackpotLabel.animationText';
  static readonly BG_ALPHA_WAITING = 0.5;
  static readonly BG_ALPHA_DETERMINATE = 0.72;

  private phase: Stage = 'INIT';
  private details: GameDetails | undefined;
  private status: GameStatus | undefined;
  private player: SimpleSoundPlayer | undefined;
  private sounds: string[] = [];
  private dimming: Background | undefined;
  private frame: WindfallAnimation | undefined;
  private values: Content | undefined;
  private timeline: gsap.core.Timeline | undefined;

  constructor() {
    super();
    this.renderable = this.clickable = false;
    this.visibility.process('available', false);
  }

  override get lockInteraction(): boolean {
    return false;
  }

  override destructor(): void {
    this.tearDown();
    super.destructor();
  }

  override configurate(): void {
    this.configurateWindfall();
  }

  setGameInfo(details: GameDetails, status: GameStatus): void {
    // Ignored once a stage has begun, so new details can't replace those of a running draw.
    if (this.phase !== 'INIT') return;
    this.details = details;
    this.status = status;
    if (this._configured) this.configurateWindfall();
  }

  setElements(elements: TableElements): void {
    this.player = elements.get('audioPlayer') as SimpleSoundPlayer | undefined;
  }

  clear(): void {
    // Cuts off only a rotating reel. An instant prize stays until its frame is complete.
    if (this.phase === 'DETERMINATE') this.end();
  }

  distribute(): void {}

  override drawLayout(): void {
    // The origin of the frame is its middle. In an area of 1000 by 600, it is placed at 500, 270.
    this.frame?.setPosition(Math.floor(this.width / 2), Math.floor((this.height * 45) / 100));
    this.dimming?.setSize(this.width, this.height);
  }

  private configurateWindfall(): void {
    const { details, theme } = this;
    // `dimming` shows that the listener is already added, since the phase stays INIT until the
    // details have a windfall state.
    if (!details || this.phase !== 'INIT' || this.dimming) return;
    if (!details.isWindfall) return this.end();
    details.addEvent(SimpleCall.CHANGE, this.chooseStage, this);
    const { SKIN_BACKGROUND: skin, BG_ALPHA_WAITING: alpha } = WindfallStartScreen;
    this.dimming = this.addChild(Object.assign(new Background(), { theme, skin, alpha }));
    this.chooseStage();
  }

  /** Starts the current stage. The reel only rotates for players who were waiting for the draw. */
  private chooseStage(): void {
    const state = this.details?.tiStatus.windfall?.state;
    // Changes after the start of the reel are ignored, as are those that repeat the stage. Without
    // a state, the next change decides.
    if (!state || state === this.phase || this.frame) return;
    if (state === 'RUNNING') return this.end();
    this.renderable = true;
    this.visibility.process('available', true);
    if (state === 'WAITING') this.enter(state);
    else this.runReel(state !== 'DETERMINATE' || this.phase !== 'WAITING');
    this.drawLayout();
  }

  private enter(stage: Stage, more = ''): void {
    this.phase = stage;
    QVLog.info(`Run windfall stage '${stage}'${more}`, this);
  }

  private runReel(instant: boolean): void {
    const cells = this.cellsOf(this.details!, instant);
    // The moment at which the draw should be over. The full frame needs 0.9 s before it raises
    // CHANGE, so the time left is calculated only then: 12,160 ms become about 11,260.
    const ends = performance.now() + this.details!.tiStatus.windfall!.animationTime;
    this.enter(
      instant ? 'INSTANT_DETERMINATE' : 'DETERMINATE',
      ` ${cells.map(({ amount }) => amount).join()}`,
    );
    // The order matters: `playNext` takes the first sound when the frame appears, the second when
    // the reel slows down, and the third after the second `play`. An instant frame asks for none.
    this.sounds = ['windfallStart', 'windfallCycleStop', 'soundWindfall'];
    const frame = (this.frame = this.addChild(new WindfallAnimation(this.theme, instant)));
    const values = (this.values = frame.addChild(Object.assign(new Content(), { name: 'Values', alpha: 0 })));
    frame.numbersMask.renderable = true;
    values.mask = frame.numbersMask;
    values.x = frame.numbersMask.x;
    frame.addEvent(SimpleCall.CHANGE, () => this.roll(cells, ends - performance.now(), instant));
    frame.addEvent(SimpleCall.SOUND, this.playNext, this);
    frame.addEvent(SimpleCall.SELECT, () => this.fade([this.dimming, values], 0));
    frame.addEvent(SimpleCall.COMPLETE, this.end, this);
    this.fade([this.dimming], WindfallStartScreen.BG_ALPHA_DETERMINATE);
    frame.play();
  }

  private cellsOf({ tiPrize, tournamentDetails, jackpot }: GameDetails, instant: boolean): PrizeCell[] {
    const drawn = tiPrize?.prize ?? 0;
    if (instant) return [{ amount: drawn, selected: true }];
    const rows = tournamentDetails?.windfallPayments?.toArray() ?? [];
    // The drawn prize takes the place of the nearest one before the shuffle and keeps its
    // `selected` mark, by which `reelLines` finds it.
    const cells = gsap.utils.shuffle(prizeCells(rows, drawn, !!tiPrize?.jackpot));
    return !jackpot && tournamentDetails?.prizePoolJackpot ? [...cells, { amount: 0, jackpot: true }] : cells;
  }

  /** Creates the lines of the reel. Returns its final position and the height of a line. */
  private fillReel(lines: readonly PrizeCell[]): { end: number; line: number } {
    const { theme } = this;
    const values = this.values!;
    const { y: top, width, height } = this.frame!.numbersMask;
    const texts = lines.map(({ amount, jackpot }) =>
      jackpot ? JACKPOT_GAP : FormatService.format('currency', amount, this.details!.mode),
    );
    const format = WindfallStartScreen.FORMAT_VALUES;
    const column = values.addChild(
      Object.assign(new Label(), { theme, format, width, minWidth: width, isAutoSize: true }),
    );
    const measure = (text: string) => {
      column.label = text;
      column.redraw();
      return column.height;
    };
    // Centres the first line in the mask. With the top at -39, a height of 57 and a line of 37,
    // the reel ends at -39 + 10 = -29.
    const end = Math.round(top + (height - measure(texts[0]!)) / 2);
    // The full text is measured last, because `measure` leaves its text in the label.
    const line = measure(texts.join('\n')) / lines.length;
    for (const [at, { jackpot }] of lines.entries()) {
      const place = { x: (width - JACKPOT.width) / 2, y: at * line + (line - JACKPOT.height) / 2 };
      if (jackpot) values.addChild(Object.assign(new Background(), { theme, ...JACKPOT, ...place }));
    }
    return { end, line };
  }

  private roll(cells: readonly PrizeCell[], timeLeft: number, instant: boolean): void {
    const [frame, values] = [this.frame!, this.values!];
    const { cycles, rolling, lines } = reelPlan(timeLeft);
    const { end, line } = this.fillReel(reelLines(cells, instant ? 1 : lines));
    // The reel starts `lines` lines too high and moves down to its first line, the drawn prize. An
    // instant one stands there from the start.
    values.y = instant ? end : end - line * lines;
    // Each tween replaces the previous one for the reel.
    const timeline = (this.timeline = gsap.timeline({ defaults: { overwrite: 'auto' } }));
    Resolution.registerAnimation(timeline.to(values, { alpha: 1, duration: FADE * 0.9 }));
    if (instant) return frame.play();
    const slowing = FADE * 0.9 + rolling / 1000;
    // The slow-down covers 3000 / 210 * 0.8, about 11.4 lines, so with 17 lines the reel passes
    // about 5.6 at full speed. The elastic tween takes over 0.6 s before the slow-down would end,
    // and the last tween cuts it off after 1.5 of its 3.5 s. The start of that last tween lets the
    // frame go on.
    timeline
      .to(values, {
        y: end - line * (REEL.SLOWMO / REEL.ONE_STEP) * 0.8,
        duration: rolling / 1000,
        ease: 'none',
      })
      .to(values, { y: end, duration: REEL.SLOWMO / 1000, ease: 'sine.out' })
      .to(values, { y: end, duration: REEL.STOP / 1000, ease: 'elastic.out' }, slowing + 2.4)
      .to(values, { y: end, duration: REEL.INTERRUPT / 1000, onStart: () => frame.play() }, slowing + 3.9)
      .call(() => this.playNext(), [], slowing + 1.15);
    for (let cycle = 0; cycle < cycles; cycle++) {
      timeline.call(
        () => void this.player?.play('windfallCycle'),
        [],
        0.1 + (cycle * REEL.CYCLE_LENGTH) / 1000,
      );
    }
  }

  private playNext(): void {
    const sound = this.sounds.shift();
    if (sound) this.player?.play(sound);
  }

  private fade(targets: (object | undefined)[], alpha: number): void {
    Resolution.registerAnimation(gsap.to(targets, { alpha, duration: FADE }));
  }

  private end(): void {
    this.enter('EMPTY');
    // Set before `tearDown`, which drops both the status and the details.
    if (this.status) this.status.prizePoolWindfallDeterminate = !!this.details?.isWindfall;
    this.tearDown();
    this.renderable = false;
    this.visibility.process('available', false);
  }

  private tearDown(): void {
    this.details?.removeEvent(SimpleCall.CHANGE, this.chooseStage, this);
    this.timeline?.kill();
    if (this.values) this.values.mask = null;
    // The values go first. They are a child of the frame, whose destructor would otherwise
    // destruct them too.
    for (const part of [this.values, this.frame, this.dimming]) {
      if (!part) continue;
      gsap.killTweensOf(part);
      part.removeFromParent();
      part.destructor();
    }
    // Leaves nothing to do for a second call, as when the destructor follows `end`.
    this.details = this.status = this.player = this.timeline = undefined;
    this.values = this.frame = this.dimming = undefined;
  }
}

// TypeScript interfaces are gone at run time, so the class is marked with their names.
Interfaces.mark(WindfallStartScreen, 'IElementsDependent', 'IDistributor', 'IGameInfoDependent');

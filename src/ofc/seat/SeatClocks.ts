/*
 * Shows the time of one turn in three views: a ring, a label with seconds, and a HandTimer.
 * start() turns the server times into an end time on the local clock and passes the turn on to the
 * ring and, if wanted, the counter. The label has its own timer that ticks once a second, while
 * the counter runs on its own ticker. stop() ends all of them and hides the views.
 */
import { Label } from '../../controls/labels/Label';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Timer } from '../../core/time/Timer';
import { Visibility } from '../../display/objects/Visibility';
import { PokerClasses } from '../../table/contracts/PokerClasses';
import { SeatConstants } from '../../table/contracts/SeatConstants';
import { SeatTimer, type TurnTime } from '../../table/seats/SeatTimer';
import { HandTimer } from './HandTimer';

/** Clocks of an open-face seat: a ring with seconds for the player, and a small counter for others. */
export class SeatClocks {
  readonly ring = Object.assign(new SeatTimer(), { name: 'timerMe', style: 'ballonMe', clickable: false });
  readonly seconds = Object.assign(new Label(), {
    name: 'textTimeMe',
    vAlign: 'center',
    useCutOff: false,
    clickable: false,
  });
  readonly counter = Object.assign(new HandTimer(), {
    name: 'handTimer',
    style: 'ballon',
    skin: 'handTimer',
    labelFormat: '%0',
    isAutoSize: true,
    clickable: false,
  });

  private readonly updater = new Timer(1000);
  /** End time, as in `performance.now()`. */
  private stopTime = 0;
  private bank = false;

  constructor() {
    this.updater.addEvent(SimpleCall.TIMER, this.updateTimeLabel, this);
    // Sets the first skins and hides the views until a turn starts.
    this.stop();
  }

  destructor(): void {
    this.updater.destructor();
  }

  /** Shows or hides the clocks of the player and those of others. */
  allow(source: string, own: boolean, others: boolean): void {
    for (const view of [this.ring, this.seconds]) view.visibility.process(source, own);
    this.counter.visibility.process(source, others);
  }

  setTimeLabel(milliseconds: number): void {
    const seconds = Math.round(milliseconds / 1000);
    this.counter.setTimeLabel(seconds);
    this.seconds.label = String(seconds);
  }

  /** Starts the clocks. Without a time, the ring is full and doesn't move. */
  start(turn: TurnTime, bank: boolean, counts = true): void {
    const { delay, startTime, currentTime } = turn;
    // Has to be set before drawLook(), which picks the skins by it. stop() leaves it as it is, so
    // the stopped look still matches the last turn.
    this.bank = bank;
    // Only the difference of the server times counts, so the two clocks needn't agree. With a
    // delay of 30000 and a turn that began 12000 ms ago, 18000 ms are left.
    this.stopTime = performance.now() + delay - (currentTime - startTime);
    this.drawLook(true);
    this.updater.reset();
    this.updater.start();
    // Shows the first value now instead of after the first tick.
    this.updateTimeLabel();
    if (counts) this.counter.startTimeBank(delay, startTime, currentTime, bank);
    if (delay || startTime) return this.ring.setDelay(turn);
    this.ring.stopDelay();
    Object.assign(this.ring, { minimum: 0, maximum: 1, value: 0 });
  }

  stop(): void {
    this.counter.stop();
    this.counter.active = true;
    this.ring.stopDelay();
    this.updater.stop();
    this.drawLook(false);
  }

  private drawLook(running: boolean): void {
    this.ring.skin = `${this.bank ? SeatConstants.SKIN_BALLON_BANK : SeatConstants.SKIN_BALLON_TIMER}MeMain`;
    this.seconds.format = `${PokerClasses.BALLON_FONTS_STYLE}.${this.bank ? 'bank' : 'timer'}${running ? 'On' : 'Off'}`;
    this.allow(Visibility.GAME, running, running);
  }

  private updateTimeLabel(): void {
    const left = Math.max(0, this.stopTime - performance.now());
    // Rounded to the nearest second: 1400 ms shows 1, and below 500 ms the label shows 0 although
    // the turn still runs.
    this.seconds.label = String(Math.round(left / 1000));
    if (!left) this.updater.stop();
  }
}

/*
 * Shows the tournament status and slides notices in and out in its place. The data watcher passes
 * the statuses to the switcher, whose SWITCH event starts a slide from the visible element to the
 * next one. Two texts take turns, so the hidden one can be filled while the other is still
 * visible. `main`, `shown`, `slide` and `waiting` describe the current switch, and endSlide
 * settles them before another slide begins.
 */
import { gsap } from 'gsap';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { DataWatcher } from '../../data/DataWatcher';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { Resolution } from '../../display/stage/Resolution';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { DataKeyTable } from '../../net/vocabulary/keys/DataKeyTable';
import type { TournamentTableStatuses } from '../../sessions/table/state/TournamentTableStatuses';
import { StatusText } from './StatusText';
import { type Side, TourneyStatusSmartSwitcher } from './TourneyStatusSmartSwitcher';

/**
 * Shared by both movements of a switch. gsap counts the duration in seconds.
 */
const SLIDE = { duration: 0.3, ease: 'sine.inOut' };

/** Status line of a tournament. From time to time, a notice replaces the status. */
export class TournamentStatusLabel extends ComplexQVComponent {
  static readonly DEFAULT_DATA_LABEL =
    '%DU%1000%' +
    '{tsLevel|$$details.tiStatus|$$details.tiLevelProgress|$$details.tiCurrentLevel|$$details.tiBreak|icon|space}' +
    '{tsPlace|$$details.tiParticipants|$$details.piTournament.place|icon|space}' +
    '{tourPrize|$$details.tiPrize.next|$$cash|icon|space|place|short}' +
    '{tsLateReg|$$details.tiStatus.registrationFinish|$$time|icon|space}';

  private _format = '';
  private _statusIcon = '';
  private readonly switcher = new TourneyStatusSmartSwitcher();
  private readonly window = new MaskSkin();
  /**
   * Empty until configurate has run, which other methods use as the sign that the texts exist.
   */
  private texts: StatusText[] = [];
  private idleLabel: InteractiveContainer | undefined;
  /** The visible element and its status. */
  private main: InteractiveContainer | undefined;
  /**
   * Undefined stands for the normal status without a notice.
   */
  private shown: string | undefined;
  private slide: gsap.core.Timeline | undefined;
  /** The direction of a switch that was requested during an animation. */
  private waiting: Side | undefined;

  override destructor(): void {
    if (this.destroyed) return;
    // Killing the timeline keeps endSlide from running on a destroyed label.
    this.slide?.kill();
    this.mask = null;
    this.window.removeFromParent();
    this.window.destructor();
    this.switcher.destructor();
    super.destructor();
  }

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    // Stored as well as applied, because the texts may not exist yet. configurate assigns the
    // stored value again.
    this._format = value;
    for (const { text } of this.texts) text.format = value;
  }

  /** Prefix of the icon skins for notices. If empty, there are no icons. */
  get statusIcon(): string {
    return this._statusIcon;
  }

  set statusIcon(value: string) {
    // StatusText creates its icon in the constructor, so a later change could not add or remove
    // one.
    if (this.texts.length) throw new Error('Set before configurate..');
    this._statusIcon = value;
  }

  override configurate(): void {
    super.configurate();
    this._instantDraw = this.clickable = false;
    this.texts = [1, 2].map(() => this.addChild(new StatusText(this.theme, !!this._statusIcon)));
    this.format = this._format;
    const watcher = this.startDataWatcher(`$$${DataKeyTable.TOURNEY_STATUSES}`);
    // Takes over the existing statuses before the SWITCH listener is added, so a switch raised
    // here doesn't start a slide.
    if (watcher) this.eventWatcherData(watcher);
    this.switcher.addEvent(SimpleCall.SWITCH, this.eventListenerSwitch, this);
    this.main = this.idleLabel ?? this.fill();
    this.drawLayout();
  }

  /** Replaces the normal status text. */
  addExternalIdleLabel(label: InteractiveContainer): void {
    // Works before and after configurate. If called earlier, configurate finds the label and draws
    // it.
    this.main = this.idleLabel = this.addChild(label);
    if (this.texts.length) this.drawLayout();
  }

  switch(side: Side): void {
    this.switcher.switch(side, 'External');
  }

  getActiveStatus(): string | undefined {
    return this.switcher.current?.status;
  }

  override eventWatcherData(watcher: DataWatcher): void {
    this.switcher.validate((watcher.release() as TournamentTableStatuses | undefined)?.statuses);
  }

  /**
   * Finishes a running slide before placing anything. Otherwise its movements would overwrite the
   * positions set here with values for the old height.
   */
  override drawLayout(): void {
    // The end of one animation may start another one.
    while (this.slide) this.slide.progress(1);
    this.window.setSize(this.width, this.height);
    for (const piece of this.pieces) {
      piece.setPosition(0, 0);
      piece.setSize(this.width, this.height);
      piece.visible = piece === this.main;
    }
  }

  private get pieces(): InteractiveContainer[] {
    return this.idleLabel ? [this.idleLabel, ...this.texts] : this.texts;
  }

  /** Updates the hidden text with the current notice or status. Returns this text. */
  private fill(): StatusText {
    const { current } = this.switcher;
    // One of the two texts is always free, because `main` can be only one of them.
    const text = this.texts.find(each => each !== this.main)!;
    text.show(
      current?.label ?? TournamentStatusLabel.DEFAULT_DATA_LABEL,
      current ? this._statusIcon + current.icon : '',
    );
    return text;
  }

  private eventListenerSwitch(_type: string, _switcher: unknown, side: Side): void {
    // Ignores a switch that leads to the status already visible. During a slide, only the latest
    // direction is remembered.
    if (this.getActiveStatus() === this.shown) return;
    if (this.slide) this.waiting = side;
    else this.slideIn(side);
  }

  private slideIn(side: Side): void {
    const former = this.main!;
    // With a height of 40, the new element normally enters from 40 while the former leaves to -40.
    // For 'back' both signs are reversed.
    const below = side === 'back' ? -this.height : this.height;
    // The mask is needed only during the slide, when both elements reach beyond the label.
    this.mask = this.addChild(this.window);
    this.shown = this.getActiveStatus();
    // fill runs before `main` is reassigned and therefore picks a text other than the one sliding
    // out. The idle label is used only if there is no notice.
    const target = (this.main = (!this.shown && this.idleLabel) || this.fill());
    target.visible = true;
    target.y = below;
    this.slide = gsap
      .timeline({ defaults: SLIDE, onComplete: () => this.endSlide() })
      .to(target, { y: 0 }, 0)
      .to(former, { y: -below }, 0);
    Resolution.registerAnimation(this.slide);
  }

  private endSlide(): void {
    // Read before it is cleared below. The slide must be cleared too before slideIn starts the
    // next one.
    const side = this.waiting;
    for (const piece of this.pieces) piece.visible = piece === this.main;
    this.mask = null;
    this.window.removeFromParent();
    this.slide = this.waiting = undefined;
    // Compares again, because the status may have returned to the visible one during the
    // animation.
    if (side && this.getActiveStatus() !== this.shown) this.slideIn(side);
  }
}

// TypeScript interfaces don't exist at run time, so the class is registered under the name.
Interfaces.mark(TournamentStatusLabel, 'IFormated');

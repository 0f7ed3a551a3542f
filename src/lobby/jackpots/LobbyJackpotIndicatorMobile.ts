/*
 * Rotates through the lobby's jackpots in a banner, by timer or by two buttons. Lists from the
 * data watchers go through parseNetData into the iterator, which has one list for each configured
 * kind. changeJackpot and rotateJackpot take the next record from it, and showJackpot fills the
 * spare slide and moves it in. Two slides exchange roles after each switch, and _slide is set just
 * while they move. The kinds must be set before data arrives, because lists of unknown kinds are
 * ignored.
 */
import { gsap } from 'gsap';
import { Button } from '../../controls/buttons/Button';
import { Style } from '../../controls/contracts/Style';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { RootIdentifiers } from '../../data/dataRoots';
import { DataWatcher } from '../../data/DataWatcher';
import type { ClickData } from '../../display/objects/ClickData';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { MouseCall } from '../../display/objects/MouseCall';
import { DeviceOrientation } from '../../display/stage/DeviceOrientation';
import { ClientCurrency } from '../../format/money/ClientCurrency';
import { unboundedAutoSizing } from '../../framework/components/autoSizing';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { Jackpot } from '../../net/parsers/records/NetworkDataParser.promotions';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { middle, picture } from '../widgetParts';
import { JackpotIterator } from './JackpotIterator';
import { BANNER_KEYS, JackpotSlide } from './JackpotSlide';

const LISTS = [
  DataKeyLobby.TOURNAMENT_JACKPOTS,
  DataKeyLobby.BAD_BEAT_JACKPOTS,
  DataKeyLobby.BOUNTY_JACKPOTS,
];

/** The lobby's jackpots, one after another. Raises "action" with the id of the visible one, and "resize". */
export class LobbyJackpotIndicatorMobile extends unboundedAutoSizing(ComplexQVComponent) {
  static readonly VALID_JACKPOTS = BANNER_KEYS;
  static readonly ACTION_BUTTON_PREV = 'prevJackpot';
  static readonly ACTION_BUTTON_NEXT = 'nextJackpot';
  static readonly JACKPOT_SWITCH_TIME = 15_000;
  static readonly SWITCH_ANIMATION_DURATION = 0.6;

  skin = '';
  action = '';

  /**
   * Has the same indexes as the iterator's arrays, so the position of a kind is also its priority.
   */
  private readonly _kinds: string[] = [];
  private readonly _iterator = new JackpotIterator<Jackpot>();
  private readonly _background = picture('', true);
  private readonly _buttons = [new Button(), new Button()] as const;
  private readonly _window = new MaskSkin();
  private readonly _timer = new UpdateTimer(LobbyJackpotIndicatorMobile.JACKPOT_SWITCH_TIME, 0, () =>
    this.rotateJackpot(),
  );
  private _current = new JackpotSlide();
  /**
   * The spare slide, normally off the stage. It is filled first and then becomes _current.
   */
  private _next = new JackpotSlide();
  private _slide: gsap.core.Timeline | undefined;
  /**
   * Empty until a jackpot has been shown, which parseNetData uses as a test.
   */
  private _jackpotId = '';
  /**
   * True until the first list of the most important kind has arrived.
   */
  private _firstTime = true;
  private _active = true;
  private _orientation = '';

  override destructor(): void {
    if (this.destroyed) return;
    // Must be killed first, because its completion handler would still use the slides.
    this._slide?.kill();
    // The spare slide and the mask are off the stage between switches, so they are destroyed
    // explicitly.
    for (const part of [this._timer, this._next, this._window]) part.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { skin } = this;
    const Banner = LobbyJackpotIndicatorMobile;
    this.addEvent(MouseCall.CLICK, this.eventListenerClick, this);
    this.addChild(this._background).skin = `${skin}Bg`;
    this.addChild(this._current);
    // The index serves as the direction: 0 is the previous button, 1 the next one. A tap during a
    // slide does nothing.
    this._buttons.forEach((button, forward) => {
      button.name = button.action = forward ? Banner.ACTION_BUTTON_NEXT : Banner.ACTION_BUTTON_PREV;
      button.skin = `${skin}Button${forward ? 'Next' : 'Prev'}`;
      this.addChild(button).addEvent(
        SimpleCall.ACTION,
        () => this._slide || this.changeJackpot(forward ? 1 : -1),
      );
    });
    this.drawLayout();
    // Hide the empty bar until there is a jackpot.
    this.visible = false;
    // Takes over lists that are already there. This comes after hiding the bar, since a valid list
    // makes it visible again.
    for (const key of LISTS) this.parseNetData(this.getWatcherData(key, RootIdentifiers.NETWORK, true));
  }

  get jackpots(): string {
    return '';
  }

  /** The visible kinds, the most important first: "BadBeatJackpot, BountyJackpot". */
  set jackpots(value: string) {
    // "BadBeatJackpot, BountyJackpot" gives priorities 0 and 1 and two empty lists, ready to be
    // filled.
    for (const kind of value.split(', ')) {
      this._kinds.push(kind);
      this._iterator.arrays.push([]);
    }
  }

  create(): void {
    this.changeJackpot(1, true);
  }

  start(): void {
    this._active = true;
  }

  /** Stops the animations while a table is open. */
  stop(): void {
    // The timer isn't stopped here. rotateJackpot checks the flag and leaves the iterator where it
    // is, unless there is exactly one jackpot.
    this._active = false;
  }

  close(): void {
    this._timer.stop();
  }

  setOrientation(orientation: string): void {
    if (orientation === this._orientation) return;
    this._orientation = orientation;
    this.invalidateSize();
  }

  /** Also updates the slide that is not on the stage. Otherwise it would return with its old texts. */
  override invalidateComplexLabel(): void {
    super.invalidateComplexLabel();
    this._next.invalidateComplexLabel();
  }

  override eventWatcherData(watcher: DataWatcher): void {
    super.eventWatcherData(watcher);
    const list: unknown = watcher.release(true);
    if (Array.isArray(list)) this.parseNetData(list);
  }

  override drawLayout(): void {
    const { width, height } = this;
    if (!width || !height || !this._configurator) return;
    // The end positions of a running slide were computed for the old width, so it is completed
    // before the new layout.
    if (this._slide) this.swapCurrentAndNext();
    const beside = this.paddingOf('buttonsPadding');
    this._background.setSize(width, height);
    this._buttons.forEach((button, forward) => {
      button.setSize(...this.sizeOf('buttonsSize'));
      button.setPosition(
        forward ? width - beside.right - button.width : beside.left,
        middle(height, button.height),
      );
      button.alpha = Number(this.isPortrait);
    });
    // The spare slide is skipped, because showJackpot lays it out when it is needed.
    this.drawFields(this._current);
    const { top, left, right, bottom } = this.paddingOf(
      this.isPortrait ? 'maskPadding' : 'maskPaddingLandscape',
    );
    this._window.setSize(width - left - right, height - top - bottom);
    this._window.setPosition(left, top);
    this.callEvent(SimpleCall.RESIZE);
  }

  private get isPortrait(): boolean {
    return this._orientation === DeviceOrientation.PORTRAIT;
  }

  private drawFields(slide: JackpotSlide): void {
    slide.icon.setSize(...this.sizeOf(Style.ICON_SIZE));
    slide.place(
      this.width,
      this.height,
      this.paddingOf(this.isPortrait ? 'padding' : 'paddingLandscape'),
      this.isPortrait,
    );
  }

  private parseNetData(list: readonly Jackpot[] | null | undefined): void {
    // The first entry tells the kind of the whole list.
    const priority = this._kinds.indexOf(list?.[0]?.type ?? '');
    if (!list || priority < 0) return;
    // Drops jackpots in wallets that the client doesn't have, so the count below covers only those
    // that can be shown.
    this._iterator.arrays[priority] = list.filter(({ wallet }) =>
      ClientCurrency.instance.isWalletExists(wallet),
    );
    if (this._iterator.size === 1) return this.rotateJackpot();
    // Lists arrive separately, so a less important kind may already be visible. The first list
    // with priority 0 therefore restarts the rotation from the beginning. Later updates leave the
    // visible jackpot alone until the next switch.
    const leads = !priority && this._firstTime;
    if (leads) {
      this._firstTime = false;
      this._iterator.reset();
    }
    if (leads || !this._jackpotId) this.changeJackpot(1, true);
    // While there was only one jackpot, the timer didn't run.
    else this._timer.start();
  }

  private changeJackpot(direction: number, instantly = false): void {
    // The iterator moves even if the component isn't configured yet.
    const jackpot = direction > 0 ? this._iterator.next() : this._iterator.prev();
    if (!jackpot || !this._configured) return;
    // Gives the chosen jackpot a new countdown, so that the timer doesn't replace it shortly after
    // a tap.
    this._timer.reset();
    this.showJackpot(direction, jackpot, instantly);
  }

  private rotateJackpot(): void {
    // A single jackpot must be shown now, because no timer would show it later.
    const jackpot = (this._active || this._iterator.size === 1) && this._iterator.next();
    // While a table is open, a single jackpot appears without a slide.
    if (jackpot) this.showJackpot(1, jackpot, !this._active);
  }

  private showJackpot(direction: number, jackpot: Jackpot, instantly: boolean): void {
    // Completes an unfinished switch first, so that _current is the slide on the stage and _next
    // is free to be filled.
    if (this._slide) this.swapCurrentAndNext();
    const { _current: current, _next: next } = this;
    this._jackpotId = jackpot.id;
    this.visible = true;
    // The texts must be set before drawFields, which measures them.
    this.addChild(next).show(jackpot, this.skin, this._configurator!.boolean('cutMantissa', true));
    this.drawFields(next);
    // The swap alone is enough here: it moves the new slide to 0 and takes the old one off.
    if (instantly) return this.swapCurrentAndNext();
    current.mask = next.mask = this.addChild(this._window);
    // With a width of 400, going forward moves the new slide from 400 to 0 and the old one from 0
    // to -400. Going back mirrors both.
    next.x = direction * this.width;
    const defaults = { duration: LobbyJackpotIndicatorMobile.SWITCH_ANIMATION_DURATION, ease: 'sine.inOut' };
    this._slide = gsap
      .timeline({ defaults, onComplete: () => this.swapCurrentAndNext() })
      .to(current, { x: -next.x }, 0)
      .to(next, { x: 0 }, 0);
  }

  /**
   * Ends a switch, whether it has finished, was interrupted or had no animation. A call exchanges
   * the roles each time, so it is valid only when _next holds the slide to show.
   */
  private swapCurrentAndNext(): void {
    this._slide?.kill();
    this._slide = undefined;
    [this._current, this._next] = [this._next, this._current];
    this._current.mask = this._next.mask = null;
    // An interrupted slide is still between its two positions, so it has to be set to its place.
    this._current.x = 0;
    this._next.removeFromParent();
    this._window.removeFromParent();
  }

  private eventListenerClick(_type: string, _target: unknown, { subTargets }: ClickData): void {
    // A tap on a button also reaches this listener and must not open the jackpot.
    if (this._buttons.some(button => subTargets.includes(button))) return;
    this.callEvent(SimpleCall.ACTION, { action: this.action, jackpotId: this._jackpotId });
  }
}

Interfaces.mark(
  LobbyJackpotIndicatorMobile,
  'IActionElement',
  'IPageProcessDependent',
  'IOrientationDependent',
);

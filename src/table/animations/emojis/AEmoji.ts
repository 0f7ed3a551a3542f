import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { EventCaller } from '../../../core/events/EventCaller';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { AppSettings } from '../../../core/settings/AppSettings';
import { SpineUnit } from '../SpineUnit';
import type { EmojisElements } from './EmojisElements';

export interface Emoji {
  readonly objectId: string;
  readonly seatFrom: number;
  readonly skeletonName: string;
}

const MOBILE_SCALE = 0.5;

/** Plays one emoji at a time above a seat. Raises "start", and "complete" when it ends or is stopped. */
export class AEmoji extends EventCaller {
  private unit: SpineUnit | undefined;
  private _seat = -1;

  constructor(private readonly elements: EmojisElements) {
    super();
  }

  override destructor(): void {
    this.stop();
    super.destructor();
  }

  get active(): boolean {
    return this.unit !== undefined;
  }

  /** Seat of the current emoji, or -1. */
  get seat(): number {
    return this._seat;
  }

  /** Starts an emoji. Does nothing if the seat doesn't exist. */
  distribute({ seatFrom, skeletonName }: Emoji): void {
    const { seats, container, theme, audioPlayer } = this.elements;
    const seat = seats[seatFrom];
    const area = seat?.emojiAroundArea?.bounds;
    if (!seat || !area) return;
    const audioVolume = AppSettings.number(PokerSounds.SOUND_CHAT_EMOJI, 1);
    const unit = (this.unit = new SpineUnit());
    this._seat = seatFrom;
    Object.assign(unit, {
      name: skeletonName,
      theme,
      clickable: false,
      audioPlayer,
      audioVolume,
      skin: skeletonName,
    });
    unit.addEvent(SimpleCall.COMPLETE, this.stop, this);
    container.addChild(unit);
    const [animation] = unit.animations;
    unit.scale.set(MOBILE_SCALE);
    unit.reset(animation);
    unit.setPosition(seat.x + area.x + area.width / 2, seat.y + area.y + area.height / 2);
    unit.play(animation);
    this.callEvent(SimpleCall.START);
  }

  /** Stops the emoji and its sounds. */
  stop(): void {
    const { unit } = this;
    if (!unit) return;
    this.unit = undefined;
    this._seat = -1;
    unit.stop();
    unit.removeFromParent();
    unit.destructor();
    this.callEvent(SimpleCall.COMPLETE);
  }
}

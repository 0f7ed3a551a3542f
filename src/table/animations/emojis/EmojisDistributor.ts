/*
 * Turns an emoji request into a running AEmoji: distribute looks up the skeleton for the object
 * id, takes a player from a shared list and starts it at the seat. Players stay in the list after
 * their emoji ends, and are used again. setElements must be called first, because distribute does
 * nothing without the elements.
 */
import { Interfaces } from '../../../core/events/Interfaces';
import { QVLog } from '../../../core/log/QVLog';
import { StringUtils } from '../../../core/utils/StringUtils';
import { Resolution } from '../../../display/stage/Resolution';
import { ResolutionCall } from '../../../display/stage/ResolutionCall';
import { ComplexQVComponent } from '../../../framework/components/ComplexQVComponent';
import type { TableElements } from '../../contracts/markers';
import { AEmoji, type Emoji } from './AEmoji';
import type { EmojisElements } from './EmojisElements';

const LOG = '[animation][emoji]';

/** Names of skeletons by emoji id. */
const EMOJI_SKELETONS: ReadonlyMap<string, string> = new Map(
  Object.entries({
    smileCry: 'cry',
    smileHeartEyes: 'heartEyes',
    smileBlush: 'blush',
    smileAngry: 'angry',
    smileDisguisedFace: 'moustache',
    smileSmile: 'smile',
    smileDizzyFace: 'dead',
    smileGrimacing: 'barringteeth',
    smileKissing: 'kiss',
    smileLaughing: 'laughing',
    smileStuckOutTongue: 'stuckOutTongue',
    smileNeutralFace: 'neutralFace',
    smileOpenMouth: 'openMouth',
    smileWink: 'wink',
    smileSmirk: 'smirk',
    smileWorried: 'worried',
    smileFrowningFace: 'frowningFace',
    smileSunglasses: 'sunglasses',
    smileSmiley: 'smiley',
    smileSlightlySmilingFace: 'slightlySmilingFace',
  }),
);

/** Layer for the emojis of players. Shows one per seat. */
export class EmojisDistributor extends ComplexQVComponent {
  private readonly animations: AEmoji[] = [];
  private elements: EmojisElements | undefined;

  constructor() {
    super();
    this.clickable = false;
    // AEmoji calculates its position once, when it starts, so an emoji that is still playing would
    // not follow its seat to a new place.
    Resolution.stage.addEvent(ResolutionCall.RESIZE_STOP, this.clear, this);
  }

  override destructor(): void {
    Resolution.stage.removeEvent(ResolutionCall.RESIZE_STOP, this.clear, this);
    // splice(0) empties the list before the first destructor runs. Each destructor also stops an
    // emoji that is still playing.
    for (const animation of this.animations.splice(0)) animation.destructor();
    this.elements = undefined;
    super.destructor();
  }

  setElements(elements: TableElements): void {
    // The first call wins. Later calls keep the seats, sound player and theme that were read then.
    this.elements ??= {
      seats: (elements.get('seatsBuilder') as { active: EmojisElements['seats'] }).active,
      audioPlayer: elements.get('audioPlayer') as EmojisElements['audioPlayer'],
      container: this,
      theme: this.theme,
    };
  }

  distribute(id: string, data: Omit<Emoji, 'skeletonName'>, instantly = false): void {
    if (instantly || Resolution.hidden || !this.elements) return;
    const skeletonName = EMOJI_SKELETONS.get(data.objectId);
    if (!skeletonName) return QVLog.error(`${LOG} Unknown emoji animation id '${id}'`, this);
    const emoji = { ...data, skeletonName };
    const { animations } = this;
    // The order matters: a player already busy at this seat comes before an idle one, so a seat
    // never shows two emojis. If seats 1 and 4 are busy, a request for 4 takes over its player,
    // and one for 2 needs an idle or new player.
    const animation =
      animations.find(({ active, seat }) => active && seat === data.seatFrom) ??
      animations.find(({ active }) => !active) ??
      new AEmoji(this.elements);
    if (!animations.includes(animation)) animations.push(animation);
    // AEmoji.distribute replaces its unit without stopping the old one, which would then stay in
    // the layer.
    animation.stop();
    QVLog.info(`${LOG} Show emoji:\n${StringUtils.objectToInfoBlock(emoji, '  ')}`, this);
    animation.distribute(emoji);
  }

  clear(): void {
    for (const animation of this.animations) animation.stop();
  }
}

Interfaces.mark(EmojisDistributor, 'IDistributor', 'IElementsDependent');

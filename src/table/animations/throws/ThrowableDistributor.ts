/*
 * Creates a throw animation for each accepted request and lets the throws run side by side. The
 * request's object id selects the skeletons, and a ThrowAnimationProcessor does the rest. When the
 * stage has been resized, running throws are cleared, because their start and end points were
 * calculated for the old layout.
 */
import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { QVLog } from '../../../core/log/QVLog';
import { AppSettings } from '../../../core/settings/AppSettings';
import { StringUtils } from '../../../core/utils/StringUtils';
import { Resolution } from '../../../display/stage/Resolution';
import { ResolutionCall } from '../../../display/stage/ResolutionCall';
import { TableSpineDistributor } from '../spine/TableSpineDistributor';
import { ThrowAnimationProcessor, type ThrownSkeleton, type ThrowRequest } from './ThrowAnimationProcessor';
import { SimpleThrowEase, SimpleThrowTrajectory } from './throwRules';

const LOG = '[animation][throw]';

/** Skeletons of each thrown item. By default, they move straight and at a constant speed. */
const THROWN_OBJECTS = new Map<string, readonly ThrownSkeleton[]>(
  Object.entries({
    axe: [{ name: 'axe' }],
    baseball_bat: [{ name: 'baseball_bat' }],
    beer: [{ name: 'beerMain' }, { name: 'beerStatic' }],
    firework: [{ name: 'fireworkMain' }, { name: 'fireworkClapper' }],
    thumb_up: [{ name: 'thumb_up' }],
    tomato: [
      { name: 'tomatoMain', trajectory: SimpleThrowTrajectory.BEZIER },
      { name: 'tomatoShadow', ease: SimpleThrowEase.SINE },
    ],
  }),
);

/** Layer for thrown items. It shows any number of them at the same time, and nothing waits for them. */
export class ThrowableDistributor extends TableSpineDistributor {
  /**
   * The listener is registered on the shared stage, which outlives this layer. Function and
   * context must be the same as in configurate() for the removal to match.
   */
  override destructor(): void {
    super.destructor();
    Resolution.stage.removeEvent(ResolutionCall.RESIZE_STOP, this.clear, this);
  }

  override configurate(): void {
    super.configurate();
    Resolution.stage.addEvent(ResolutionCall.RESIZE_STOP, this.clear, this);
  }

  /**
   * Throws have a volume setting of their own, so the table's audio player and its muted state are
   * not used here.
   */
  override get audioVolume(): number {
    return AppSettings.number(PokerSounds.SOUND_THROW, 1);
  }

  override distribute(id: string, data: ThrowRequest, instantly = false): void {
    // A skipped throw stores no id and raises no "action".
    if (instantly || Resolution.hidden) return;
    const skeletons = THROWN_OBJECTS.get(data.objectId);
    if (!skeletons) return QVLog.error(`${LOG} Unknown throw animation id '${data.objectId}'`, this);
    this.addAnimation(new ThrowAnimationProcessor(this, data, skeletons));
    QVLog.info(`${LOG} Throw object:\n${StringUtils.objectToInfoBlock(data, '  ')}`, this);
    // With several throws in the air, the newest id replaces the older ones, and it is reported
    // when the last throw has ended.
    super.distribute(id, data);
  }
}

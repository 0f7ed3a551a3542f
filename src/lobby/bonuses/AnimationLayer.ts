/*
 * Keeps two bonus scenes for its whole life and shows one from its start action to its complete
 * action. A scene raises an action, the layer adds or removes that scene, and then passes the
 * action on to its own listeners. Sizes and label updates go to both scenes, even while they are
 * off the layer.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import type { IAnimationLayer } from '../../shell/pages/IApplication';
import { BonusesAnimation } from './BonusesAnimation';
import { BonusScene } from './BonusScene';
import { RandomBonusesAnimation } from './RandomBonusesAnimation';

const LOOK = 'animationBonuses';

/**
 * Layer for the bonus scenes. A scene is only on the layer while it plays. Raises the actions of the scenes.
 */
export class AnimationLayer extends ComplexQVComponent implements IAnimationLayer {
  readonly bonusesAnimation = new BonusesAnimation();
  readonly randomBonusesAnimation = new RandomBonusesAnimation();

  protected override _instantDraw = false;
  private readonly _scenes = [this.bonusesAnimation, this.randomBonusesAnimation];

  override configurate(): void {
    super.configurate();
    for (const scene of this._scenes) {
      // A scene builds its clips from `skin` when it is configured, so the names are set before
      // the scene is first added.
      Object.assign(scene, {
        skin: LOOK,
        style: LOOK,
        name: scene === this.bonusesAnimation ? 'bonusReveal' : 'bonusPick',
      });
      scene.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    }
    this.drawLayout();
  }

  /** Stops the scenes without reporting their bonuses as seen. */
  clear(): void {
    // A running scene fades out first, so it leaves the layer later, with its complete action.
    for (const scene of this._scenes) scene.forceComplete(false);
  }

  eventListenerAction(type: string, scene: BonusScene, data: ActionData): void {
    const { action } = data;
    QVLog.info(`Page action call « ${action} »`, this);
    // `begin` raises the start action before it uses the clips, so the scene must be added during
    // this call.
    if (action === PokerActions.BA_START || action === PokerActions.RBA_START) this.addChild(scene);
    else if (action === PokerActions.BA_COMPLETE || action === PokerActions.RBA_COMPLETE)
      this.removeChild(scene);
    this.callEvent(type, data);
  }

  override invalidateComplexLabel(): void {
    for (const scene of this._scenes) scene.invalidateComplexLabel();
  }

  override drawLayout(): void {
    for (const scene of this._scenes) scene.setSize(this.width, this.height);
  }
}

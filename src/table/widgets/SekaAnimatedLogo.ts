/*
 * Shows a logo with three light layers stacked on it, and plays a timed light sequence over them.
 * The component starts hidden, and setGameInfo either shows it and follows the status of the game,
 * or removes and destroys it. A change of isSeka to true leads to lightUp, which builds one GSAP
 * timeline from the LIGHTS table. That timeline and the subscriptions outlive single calls, so the
 * destructor ends both.
 */
import { gsap } from 'gsap';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { GameTypes } from '../../net/vocabulary/tables/GameTypes';
import type { GameDetails, GameStatus } from '../contracts/tableInfo';

/**
 * These numbers index the layers array and also form the skin suffixes, so their order also
 * decides which layer is drawn on top.
 */
const [NEON, NEON_2, GOLD] = [0, 1, 2];
const FLICKER = 'elastic.out(1.75, 0.1)';
const FADE = 'expo.out';

/** Start and duration in seconds, layer, final alpha, and ease. */
const LIGHTS = [
  [0.8, 0.75, NEON, 1, FLICKER],
  [0.8, 1.5, NEON_2, 1, FLICKER],
  [2.3, 0.6, GOLD, 1, FADE],
  [2.9, 0.6, NEON, 0, FADE],
  [3.5, 0.6, NEON_2, 0, FADE],
  [4.9, 0.6, GOLD, 0, FADE],
] as const;

/** Logo of a Seka table. Lights up if a tie is dealt again. Removes itself at other games. */
export class SekaAnimatedLogo extends ComplexQVComponent {
  skin = '';
  private readonly logo = new Background();
  private readonly layers = [NEON, NEON_2, GOLD].map(() => new Background());
  private readonly following = new Subscriptions(this);
  private timeline: gsap.core.Timeline | undefined;

  constructor() {
    super();
    this.visible = this.clickable = false;
  }

  override destructor(): void {
    this.following.clear();
    this.timeline?.kill();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { logo, layers, skin } = this;
    logo.skin = skin;
    // Layers start transparent, and only the timeline raises their alpha.
    layers.forEach((layer, index) => Object.assign(layer, { skin: `${skin}State${index}`, alpha: 0 }));
    this.addChild(logo, ...layers);
    this.drawLayout();
  }

  setGameInfo({ gameType }: GameDetails, status: GameStatus): void {
    // Drops the previous status first, so that repeated calls never leave two listeners running.
    this.following.clear();
    if (gameType !== GameTypes.SEKA21) {
      this.removeFromParent();
      return this.destructor();
    }
    this.visible = true;
    this.following.on(status, {
      [SimpleCall.CHANGE]: (_type, _status, field: string) =>
        field === 'isSeka' && status.isSeka && this.lightUp(),
    });
  }

  override drawLayout(): void {
    for (const layer of [this.logo, ...this.layers]) layer.setSize(this.width, this.height);
  }

  private lightUp(): void {
    // A running sequence is stopped before a new one starts, or both would drive the alpha of the
    // same layers.
    this.timeline?.kill();
    this.timeline = gsap.timeline();
    // Starts are absolute positions on the timeline, so rows may overlap: both neon layers start
    // at 0.8, and gold starts at 2.3, just as the second neon layer finishes.
    for (const [start, duration, layer, alpha, ease] of LIGHTS)
      this.timeline.to(this.layers[layer]!, { alpha, duration, ease }, start);
    Resolution.registerAnimation(this.timeline);
  }
}

Interfaces.mark(SekaAnimatedLogo, 'IGameInfoDependent');

/*
 * Animates alpha with gsap and keeps the running tween of each name in a map. A new fade first
 * stops the one stored under that name, and a finished fade removes its own entry.
 */
import { gsap } from 'gsap';

interface Fading {
  readonly name: string;
  alpha: number;
  visible: boolean;
}

/** Fades elements in and out. Each name has one animation at a time. Times are in seconds. */
export class FadeState {
  private readonly _fades = new Map<string, gsap.core.Tween>();

  constructor(
    private readonly _showTime = 0.2,
    private readonly _hideTime = 0.2,
    private readonly _lowAlpha = 0,
  ) {}

  applyEndState(source: Fading | null | undefined, instantly = false): void {
    if (!source) return;
    // Starts from the low alpha even if the element is already partly visible.
    source.visible = true;
    source.alpha = this._lowAlpha;
    this.fade(source, 1, this._showTime, instantly);
  }

  applyStartState(source: Fading | null | undefined, instantly = false): void {
    if (source) this.fade(source, this._lowAlpha, this._hideTime, instantly);
  }

  /** Stops an animation and keeps the current alpha. */
  interrupt(source: Fading | null | undefined): void {
    if (!source) return;
    this._fades.get(source.name)?.kill();
    this._fades.delete(source.name);
  }

  destructor(): void {
    for (const fade of this._fades.values()) fade.kill();
    this._fades.clear();
  }

  private fade(source: Fading, alpha: number, duration: number, instantly: boolean): void {
    this.interrupt(source);
    const onComplete = () => {
      // With a low alpha above 0, such as 0.3, the element stays visible after fading out.
      if (!alpha) source.visible = false;
      this._fades.delete(source.name);
    };
    const fade = gsap.to(source, { alpha, duration, ease: 'none', onComplete });
    this._fades.set(source.name, fade);
    // Must follow the map entry: completing runs onComplete at once, which deletes it. In the
    // reverse order, a finished tween would stay in the map.
    if (instantly) fade.progress(1);
  }
}

import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import type { AtlasFrame } from '../../display/skins/atlasFrames';
import type { SkinSource } from '../../display/skins/skinEntries';
import { AnimatedResource, type AnimationFrame } from '../images/AnimatedResource';

/** Pictures of an atlas that are played one after another, each for one frame of the screen. */
export class LocalClipResource extends AnimatedResource<SkinSource> {
  constructor(id: string, source: SkinSource | undefined) {
    super(id);
    if (source) this.source = source;
    else QVLog.error(`[skins][resource] No config provided: ${id}`, this);
  }

  override extractFrame(frameNumber: number): AnimationFrame | undefined {
    const texture = this.frames[frameNumber]?.texture;
    return texture && { texture, delay: 0, dx: 0, dy: 0 };
  }

  protected override async initFrames(): Promise<void> {
    const { w = 0, h = 0 } = this._source?.size ?? {};
    // Use the size of the frames, because it is already halved for double resolution.
    this._coreSize = this.frames[0]?.size ?? new Size(w, h);
    this._totalFrames = this.frames.length;
    return super.initFrames();
  }

  private get frames(): readonly AtlasFrame[] {
    return (this._source?.frames ?? []) as AtlasFrame[];
  }
}

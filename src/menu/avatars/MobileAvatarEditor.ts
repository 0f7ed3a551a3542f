import { gsap } from 'gsap';
import { TButton } from '../../controls/buttons/TButton';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { BackTarget } from '../../display/input/BackList';
import { Frame } from '../../display/stage/Frame';
import { Resolution } from '../../display/stage/Resolution';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { picture } from '../../lobby/widgetParts';
import type { IAvatarEditor } from '../../shell/pages/IApplication';
import { AvatarCropper } from './AvatarCropper';

const BASE_SKIN = 'avatarEditor';
/** Time to upload a large picture to the graphics card. */
const FRAMES_BEFORE_FADE = 10;

/**
 * Layer over everything else while the player crops a picture. Raises "complete" with the result, or
 * "cancel".
 */
export class MobileAvatarEditor extends ComplexQVComponent implements IAvatarEditor, BackTarget {
  readonly temporary = false;

  private readonly _cropper = Object.assign(new AvatarCropper(), { name: 'avatarCropper' });
  private _tree: TreeLayout | undefined;
  /** True while a picture is shown and not yet accepted. */
  private _editing = false;

  constructor() {
    super();
    this.alpha = 0;
  }

  override destructor(): void {
    Resolution.back.remove(this);
    gsap.killTweensOf(this);
    this._tree?.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this._cropper.style = this.style;
    this.addChild(Object.assign(picture(`${BASE_SKIN}Bg`, true), { name: 'editorBg' }));
    this.addChild(this._cropper);
    this.addButton('Accept', '{locale|STR_ACCEPT}', SimpleCall.COMPLETE, () => void this.accept());
    this.addButton('Back', '{locale|STR_CANCEL}', SimpleCall.CANCEL, () => this.back());
    this._tree = new TreeLayout('AvatarEditor', this, this.theme);
    this.drawLayout();
  }

  /** Shows a PNG data address. */
  async cropImage(data: string): Promise<void> {
    await this._cropper.cropImageData(data);
    this._editing = true;
    Resolution.back.add(this);
    await Frame.stop(FRAMES_BEFORE_FADE);
    if (this._editing) gsap.to(this, { alpha: 1, duration: 0.4, ease: 'sine.out' });
  }

  /** The phone's back button cancels the editor, not the content below it. */
  back(): void {
    this.callEvent(SimpleCall.CANCEL);
  }

  reset(): void {
    this._editing = false;
    Resolution.back.remove(this);
    this._cropper.reset();
    gsap.killTweensOf(this);
    this.alpha = 0;
  }

  override drawLayout(): void {
    this._tree?.setSize(this.width, this.height);
  }

  private addButton(kind: string, labelFormat: string, action: string, pressed: () => void): void {
    const button = Object.assign(new TButton(), {
      name: `button${kind}`,
      skin: BASE_SKIN + kind,
      labelFormat,
      action,
    });
    this.addChild(button).addEvent(SimpleCall.ACTION, pressed);
  }

  private async accept(): Promise<void> {
    const avatar = await this._cropper.getImageData();
    // The player may have cancelled in the meantime, or tapped twice.
    if (avatar && this._editing) this.callEvent(SimpleCall.COMPLETE, avatar);
  }
}

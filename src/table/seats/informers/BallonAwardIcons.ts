/*
 * Turns a player's award data into at most `limit` medal pictures and centres each one on a child
 * container. New data only invalidates the component. The redraw hands the old images back to
 * `SkinsManager`, creates new ones and places those whose size is known. A change in the award
 * service starts the same redraw. The map from image to medal id joins the steps: its order
 * decides the spot of an image, and its ids lead to the hover text.
 */
import { SkinsManager } from '../../../assets/skins/SkinsManager';
import { SimpleCall } from '../../../core/events/SimpleCall';
import type { ClickData } from '../../../display/objects/ClickData';
import { MouseCall } from '../../../display/objects/MouseCall';
import { RootContainer } from '../../../display/objects/RootContainer';
import { HoverHint } from '../../../display/popout/HoverHint';
import { textToolTip } from '../../../display/popout/ToolTipItem';
import type { SkinObject } from '../../../display/skins/SkinObject';
import { SkinType } from '../../../display/skins/SkinType';
import { Resolution } from '../../../display/stage/Resolution';
import { ComplexQVComponent } from '../../../framework/components/ComplexQVComponent';
import type { PlayerInfo } from '../../../net/parsers/lobby/PlayerInfoDataParser';
import { MedalTypes } from '../../../net/vocabulary/players/MedalTypes';
import { NetworkServices } from '../../../services/NetworkServices';

export type Awards = NonNullable<PlayerInfo>['awards'];

const HINTS = new Map([
  ['pro', '{locale|STR_SEAT_AWARD_PRO}'],
  ['bbj', '{locale|STR_SEAT_AWARD_BBJ}'],
]);

/** Available space at the corner of a seat, in pixels. */
const LARGEST = 17;

/** The best medals of a player. The layout of the owner places them. */
export class BallonAwardIcons extends ComplexQVComponent {
  /** Frame that is visible until the picture is loaded. */
  defaultAwardIndex = 2;
  /**
   * Each spot marks the centre of one image. They are created once in `configurate` and stay when
   * the images are replaced.
   */
  readonly spots: RootContainer[] = [];
  private _limit = 2;
  private _data: Awards;
  /** The images with the ids of their medals. */
  private readonly medals = new Map<SkinObject, string>();
  private readonly hint = new HoverHint(this);

  override destructor(): void {
    if (this.destroyed) return;
    // The listener is added in `configurate`, so there is nothing to remove before that.
    if (this._configured) NetworkServices.awards.removeEvent(SimpleCall.CHANGE, this.drawProperties, this);
    this.dropImages();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    NetworkServices.awards.addEvent(SimpleCall.CHANGE, this.drawProperties, this);
    while (this.spots.length < this._limit) this.spots.push(this.addChild(new RootContainer()));
    this.addEvent(MouseCall.OVER, this.eventListenerOver, this);
    this.addEvent(MouseCall.OUT, () => this.hint.hide());
    this.drawProperties();
  }

  get limit(): number {
    return this._limit;
  }

  set limit(value: number) {
    // The number of spots is derived from the limit once, so a later change would no longer match
    // them.
    if (this._configured) throw new Error('Set before configurate!');
    this._limit = value;
  }

  get data(): Awards {
    return this._data;
  }

  set data(value: Awards) {
    // Compares references: the same object, changed in place and set again, causes no redraw.
    if (value === this._data) return;
    this._data = value;
    this.invalidateProperties();
  }

  override drawProperties(): void {
    this.dropImages();
    const medals = this._data ? NetworkServices.awards.formPlayerAwards(this._data, [MedalTypes.ICON]) : [];
    // Allow any size, because the next fixed size of the picture may not fit.
    const config = { defaultIndex: this.defaultAwardIndex, steps: false };
    // The order of the service decides which medals are dropped if there are more than the limit.
    for (const { id = '', smallImageId = '' } of medals.slice(0, this._limit)) {
      const image = SkinsManager.createSkin(SkinType.SCALABLE, smallImageId, config);
      // A picture that is still loading may have no size yet, so the layout runs again when it is
      // ready.
      if (!image.valid) image.addEvent(SimpleCall.VALID, this.drawIconsLayout, this);
      this.medals.set(this.addChild(image), id);
    }
    this.drawIconsLayout();
  }

  drawIconsLayout(): void {
    [...this.medals.keys()].forEach((image, index) => {
      const [size, spot] = [image.getCoreSize(), this.spots[index]];
      if (!size || !spot) return;
      // Shrinks large pictures but never enlarges small ones. With 34 × 20 pixels, the factor is
      // 17 / 34 = 0.5, which gives 17 × 10 before `constrainScale` is applied.
      const scale = Resolution.constrainScale * Math.min(1, LARGEST / Math.max(size.width, size.height));
      image.setSize(Math.round(size.width * scale), Math.round(size.height * scale));
      image.setPosition(Math.round(spot.x - image.width / 2), Math.round(spot.y - image.height / 2));
    });
  }

  override drawVisibility(value: boolean): void {
    super.drawVisibility(value);
    if (!value) this.hint.hide(true);
  }

  private dropImages(): void {
    // The hint may belong to an image that is about to go.
    this.hint.hide(true);
    for (const image of this.medals.keys()) SkinsManager.storeSkin(image);
    this.medals.clear();
  }

  private eventListenerOver(_type: string, _target: unknown, data: ClickData): void {
    const id = this.medals.get(data.currentTarget as SkinObject);
    // The fixed texts have priority over the name from the service. An image without an id or a
    // name gets no hint.
    const text = id && (HINTS.get(id) ?? NetworkServices.awards.getMedalById(id)?.name);
    if (text) this.hint.show(textToolTip(text));
  }
}

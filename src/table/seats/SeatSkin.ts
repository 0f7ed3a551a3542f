/*
 * Shows a seat's state by taking the matching skin frame from the skin store and returning it
 * before another is drawn. Subclasses can stack several skins through `addSkin`, and `dropSkins`
 * returns them together.
 */
import { StatesQVComponent } from '../../controls/states/StatesQVComponent';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import type { SkinObject } from '../../display/skins/SkinObject';
import { SeatState } from '../../net/vocabulary/tables/SeatState';
import { SeatConstants } from '../contracts/SeatConstants';

/** Skin with one frame for each state of a seat. */
export class SeatSkin extends StatesQVComponent {
  private readonly entities: SkinObject[] = [];

  override configurate(): void {
    // The fallback must be chosen before the styles are drawn below, because they use `skin`.
    if (this.defaultSkin && !this.hasSource(this.skin)) this.skin = this.defaultSkin;
    this.state = SeatState.ACTIVE;
    this.updateConfigurator();
    this.drawStyles();
    this.drawLayout();
  }

  override store(): void {
    this.dropSkins();
    super.store();
  }

  override restore(): void {
    // `store` gave the skins back, so they must be fetched again.
    this.invalidateStyles();
    this.invalidateSize();
  }

  override drawStyles(): void {
    this.dropSkins();
    if (this.skin) this.addSkin(this.skin, this.frameIn(SeatConstants.STATES_DESKTOP));
  }

  override drawLayout(): void {
    this.layoutIt(this.entities[0], this.width, this.height);
  }

  /** On phones, all skins use the same list of states. */
  protected frameIn(desktopStates: readonly string[]): string {
    const states: readonly string[] = AppInfo.mobile ? SeatConstants.STATES_MOBILE : desktopStates;
    // A state missing from the list gives -1, which is raised to frame 0.
    return String(Math.max(states.indexOf(this.state), 0));
  }

  protected addSkin(name: string, state: string): SkinObject | undefined {
    const entity = this.getSkin(name, state);
    if (entity) this.entities.push(this.addChild(entity));
    return entity;
  }

  protected dropSkins(): void {
    // `splice(0)` empties the list first, so no skin is returned twice. Mask, rotation and
    // visibility are reset because a returned skin can be used again elsewhere.
    for (const entity of this.entities.splice(0)) {
      entity.mask = null;
      entity.rotation = 0;
      entity.visible = true;
      this.storeSkin(entity);
    }
  }
}

Interfaces.mark(SeatSkin, 'IStateElement');

/*
 * Keeps the param "levelName" in line with the level names from the server. It listens to the
 * shared appearance status from configurate() to destructor() and reacts only if its own level is
 * among the changed ones.
 */
import { OverEffect } from '../../controls/states/OverEffect';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { OverEffectStyle } from '../../display/animation/OverEffectStyle';
import type { ClickData } from '../../display/objects/ClickData';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';
import { CompositeComponent } from '../component/CompositeComponent';
import { ActionMixin } from '../mixins/ActionMixin';
import { MouseStateMixin } from '../mixins/MouseStateMixin';

/**
 * Shows the server's name for the level in the param "data", and updates it when the name changes. A click
 * raises its action.
 */
export class CompositePlayerLevel extends MouseStateMixin(ActionMixin(CompositeComponent)) {
  static readonly STYLE_OVER_EFFECT = 'overEffect';

  private _overEffect: OverEffect | undefined;

  override destructor(): void {
    // The status is shared and outlives this component. Without this, it would go on calling a
    // destroyed component.
    ClientAppearanceManager.status.removeEvent(SimpleCall.CHANGE, this.eventListenerAppearance, this);
    this._overEffect?.destructor();
    this._overEffect = undefined;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    ClientAppearanceManager.status.addEvent(SimpleCall.CHANGE, this.eventListenerAppearance, this);
    const style = this.getStyle<OverEffectStyle>(CompositePlayerLevel.STYLE_OVER_EFFECT);
    if (style) this._overEffect = new OverEffect(this, style, 0);
  }

  override async processMouseClick(data: ClickData): Promise<void> {
    await super.processMouseClick(data);
    if (this.action) await this.generateActionEvent();
  }

  generateLevelName(level: number): string {
    const known = ClientAppearanceManager.getLevelImageId(level);
    // The image id serves as the test for whether the level is known. Until then, a localized
    // placeholder is returned instead of a name.
    return known ? ClientAppearanceManager.getLevelName(level) : '{locale|STR_LEVEL}';
  }

  private eventListenerAppearance(_type: string, _target: unknown, levels: readonly unknown[]): void {
    const level = this.params.data?.level;
    // Number() lets a level given as the text "5" match the entry 5. A missing level becomes NaN,
    // which matches no real level.
    if (levels.includes(Number(level))) this.params.levelName = this.generateLevelName(level);
  }
}

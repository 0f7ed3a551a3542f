/*
 * Writes the picture of its level to the param "url" whenever the shared appearance status reports
 * that level as changed. The listener lives from configurate() to destructor().
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';
import { CompositeComponent } from '../component/CompositeComponent';

/** Shows the server's picture for the level in the param "level", and updates it when the picture changes. */
export class CompositePlayerLevelIcon extends CompositeComponent {
  override destructor(): void {
    ClientAppearanceManager.status.removeEvent(SimpleCall.CHANGE, this.eventListenerAppearance, this);
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    ClientAppearanceManager.status.addEvent(SimpleCall.CHANGE, this.eventListenerAppearance, this);
  }

  generateLevelIcon(level: number): string {
    return ClientAppearanceManager.getLevelImageId(level);
  }

  private eventListenerAppearance(_type: string, _target: unknown, levels: readonly unknown[]): void {
    const { level } = this.params;
    // The level is compared without conversion, so it has to have the same type as the entries:
    // the text "5" doesn't match the number 5.
    if (levels.includes(level)) this.params.url = this.generateLevelIcon(level);
  }
}

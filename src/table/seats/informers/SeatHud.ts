/*
 * Feeds two icons from one HUD record and decides whether they are visible. `show` keeps the style
 * data, passes them on and then updates the visibility. An icon needs both the setting and its own
 * data, so a change of the setting only has to run `drawVisible` again. The icons aren't added to
 * a container here.
 */
import { BitmapClip } from '../../../controls/backgrounds/BitmapClip';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { AppSettings } from '../../../core/settings/AppSettings';
import { Visibility } from '../../../display/objects/Visibility';
import type { HudInfo } from '../../../net/parsers/table/GameStateDataParser.seats';
import { HudLucks } from '../../../net/vocabulary/tables/HudNames';
import { SeatConstants } from '../../contracts/SeatConstants';
import { HudIcon } from './HudIcon';

const SETTING = 'tableShowHud';

/**
 * Accepts undefined as a key, so a missing record can be looked up without a check. A luck value
 * that isn't listed means no icon.
 */
const LUCK_SKINS = new Map<string | undefined, string>([
  [HudLucks.LUCKY, SeatConstants.ICON_HUD_LUCK],
  [HudLucks.UNLUCKY, SeatConstants.ICON_HUD_UNLUCK],
]);

/** Two icons for a player's style of play and luck. The player can hide them in the settings. */
export class SeatHud {
  readonly gameStyleIcon = new HudIcon();
  readonly luckIcon = new BitmapClip();
  private style: HudInfo['gameStyle'];

  static get shown(): boolean {
    return AppSettings.boolean(SETTING);
  }

  constructor(seatStyle: string) {
    Object.assign(this.gameStyleIcon, { style: `${seatStyle}GameStyle`, clickable: false });
    this.luckIcon.skin = SeatConstants.ICON_HUD_LUCK;
    AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventListenerSettings, this);
    this.drawVisible();
  }

  destructor(): void {
    AppSettings.status.removeEvent(SimpleCall.REFRESH, this.eventListenerSettings, this);
  }

  show(record: HudInfo | null): void {
    this.style = record?.gameStyle;
    // Without a game style, the icon keeps its last picture, because `drawVisible` hides it
    // anyway.
    if (this.style?.gameStyle) this.gameStyleIcon.value = this.style.gameStyle;
    this.gameStyleIcon.aggression = this.style?.aggression;
    this.updateLuckIcon();
    this.drawVisible();
  }

  updateLuckIcon(): void {
    const { luckIcon } = this;
    const skin = LUCK_SKINS.get(this.style?.luck);
    if (skin) {
      luckIcon.skin = skin;
      luckIcon.restore();
      // Don't redraw a picture with a single frame.
      luckIcon.repeat = luckIcon.totalFrames > 1;
      luckIcon.play();
    } else {
      // Stays stored until a record with a listed luck value restores it above.
      luckIcon.stop();
      luckIcon.store();
    }
  }

  private drawVisible(): void {
    this.gameStyleIcon.visibility.process(
      Visibility.SETTING,
      SeatHud.shown && Boolean(this.style?.gameStyle),
    );
    this.luckIcon.visibility.process(Visibility.SETTING, SeatHud.shown && LUCK_SKINS.has(this.style?.luck));
  }

  private eventListenerSettings(_type: string, _target: unknown, changed: readonly string[]): void {
    // The event names the changed settings, and the others don't affect the icons.
    if (changed.includes(SETTING)) this.drawVisible();
  }
}

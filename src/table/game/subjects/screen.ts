// Full-screen buttons and screenshots.
import { Rectangle } from 'pixi.js';
import { AppInfo } from '../../../core/environment/AppInfo';
import { Interfaces } from '../../../core/events/Interfaces';
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { Resolution } from '../../../display/stage/Resolution';
import { CoreFormatIds } from '../../../format/CoreFormatIds';
import { FormatService } from '../../../format/FormatService';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import { TIME_LONG } from '../../../net/vocabulary/views/toastTimes';
import { shareScreenshot, ShareResult } from '../facilities';
import type { TableCore } from '../TableCore';
import { toast } from './messages';

/**
 * Keeps the full-screen controls in step with the real screen mode, and shares pictures of the
 * table. The handler reads the mode from `Resolution` and writes it to the menu and to the button,
 * so it can be called again at any time. `shareTable` computes the area and the file name, then
 * leaves the sharing and its messages to `sharePicture`, which can also be used for other areas.
 */
const FULL_SCREEN = PokerActions.MB_FULLSCREEN_WINDOW;

export function fullScreenEventHandler({ elements }: TableCore): void {
  const full = Resolution.isFullScreen;
  const label = full ? '{locale|STR_RESTORESCREEN}' : '{locale|STR_MAXIMIZE}';
  const commands = Interfaces.cast(elements.get('windowCommands'), 'IDataSelector')?.dataProvider;
  if (commands instanceof ArrayCollection) {
    const index = commands.toArray().findIndex(({ action }) => action === FULL_SCREEN);
    const icon = full ? 'iconRestorescreen' : 'iconFullscreen';
    commands.lock();
    // The entry is replaced by a copy with the new label and icon, which keeps its other fields. A
    // menu without this entry gives index -1 and stays as it is.
    if (index > -1) commands.setItemAt({ ...commands.getItemAt(index), label, icon }, index);
    commands.unlock();
  }
  const button = elements.get(FULL_SCREEN);
  const selectable = Interfaces.cast(button, 'ISelectable');
  // A button that doesn't work as a toggle gets only the new hint.
  if (selectable && Interfaces.cast(button, 'IToggle')?.toggle) selectable.selected = full;
  const hinted = Interfaces.cast(button, 'IHinted');
  if (hinted) hinted.hint = `${label}{hotkey|layoutFullscreen|, %key%}`;
}

/** Returns false if the table was closed meanwhile. */
export async function sharePicture(game: TableCore, area: Rectangle, name: string): Promise<boolean> {
  // Remember the session before waiting. Afterwards the table may be closed or show another
  // session, and a toast would then appear in the wrong place.
  const net = game.session;
  // A missing share function and a rejected promise both give undefined, which counts as a
  // failure. Results other than failed and copied show no toast.
  const result = (await shareScreenshot.optional?.(area, name).catch(() => undefined)) ?? ShareResult.FAILED;
  if (!game.isShowing(net)) return false;
  if (result === ShareResult.FAILED) toast(game, 'error', '{locale|STR_SHARE_ERROR}', TIME_LONG);
  else if (result === ShareResult.COPIED) toast(game, 'info', '{locale|STR_SUCCESS_COPY}');
  return true;
}

export async function shareTable(game: TableCore): Promise<void> {
  // Where full screen is available, a picture is taken only in full screen. This check comes
  // before the button is disabled, so that it stays usable.
  if (Resolution.fullScreenAvailable() && !Resolution.isFullScreen) return;
  if (game.buttonShare) game.buttonShare.enabled = false;
  const { x, y, scale } = Resolution.stage;
  // The size is multiplied by the scale of the stage: a width of 1000 at scale 1.5 gives an area
  // 1500 wide.
  const area = new Rectangle(x, y, Resolution.width * scale.x, Resolution.height * scale.y);
  const pattern = FormatService.format(CoreFormatIds.DATE_FORMAT, 'timeScreenshot');
  const time = FormatService.format(CoreFormatIds.DATE, pattern, game.session.serverTime.time);
  // A failed share doesn't reject, so the button is enabled again after failures and closed
  // tables, too.
  await sharePicture(game, area, `${AppInfo.siteId} ${time}.png`);
  if (game.buttonShare) game.buttonShare.enabled = true;
}

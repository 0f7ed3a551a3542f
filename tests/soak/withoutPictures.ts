// Replaces everything in the client's screens that needs packs: elements, layouts and skins.
import { vi } from 'vitest';
import { TablesPage } from '../../src/app/tables/TablesPage';
import { SkinsManager } from '../../src/assets/skins/SkinsManager';
import { MobileCard } from '../../src/controls/cards/MobileCard';
import { Size } from '../../src/core/geometry/Size';
import { QVTicker } from '../../src/core/time/QVTicker';
import { XPath } from '../../src/core/xml/XPath';
import { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { Themes } from '../../src/display/style/Themes';
import { Content } from '../../src/framework/components/Content';
import { TreeLayout } from '../../src/framework/layout/TreeLayout';
import { Composite } from '../../src/shell/notices/Composite';
import { MobileScreens } from '../../src/shell/pages/MobileScreens';
import { PokerMobileScreen } from '../../src/shell/pages/PokerMobileScreen';
import { ScreensMap } from '../../src/shell/pages/ScreensMap';
import { ShellView } from '../../src/shell/pages/ShellView';
import { HTMLTextField } from '../../src/text/field/HTMLTextField';
import { LoginForm, TableList } from './bareScreens';
import { Questions } from './Questions';

/** Gives each page its own layer of dialogs. Screens use that of their page. */
function build(this: ShellView): void {
  if (this instanceof PokerMobileScreen) return;
  if (this instanceof TablesPage) this.addChild(Object.assign(new Content(), { name: 'gameContent' }));
  this.addChild(new Questions());
  // Comes last, so that the walk also meets the children that were just added.
  this.walkChildren();
}

/**
 * Returns a new class for each call, because the getter keeps the id that its class was created
 * with.
 */
const emptyScreen = (id: string) =>
  class extends PokerMobileScreen {
    get id() {
      return id;
    }
  };

/**
 * Takes the place of every skin. The fixed size of 30 x 20 gives layouts something to measure
 * without a picture.
 */
class Skin extends InteractiveContainer {
  readonly ICoreSize = true;

  getCoreSize(): Size {
    return new Size(30, 20);
  }
}

class Waiter extends InteractiveContainer {
  show(): void {}
  hide(): void {}
}

/** The layouts of the strip. */
const LAYOUTS = ['MiniTable', 'SessionOptions'].map(id => XPath.XMLStringToJSON(`<layout id="${id}"/>`)!);

/**
 * Call this before any screen is built: `build` and the classes in the map take effect when
 * screens are created.
 */
export function takePicturesAway(): void {
  TreeLayout.init(Themes.COMMON, LAYOUTS);
  Object.assign(ShellView.prototype, { build, recreateLayout() {} });
  Object.assign(MobileCard.prototype, { drawStyles() {} });
  Object.assign(Composite, { WaitingScreen: () => new Waiter() });
  Object.assign(
    ScreensMap.classes,
    Object.fromEntries(Object.values(MobileScreens).map(id => [id, emptyScreen(id)])),
  );
  // Must follow the assignment above, which gives every id an empty screen, including these two.
  // In the opposite order, the login form and the table list would be lost.
  Object.assign(ScreensMap.classes, {
    [MobileScreens.LOGIN_AUTH]: LoginForm,
    [MobileScreens.MAIN_LOBBY]: TableList,
  });
  // Code that asks first is told that there is no source, while code that fetches a skin directly
  // still gets a box. Restoring all mocks would undo these spies, but not the assignments above.
  vi.spyOn(SkinsManager, 'hasSource').mockReturnValue(false);
  // Creates a new object each time, because a display object can have only one parent.
  vi.spyOn(SkinsManager, 'getSkin').mockImplementation(() => new Skin() as never);
  vi.spyOn(SkinsManager, 'storeSkin').mockReturnValue();
  // Stops all animations.
  vi.spyOn(QVTicker.prototype, 'start').mockReturnValue();
  vi.spyOn(HTMLTextField.prototype, 'redrawContents').mockReturnValue();
}

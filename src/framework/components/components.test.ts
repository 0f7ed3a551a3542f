// @vitest-environment happy-dom
import { Sprite } from 'pixi.js';
import { beforeEach, expect, test, vi } from 'vitest';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Interfaces } from '../../core/events/Interfaces';
import { Pixel } from '../../core/geometry/Pixel';
import { XPath } from '../../core/xml/XPath';
import { RootContainer } from '../../display/objects/RootContainer';
import type { SkinObject } from '../../display/skins/SkinObject';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { DataService } from '../../data/DataService';
import { ComplexQVComponent } from './ComplexQVComponent';
import { Content } from './Content';
import { QVComponent } from './QVComponent';
import { SkinnableQVComponent } from './SkinnableQVComponent';
import { StyledQVComponent } from './StyledQVComponent';
import { useTestStage } from './testStage';

let stage: ReturnType<typeof useTestStage>;
let log: string[];

beforeEach(() => {
  stage = useTestStage();
  log = [];
});

const styles = (theme: string, xml: string) =>
  ControlsConfigurator.initialize(theme, XPath.XMLStringToJSON(`<styles>${xml}</styles>`)!, {});

/** Logs the steps that run. A step can trigger another change. */
function logged<T extends abstract new (...args: any[]) => QVComponent>(Base: T, name = '') {
  const note = (step: string) => log.push(name + step);
  abstract class Logged extends Base {
    onStyles?: () => void;
    onLayout?: () => void;

    override configurate(): void {
      super.configurate();
      note('configurate');
    }

    override drawStyles(): void {
      note('styles');
      this.onStyles?.();
    }

    override drawProperties(): void {
      note('properties');
    }

    override drawLayout(): void {
      super.drawLayout();
      note('layout');
      this.onLayout?.();
    }
  }
  return Logged;
}

test('a component configures itself once, and draws each kind of change once per pass, in order', () => {
  class View extends logged(QVComponent) {}
  const view = new View();
  view.setSize(10, 10);
  // The view isn't configured yet, so this sets no flag and the pass has nothing to draw.
  view.invalidateStyles();
  stage.pass();
  expect(log).toEqual([]);
  stage.addElement(view);
  view.removeFromParent();
  stage.addElement(view);
  // `splice(0)` returns the entries and empties the log for the next check.
  expect(log.splice(0)).toEqual(['configurate']);
  const closing = new View();
  // The listener destroys the component while it is being added, so the step that would configure
  // it is skipped.
  closing.addEvent('addedToStage', () => closing.destructor());
  stage.addElement(closing);
  expect(log).toEqual([]);

  view.invalidateSize();
  view.invalidateStyles();
  view.invalidateProperties();
  // The flag for styles is already set, so this repeated call adds nothing. The second pass finds
  // the flags cleared.
  view.invalidateStyles();
  stage.pass();
  stage.pass();
  expect(log.splice(0)).toEqual(['styles', 'properties', 'layout']);

  // A later step follows in the same pass, an earlier step in the next one.
  view.onStyles = () => view.invalidateSize();
  view.invalidateStyles();
  stage.pass();
  expect(log.splice(0)).toEqual(['styles', 'layout']);
  delete view.onStyles;
  view.onLayout = () => {
    delete view.onLayout;
    // The check for styles has already run in this `redraw`, so the flag stays set until the next
    // pass.
    view.invalidateStyles();
  };
  view.width = 20;
  stage.pass();
  expect(log.splice(0)).toEqual(['layout']);
  stage.pass();
  expect(log.splice(0)).toEqual(['styles']);

  // A change is still waiting when the view is destroyed. The destructor clears the flags, and
  // `redraw` returns early for a destroyed component, so no step runs.
  view.invalidateSize();
  view.destructor();
  view.destructor();
  stage.pass();
  expect(log).toEqual([]);
});

test('style lengths refer to the size of the component', () => {
  class View extends QVComponent {}
  const view = new View();
  view.setSize(201, 40);
  // Half of 201 is 100.5 and becomes 101, and half of 40 is 20. Halves round upwards, so 2.5
  // becomes 3 and -2.5 becomes -2.
  const lengths = ['50%w', '50%h', '2.5', '-2.5', '7hl'].map(text => view.conv(new Pixel(text)));
  expect(lengths).toEqual([101, 20, 3, -2, 7]);
  expect(view.conv(null)).toBe(0);
  // The second and third lengths act as lower and upper limit. An upper limit of -20 doesn't lower
  // the 4, a lower limit of 10 raises it, and 10% of 201 cuts 500 down to 20.1, unrounded.
  expect(view.convAbs(new Pixel('4', '-10', '-20'))).toBe(4);
  expect(view.convAbs(new Pixel('4', '10'))).toBe(10);
  expect(view.convAbs(new Pixel('500', '', '10%w'))).toBeCloseTo(20.1);
});

test('a configured control draws immediately, or later while that is turned off', () => {
  class Control extends logged(ComplexQVComponent) {
    batch(change: () => void): void {
      this._instantDraw = false;
      change();
      this._instantDraw = true;
    }
  }
  // The `class` attribute matches the name of the class above. The pivot is half the size, so 100
  // by 60 must give 50 and 30.
  styles('com', '<control class="Control"><pivot x="50%w" y="50%h"/></control>');
  const control = new Control();
  control.width = 50;
  stage.addElement(control);
  expect(log.splice(0)).toEqual(['configurate']);
  control.setSize(100, 60);
  expect(log.splice(0)).toEqual(['layout']);
  expect([control.pivot.x, control.pivot.y]).toEqual([50, 30]);
  // Four changes in mixed order, two of them to the size, still run each step once. Turning the
  // flag on again draws nothing by itself; the changes wait for the pass.
  control.batch(() => {
    control.invalidateProperties();
    control.setSize(80, 60);
    control.setSize(90, 60);
    control.invalidateStyles();
  });
  expect(log).toEqual([]);
  stage.pass();
  expect(log).toEqual(['styles', 'properties', 'layout']);
});

test('children get theme and style, and a styled component then reads its settings and layout again', () => {
  class Tile extends logged(StyledQVComponent) {
    readonly icon = new RootContainer();

    override store(): void {
      log.push(`store ${this.theme}`);
      super.store();
    }

    override restore(): void {
      log.push(`restore ${this.theme} ${this._configurator!.string('name')}`);
      super.restore();
    }
  }
  const layout = (padding: number) =>
    `<treeLayout><node target="icon" padding="${padding}" align="a"/></treeLayout>`;
  styles('com', `<control class="Tile" name="common">${layout(0)}</control>`);
  styles('nova', `<control class="Tile" name="nova">${layout(10)}</control>`);
  const content = new Content();
  const tile = new Tile();
  tile.addChild(tile.icon);
  content.theme = 'com';
  // The content already has its theme, so adding the tile has to hand it down. The tile isn't
  // configured yet, so it neither stores nor restores.
  content.addChild(tile);
  expect([tile.theme, log.splice(0)]).toEqual(['com', []]);
  stage.addElement(content);
  log = [];
  content.theme = 'nova';
  // `store` still sees the old theme. `restore` sees the new one, with a configurator that was
  // linked again.
  expect(log.splice(0)).toEqual(['store com', 'restore nova nova']);
  content.style = 'big';
  tile.setSize(100, 50);
  stage.pass();
  expect(tile.style).toBe('big');
  const { x, y, width, height } = tile.icon;
  // A padding of 10 on each side leaves 100 - 20 = 80 by 50 - 20 = 30. No style named "big" is
  // declared, yet the layout of the theme still applies.
  expect([x, y, width, height]).toEqual([10, 10, 80, 30]);
});

test('children that support tint and blend mode get them, and lose them when they are removed', () => {
  class Skinned extends SkinnableQVComponent {}
  const view = new Skinned();
  const inner = new Skinned();
  const sprites = [new Sprite(), new Sprite(), new Sprite()] as const;
  const plain = new RootContainer();
  view.addChild(sprites[0], plain);
  inner.addChild(sprites[2]);
  // Black is a real tint. Since -1 stands for none, 0 must not be treated as unset.
  view.tint = 0;
  view.blendMode = 'ADD';
  view.addChildAt(sprites[1], 0);
  // The inner component takes the tint and blend mode itself and hands them on to the sprite it
  // already holds.
  view.addChild(inner);
  const look = () => sprites.map(({ tint, blendMode }) => `${tint} ${blendMode}`);
  expect(look()).toEqual(['0 add', '0 add', '0 add']);
  expect([plain.tint, plain.blendMode]).toEqual([0xffffff, 'inherit']);
  // The sprite is added again to its own parent, then moved to the inner component. Each removal
  // resets its look, so the look must be set after adding.
  view.addChild(sprites[0]);
  inner.addChildAt(sprites[0], 0);
  expect(look()[0]).toBe('0 add');
  // The second sprite was inserted at index 0 and is still there. Without the look it is white,
  // 0xffffff or 16777215, with the normal blend mode.
  view.removeChildAt(0);
  expect(look()[1]).toBe('16777215 normal');
  view.removeChildren();
  expect(look()).toEqual(Array(3).fill('16777215 normal'));
  view.tint = -1;
  view.addChild(sprites[0]);
  expect(sprites[0].tint).toBe(0xffffff);
});

test('skins return to their pool before the children are destroyed', () => {
  const skin = Object.assign(new RootContainer(), { valid: true, getCoreSize: () => undefined });
  // The mock detaches the skin, so the destruction of the remaining children doesn't reach it.
  const returned = vi.spyOn(SkinsManager, 'storeSkin').mockImplementation(one => one?.removeFromParent());
  class Holder extends SkinnableQVComponent {
    override store(): void {
      this.storeSkin(skin as unknown as SkinObject);
      super.store();
    }
  }
  const holder = new Holder();
  holder.addChild(skin);
  holder.destructor();
  expect(returned).toHaveBeenCalledTimes(1);
  expect(skin.destroyed).toBe(false);
  holder.destructor();
  expect(returned).toHaveBeenCalledTimes(1);
});

test('a stored control does not follow its data', () => {
  class Follower extends ComplexQVComponent {
    override eventWatcherData(): void {
      log.push('data');
    }
  }
  const follower = new Follower();
  const content = new Content();
  content.addChild(follower);
  content.setDataRoot('T1');
  follower.startDataWatcher('$$pot');
  DataService.setData('T1.pot', 5);
  // The watcher on `$$pot` uses the data root T1, so the 5 has reached it. Storing the content
  // also stores its child, so the 6 doesn't.
  content.store();
  DataService.setData('T1.pot', 6);
  expect(log).toEqual(['data']);
});

test('a filled content reacts to the pointer where nothing is drawn, and can leave its children alive', () => {
  const content = new Content();
  const child = new Content();
  let resized = 0;
  content.addEvent('resize', () => resized++);
  content.setSize(10, 20);
  content.fill = true;
  content.setSize(30, 20);
  content.setSize(30, 20);
  // Setting the same size again raises no event. The point at x = 25 lies outside the first width
  // of 10, so the hit area must have followed the size.
  expect([resized, content.hitArea!.contains(25, 10)]).toEqual([2, true]);
  content.clickable = false;
  expect(content.hitArea!.contains(25, 10)).toBe(false);
  content.addChild(child);
  content.destroyChildren = false;
  content.destructor();
  expect([child.destroyed, child.parent]).toEqual([false, null]);
});

test('texts are rebuilt through controls, and through contents with the flag for it', () => {
  class Text extends ComplexQVComponent {
    override invalidateComplexLabel(): void {
      log.push('text');
    }
  }
  class Control extends logged(ComplexQVComponent) {}
  const content = new Content();
  const control = new Control();
  control.addChild(new Text());
  content.addChild(control);
  stage.addElement(content);
  log = [];
  content.invalidateComplexLabel();
  expect(log).toEqual([]);
  content.invalidateComplexLabels = true;
  content.invalidateComplexLabel();
  // The text is rebuilt before the control that holds it updates its layout.
  expect(log).toEqual(['text', 'layout']);
  expect(Interfaces.check(control, 'IQVComponent')).toBe(true);
});

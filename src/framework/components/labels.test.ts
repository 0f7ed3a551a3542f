// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { Screening } from '../../core/xml/Screening';
import { XPath } from '../../core/xml/XPath';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { SkinObject } from '../../display/skins/SkinObject';
import { Resolution } from '../../display/stage/Resolution';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { DataSprite } from '../../display/binding/DataSprite';
import type { ToolTipItem } from '../../display/popout/ToolTipItem';
import { Background } from './Background';
import { GroundLabel } from './GroundLabel';
import { useTestStage } from './testStage';

/** Text with a fixed size, so that the results don't depend on the fonts of this computer. */
const { texts } = vi.hoisted(() => ({ texts: { width: 40.04, height: 12.3 } }));
vi.mock('../../text/field/QVTextField', async () => {
  // `vi.mock` runs before the imports of this file, so the factory imports its base class itself.
  // For the same reason, `texts` comes from `vi.hoisted`.
  const { DataSprite } = await import('../../display/binding/DataSprite');
  class QVTextField extends DataSprite {
    override label = '';
    isAutoSize = false;
    format = '';
    minWidth = 0;
    maxWidth = 0;
    dataLabel = '';

    get realLabel(): string {
      return this.dataLabel || this.label;
    }

    /** The text has one line until its width is set. */
    get textHeight(): number {
      return this.width ? texts.height : 1;
    }

    forceRedraw(): void {
      if (this.isAutoSize) this.setSize(Math.max(texts.width, this.minWidth), texts.height);
    }
  }
  return { QVTextField };
});

let stage: ReturnType<typeof useTestStage>;
let taken: string[];
let stored: string[];

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(Resolution, 'registerAnimation').mockReturnValue();
  // Each request is logged with its theme and gets a new object, so a skin that was given back
  // isn't handed out again.
  vi.spyOn(SkinsManager, 'getSkin').mockImplementation((theme, skin) => {
    taken.push(`${theme}.${skin}`);
    const object = new InteractiveContainer();
    object.name = skin;
    return object as unknown as SkinObject;
  });
  vi.spyOn(SkinsManager, 'storeSkin').mockImplementation(skin => {
    stored.push(skin!.name);
    skin!.removeFromParent();
  });
  stage = useTestStage();
  taken = [];
  stored = [];
  // This flag and the text width are shared and changed by single tests, so both are reset here.
  AppInfo.mobile = true;
  texts.width = 40.04;
  const styles = XPath.XMLStringToJSON(
    '<styles><control class="GroundLabel" style="wide"><padding left="10" right="20" top="2"/></control></styles>',
  );
  ControlsConfigurator.initialize('com', styles!, {});
  QVStyleSheet.initialize('com', XPath.XMLStringToJSON('<formats><style id="title"/></formats>'));
});
afterEach(() => {
  Resolution.toolTip = null;
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const sizeOf = ({ width, height }: { width: number; height: number }) => [width, height];

test('a background shows one skin in its area, and gets it again after it was stored', () => {
  const background = new Background();
  background.theme = 'com';
  background.skin = 'panel';
  stage.addElement(background);
  expect([taken, background.hitArea ?? null]).toEqual([['com.panel'], null]);
  background.setSize(200, 100);
  stage.pass();
  const skin = () => background.children[0] as InteractiveContainer;
  expect([skin().clickable, ...sizeOf(skin())]).toEqual([false, 200, 100]);
  expect(background.hitArea!.contains(199, 99)).toBe(true);

  // An empty name keeps the skin that is shown. Setting the old name again then requests nothing.
  background.skin = '';
  stage.pass();
  expect([skin().name, stored]).toEqual(['panel', []]);
  background.skin = 'panel';
  background.store();
  expect([stored, background.children.length]).toEqual([['panel'], 0]);
  background.restore();
  stage.pass();
  expect(sizeOf(skin())).toEqual([200, 100]);
  // A change of theme returns the skin and requests it again under the new theme. Together with
  // `store` and the destructor, that makes three returns for three requests.
  background.theme = 'nova';
  stage.pass();
  expect(taken).toEqual(['com.panel', 'com.panel', 'nova.panel']);
  background.destructor();
  expect(stored).toEqual(['panel', 'panel', 'panel']);
});

test('on desktop, a hint appears in the shared tooltip after a delay, with the data roots of its owner', () => {
  class Hint extends DataSprite {
    items: readonly ToolTipItem[] = [];

    prepare(items: readonly ToolTipItem[]): void {
      this.items = items;
    }
  }
  AppInfo.mobile = false;
  const hint = new Hint();
  Resolution.toolTip = hint;
  const background = new Background();
  background.setDataRoot('T1');
  background.hint = 'STR_FOLD';
  stage.addElement(background);
  background.callEvent('mouseOver');
  // The pointer leaves 1 ms before the delay of 400 ms is over. That cancels the hint, so it
  // doesn't appear later either.
  vi.advanceTimersByTime(399);
  background.callEvent('mouseOut');
  vi.advanceTimersByTime(400);
  expect(hint.parent).toBe(null);

  background.callEvent('mouseOver');
  vi.advanceTimersByTime(400);
  expect([hint.parent, hint.getDataRoot()]).toEqual([stage, 'T1']);
  expect(hint.items.map(({ type, dataLabel }) => [type, dataLabel])).toEqual([['text', '{locale|STR_FOLD}']]);
  background.removeFromParent();
  expect(hint.parent).toBe(null);

  // On mobile the setter ignores the new hint, so the old one stays.
  AppInfo.mobile = true;
  background.hint = 'other';
  expect(background.hint).toBe('STR_FOLD');
});

// The paddings add 3 on each side. 40.04 + 6 = 46.04 becomes 46, while 46.06 becomes 47, so a tiny
// excess is dropped and a larger one takes a whole pixel. The height 12.3 + 6 = 18.3 becomes 19.
test.each([
  ['its text and its padding', {}, 40.04, [46, 19]],
  ['a little more text', {}, 40.06, [47, 19]],
  ['the least width', { minWidth: 100 }, 40.04, [100, 19]],
])('an auto-sizing label takes the size of %s', (_name, limits, textWidth, size) => {
  texts.width = textWidth;
  const label = Object.assign(new GroundLabel(), { skin: 'plate', isAutoSize: true, ...limits });
  let resized = 0;
  label.addEvent('resize', () => resized++);
  stage.addElement(label);
  expect([sizeOf(label), resized]).toEqual([[0, 0], 0]);
  label.label = 'Pot';
  // `redraw` draws at once, so the size can be read before the next pass.
  label.redraw();
  const [skin, text] = label.children as InteractiveContainer[];
  expect([sizeOf(label), sizeOf(skin!), resized]).toEqual([size, size, 1]);
  expect([skin!.x, text!.x, text!.y, label.hitArea!.contains(45, 18)]).toEqual([0, 3, 3, true]);
  stage.pass();
  label.label = '';
  stage.pass();
  expect([sizeOf(label), resized]).toEqual([size, 1]);
});

test('a label with a given size centres its text between its paddings', () => {
  const label = Object.assign(new GroundLabel(), { skin: 'plate', style: 'wide', label: 'Pot' });
  label.setSize(200, 50);
  stage.addElement(label);
  const text = label.children[1] as InteractiveContainer;
  // The style gives 10 left, 20 right and 2 above, so 200 - 30 = 170 remain for the text. Its free
  // height is 48 - 12.3 = 35.7, and 2 + 17.85 = 19.85 becomes 20. The mocked text reports a height
  // of 1 until it has a width, so the width must be set first.
  expect([text.x, text.y, ...sizeOf(text)]).toEqual([10, 20, 170, 12.3]);
  // On desktop the text height is rounded up to a whole pixel, from 12.3 to 13. The position stays
  // at 20, since 2 + 17.5 = 19.5 rounds up.
  AppInfo.mobile = false;
  label.width = 300;
  stage.pass();
  expect([text.x, text.y, ...sizeOf(text)]).toEqual([10, 20, 270, 13]);
});

test('the text comes from a template, a label or the data, in an existing format', () => {
  const make = (more: object) => {
    const label = Object.assign(new GroundLabel(), { skin: 'plate', ...more });
    stage.addElement(label);
    return label.children[1] as unknown as { label: string; format: string; maxChars?: number };
  };
  const format = (name: string) => make({ format: name }).format;
  // Without a format, the name of the skin plus "Text" is used. A format without a variant gets
  // "text". The setup registers just "title", so "none.big" falls back to the default of the skin.
  expect(['', 'title', 'title.big', 'none.big'].map(format)).toEqual([
    'plateText.text',
    'title.text',
    'title.big',
    'plateText.text',
  ]);
  expect(make({ label: Screening.getScreenedConfigText('a[sep]b', 'config'), maxChars: 3 })).toMatchObject({
    label: 'a|b',
    maxChars: 3,
  });
  const label = Object.assign(new GroundLabel(), {
    skin: 'plate',
    labelFormat: '%0 of %1',
    labelParams: [1, 2],
  });
  stage.addElement(label);
  label.labelParams = [2, 2];
  stage.pass();
  expect((label.children[1] as unknown as { label: string }).label).toBe('2 of 2');
});

test('a text that arrives with a larger limit is not first drawn with the old one', () => {
  const look = { theme: 'com', skin: 'panel', isAutoSize: true, maxWidth: 60, label: 'Pair' };
  const label = Object.assign(new GroundLabel(), look);
  stage.addElement(label);
  stage.pass();
  const field = label.children.find(child => 'maxWidth' in child && child !== label)!;
  // The limit of 60 minus the padding of 3 on each side leaves 54 for the text.
  const rooms = [Reflect.get(field, 'maxWidth')];
  // The setter notes which limit holds at the moment the text arrives.
  Object.defineProperty(field, 'label', {
    set() {
      rooms.push(Reflect.get(field, 'maxWidth'));
    },
  });
  // The text is assigned before the limit, yet both wait for the pass. The field must get its new
  // limit first, and 0 stays 0, for no limit, instead of becoming 0 - 6. The single new entry
  // shows that the text is written once.
  Object.assign(label, { label: 'Two pairs, sixes and threes', maxWidth: 0 });
  stage.pass();
  expect(rooms).toEqual([54, 0]);
});

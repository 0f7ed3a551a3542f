// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Screening } from '../../core/xml/Screening';
import { XPath } from '../../core/xml/XPath';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { useTestStage } from '../../framework/components/testStage';
import { DataService } from '../../data/DataService';
import { HTMLTextField } from './HTMLTextField';
import { QVTextField } from './QVTextField';
import { TestStrategy } from './testFields';

/**
 * Every width expected in these tests follows from these sizes: a character is 10 wide at size 16
 * and 20 wide at size 32. The format "scaled" starts at 16 like "text" and differs only in its
 * resize rule.
 */
const FORMATS = `<formats><style id="s">
  <format id="text" size="16"/>
  <format id="big" size="32"/>
  <format id="scaled" size="16"><resize><rule type="byCoef" property="size"/></resize></format>
</style></formats>`;

let stage: ReturnType<typeof useTestStage>;
let strategy: TestStrategy;

// A new strategy replaces the last one under the same key, so texts drawn by one test don't show
// up in the next.
beforeEach(() => {
  stage = useTestStage();
  strategy = new TestStrategy();
  HTMLTextField.RENDER_STRATEGIES.set('mixed', strategy);
  QVStyleSheet.initialize('com', XPath.XMLStringToJSON(FORMATS));
});
afterEach(() => vi.restoreAllMocks());

/**
 * The settings are assigned before the field joins the stage, so its first drawing already uses
 * all of them. They come after isAutoSize and can override it.
 */
function put(settings: Partial<QVTextField>): QVTextField {
  const field = Object.assign(new QVTextField(), { isAutoSize: true, ...settings });
  stage.addChild(field);
  return field;
}

test('a text appears on the stage with the theme of its parent, as soon as it has a format', () => {
  const parent = Object.assign(new InteractiveContainer(), { IQVThemeComponent: true, theme: 'nova' });
  const field = Object.assign(new QVTextField(), { label: 'ab', isAutoSize: true });
  parent.addChild(field);
  field.format = 's';
  // The parent isn't on the stage yet, so even a forced redraw draws nothing and the theme is
  // still empty.
  field.forceRedraw();
  expect([strategy.drawn, field.theme]).toEqual([[], '']);
  stage.addChild(parent);
  expect([strategy.drawn, field.theme, field.width]).toEqual([['ab'], 'nova', 20]);

  const resized = vi.fn();
  field.addEvent(SimpleCall.RESIZE, resized);
  // Two characters at size 32 make 2 * 20 = 40. The width was 20 before, so exactly one resize is
  // reported.
  field.format = 's.big';
  expect([field.width, resized.mock.calls.length]).toEqual([40, 1]);
  const bare = put({ label: 'none' });
  expect([bare.realLabel, bare.width]).toEqual(['', 0]);
});

test('names are shown literally, not as templates or markup', () => {
  const name = '{%0|x} <b>$</b> &lt;';
  // The name holds a marker, a tag and an entity. It is screened before it becomes a parameter, so
  // only the tags and the marker of labelFormat itself are interpreted.
  const screened = Screening.convertRawString(Screening.encodeXMLSymbols(name));
  const field = put({ format: 's', labelFormat: '<b>%0</b>!', labelParams: [screened] });
  expect(strategy.drawn).toEqual([`${name}!`]);
  const expand = vi.spyOn(field, 'invalidateComplexLabel');
  // This is a new array with an equal item, which must not cause another expansion.
  field.labelParams = [screened];
  expect(expand).not.toHaveBeenCalled();
  // The second value has no marker in the template, so it leaves no trace in the text.
  field.labelParams = ['x', 'y'];
  expect(strategy.drawn).toEqual(['x!']);
});

test('spans change their style with the theme', () => {
  const format = (color: string) =>
    XPath.XMLStringToJSON(`<formats><style id="x"><format id="text" color="${color}"/></style></formats>`);
  QVStyleSheet.initialize('day', format('0x000001'));
  QVStyleSheet.initialize('night', format('0x000002'));
  // The field's own format comes from the common theme. Only the class of the span leads to the
  // style that differs between day and night.
  const field = put({ theme: 'day', format: 's', label: "<span class='x_text'>a</span>" });
  const color = () => field._parsedText[0]!.customStyle!.color;
  const before = color();
  field.theme = 'night';
  expect([before, color()]).toEqual([1, 2]);
});

test('a data label overrides all other texts', () => {
  const changed = vi.fn();
  DataService.setData('T1.pot', 5);
  const field = put({ format: 's', label: 'plain' });
  // Listening starts after the first drawing, so the three calls counted at the end come from the
  // data steps alone.
  field.addEvent(SimpleCall.CHANGE, changed);
  field.setDataRoot('T1');
  field.dataLabel = 'Pot {$$pot}';
  expect([strategy.drawn, field.label]).toEqual([['Pot 5'], 'plain']);
  DataService.setData('T1.pot', 12);
  expect(strategy.drawn).toEqual(['Pot 12']);
  field.dataLabel = '';
  expect([strategy.drawn, changed.mock.calls.length]).toEqual([['plain'], 3]);
});

test.each<[Partial<QVTextField>, string]>([
  [{ uppercase: true }, "<b class='x'>ANNA-LISA</b> (O'HARA)"],
  [{ lowercase: true }, "<b class='x'>anna-lisa</b> (o'hara)"],
  [{ capitalizedWords: true }, "<b class='x'>Anna-Lisa</b> (O'Hara)"],
])('%j changes texts but not tags', (flags, result) => {
  const field = Object.assign(new QVTextField(), flags);
  // The field has neither a stage nor a format here, because the method depends only on the case
  // flags. The quoted class name must stay lowercase in each result.
  expect(field.parseLabelTags("<b class='x'>anna-lisa</b> (o'hara)")).toBe(result);
});

test('on desktop, texts with resize rules follow the scale of the stage', () => {
  vi.spyOn(AppInfo, 'mobile', 'get').mockReturnValue(false);
  const changed = vi.fn();
  const scaled = put({ format: 's.scaled', label: 'a' });
  const fixed = put({ format: 's', label: 'a' });
  for (const field of [scaled, fixed]) field.addEvent(SimpleCall.CHANGE, changed);
  // The scale changes after both fields were drawn at width 10. The event then takes the scaled
  // text from size 16 to 32 and its width to 20.
  vi.spyOn(Resolution, 'constrainScale', 'get').mockReturnValue(2);
  stage.callEvent(ResolutionCall.SCALE);
  expect(changed.mock.calls.map(([, target]) => target)).toEqual([scaled]);
  expect([scaled.width, fixed.width]).toEqual([20, 10]);
  // The stage outlives the field, so a listener left behind would raise the count to two.
  scaled.destructor();
  stage.callEvent(ResolutionCall.SCALE);
  expect(changed).toHaveBeenCalledTimes(1);
});

test('a text that is cut shows its full text as a hint', () => {
  vi.spyOn(AppInfo, 'mobile', 'get').mockReturnValue(false);
  // Ten letters need 100 but get 50, so the text is cut. With clickable off, the static event mode
  // can only come from the hint.
  const field = put({ format: 's', label: '\nTournament', maxWidth: 50, clickable: false });
  expect([field.isHintAvailable(), field.eventMode]).toEqual([true, 'static']);
  expect(field.getToolTipContent()).toMatchObject([{ type: 'text', dataLabel: 'Tournament' }]);
  field.hint = 'STR_HINT';
  expect(field.getHintText()).toBe('{locale|STR_HINT}');
  // Both reasons for a tooltip go away: the hint is empty, and one letter of width 10 fits into
  // 50.
  Object.assign(field, { hint: '', label: 'a' });
  expect([field.isHintAvailable(), field.eventMode]).toEqual([false, 'auto']);
});

test('an open tooltip closes when its hint is removed', () => {
  vi.spyOn(AppInfo, 'mobile', 'get').mockReturnValue(false);
  const field = put({ format: 's', label: 'a', hint: 'More' });
  const close = vi.fn();
  // A stub stands in for the open tooltip, so the test needs no pointer events. Only its hide
  // method is called.
  Object.assign(field, { _toolTip: { hide: close } });
  field.hint = '';
  expect(close).toHaveBeenCalledOnce();
});

test('client links are passed to listeners', () => {
  const field = put({ format: 's', label: '<a href="event:x">a</a>' });
  // Without a listener the result is false, which tells the caller that nobody took the link.
  expect(field.dispatchEventWithLinkUrl('x', 'here')).toBe(false);
  const heard = vi.fn();
  field.addEvent(SimpleCall.LINK, (_type, _target, data) => heard(data));
  expect(field.dispatchEventWithLinkUrl('x', 'here')).toBe(true);
  expect(heard).toHaveBeenCalledWith({ linkText: 'x', target: 'here' });
});

// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest';
import { VariableIcon } from '../../../controls/states/VariableIcon';
import { useControls } from '../../../controls/testControls';
import { XPath } from '../../../core/xml/XPath';
import { Content } from '../../../framework/components/Content';
import type { SeatLabel } from '../SeatLabel';
import { BustedCross } from './BustedCross';
import { CombinationLabels } from './CombinationLabels';
import { shortHand } from './shortHand';
import { SpecialIcons } from './SpecialIcons';

const scene = useControls();
const xml = (text: string) => XPath.XMLStringToJSON(text, true)!;

// Each case is a story: step names separated by spaces, run in order on a single cross.
describe('busted cross', () => {
  // Returns a function that runs a story and reports the calls to the spine so far and whether the
  // cross is still in the layer.
  function seat(loaded = true) {
    const cross = new BustedCross();
    const { spine } = cross;
    const layer = scene.show(new Content());
    const played: string[] = [];
    // While this is false, `show` and `hide` play nothing, so the tests set it directly.
    vi.spyOn(spine, 'valid', 'get').mockReturnValue(loaded);
    // Records a repeated animation with "…", which tells the resting cross from one that waits for
    // its next step.
    vi.spyOn(spine, 'play').mockImplementation((name, loop) => void played.push(`${name}${loop ? '…' : ''}`));
    vi.spyOn(spine, 'pause').mockImplementation(() => void played.push('paused'));
    const steps = {
      show: () => cross.show(layer, undefined, false),
      replay: () => cross.show(layer, undefined, true),
      hide: () => cross.hide(),
      // The replaced `play` never finishes, so a story has to report the end of an animation
      // itself.
      end: () => spine.callEvent('complete'),
    };
    return (story: string) => {
      for (const step of story.split(' ')) steps[step as keyof typeof steps]();
      return [played.join(' '), spine.parent === layer];
    };
  }

  // The second `end` in the first story changes nothing, because a repeated animation has no next
  // step. In the fourth, `show` interrupts the disappearance, so the next `end` must not remove
  // the cross. The last one checks that an earlier replay doesn't suppress the animation of a
  // later `hide`; the cross is still there because that animation hasn't ended.
  it.each([
    ['show end end', 'appearance static…', true],
    ['show end hide', 'appearance static… disappearance', true],
    ['show hide end end', 'appearance disappearance', false],
    ['show hide show end', 'appearance disappearance appearance static…', true],
    ['replay', 'static paused', true],
    ['replay hide end', 'static paused', false],
    ['replay hide show hide', 'static paused appearance disappearance', true],
    ['hide', '', false],
  ])('%s', (story, played, shown) => expect(seat()(story)).toEqual([played, shown]));

  // Without an animation, no end would ever be reported, so `hide` has to remove the cross at
  // once.
  it('is hidden without an animation if it is not loaded', () => {
    const tell = seat(false);
    expect([tell('show'), tell('hide')]).toEqual([
      ['', true],
      ['', false],
    ]);
  });
});

it('special icons show the values of the seat', () => {
  const icons = new SpecialIcons();
  // The three definitions cover an icon with a second value, a static icon that reads an
  // attribute, and one that is left out for lack of permission.
  icons.create(
    xml(`<specialIcons>
      <note skin="own" data="noteIcon" info="noteInfo" statesMap="0|1|8"/>
      <phone skin="own" data="info.playerInfo.@mobile" staticIcon="true"/>
      <secret skin="own" data="noteIcon" permissions="nobodyHasThis"/>
    </specialIcons>`),
  );
  for (const view of icons.views) scene.show(view);
  icons.draw();
  // Sets one value and lists the visible icons, with the frame added for those that have states:
  // `note1` is the note in frame 1.
  const after = (key: string, value: unknown) => {
    icons.setSource(key, value);
    const shown = icons.views.filter(view => view.visible);
    return shown.map(view => view.name + (view instanceof VariableIcon ? view.state : '')).join(' ');
  };
  const player = (mobile: boolean) => ({ playerInfo: xml(`<PlayerInfo mobile="${mobile}"/>`) });
  expect(icons.views.map(({ name }) => name)).toEqual(['note', 'phone']);
  // The note stays hidden until its second value arrives, although its frame is already known.
  expect(after('noteIcon', '1')).toBe('');
  expect(after('noteInfo', 'Bluffs')).toBe('note1');
  expect(after('noteIcon', '0')).toBe('note0');
  // An empty frame falls back to 8 as long as there is a note.
  expect(after('noteIcon', '')).toBe('note8');
  expect(after('info', player(true))).toBe('note8 phone');
  expect(after('info', player(false))).toBe('note8');
  expect(after('info', undefined)).toBe('note8');
  expect(after('noteInfo', '')).toBe('');
});

it('the name of a hand is shortened to fit, but keeps the chance to win, also after the phone is rotated', () => {
  const layer = scene.show(new Content());
  // With a single board and no height, the text is limited to one line of this width.
  const bounds = { width: 152, height: 0, setPosition: () => {} };
  const layout = { getLayoutNode: () => ({ bounds }) } as never;
  const seat = { theme: 'com', style: 'ballon', sameLevel: layer, tableBounds: undefined, layout };
  const labels = new CombinationLabels(seat);
  labels.show(['Two pairs, sixes and threes, <b>12%</b>']);
  const [label] = layer.children as SeatLabel[];
  // A width of 0 means no limit and brings back the full text. This works only because the labels
  // keep the original template and don't shorten the shortened one again.
  const shown = [152, 0, 152].map(width => {
    bounds.width = width;
    labels.place();
    return label!.labelFormat;
  });
  const short = 'Two pairs, <b>12%</b>';
  expect(shown).toEqual([short, 'Two pairs, sixes and threes, <b>12%</b>', short]);
});

// A chance at the end survives the shortening, with its tags. A width of 0 and a text that is only
// a locale key leave everything unchanged, even the outer spaces.
it.each([
  ['Full house, queens over threes, <b>78%</b>', 152, 'Full house, <b>78%</b>'],
  ['Flush, king high, 45.5% split', 152, 'Flush, 45.5% split'],
  ['Straight to the king, <b>12% split</b>', 152, 'Straight…, <b>12% split</b>'],
  ['Straight to the king, <b>12% split</b>', 0, 'Straight to the king, <b>12% split</b>'],
  ['Two pairs, sixes and threes', 152, 'Two pairs'],
  ['  {locale|STR_PLAYER_WINNER}  ', 152, '  {locale|STR_PLAYER_WINNER}  '],
])('"%s" in a width of %d becomes "%s"', (text, width, short) => expect(shortHand(text, width)).toBe(short));

it('names of hands in the same row are side by side from the start', () => {
  const layer = scene.show(new Content());
  // Every node gives the same position, so both labels are on one line and have to be spread
  // around 300.
  const bounds = { width: 0, height: 0, setPosition: (label: SeatLabel) => label.setPosition(300, 50) };
  const layout = { getLayoutNode: () => ({ bounds }) } as never;
  const seat = { theme: 'com', style: 'ballon', sameLevel: layer, tableBounds: undefined, layout };
  const labels = new CombinationLabels(seat);
  // The second pair swaps the texts of the same two labels, so widths left over from the first
  // pair would give wrong positions.
  const rows = [
    ['Pair', 'Straight flush, ace high'],
    ['Straight flush', 'Pair'],
  ].map(texts => {
    labels.show(texts);
    scene.stage.pass();
    const [first, second] = layer.children as SeatLabel[];
    const half = (first!.width + second!.width) / 2;
    // Gives the gap between the labels and the centre of the pair. With widths of 40 and 100, the
    // centres are 246 and 324: the gap is 324 - 246 - 70 = 8, and the outer edges 226 and 374 have
    // their middle at 300.
    return [second!.x - first!.x - half, (first!.x - first!.width / 2 + second!.x + second!.width / 2) / 2];
  });
  expect(rows).toEqual([
    [8, 300],
    [8, 300],
  ]);
});

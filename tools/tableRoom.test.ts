// Checks that all seats of a landscape table stay visible in windows of any shape.
import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { tablePlaces } from '../art/configs/tablePlaces.mjs';
import { XPath } from '../src/core/xml/XPath';
import { VarService } from '../src/display/style/VarService';
import { type TestElement, TestText } from '../src/framework/layout/testLayout';
import { TreeLayout } from '../src/framework/layout/TreeLayout';

vi.mock('../src/display/stage/Resolution', () => ({
  Resolution: { constrainScale: 1, hairline: 1, defaultWidth: 1200, defaultHeight: 720 },
}));

type Box = [left: number, top: number, right: number, bottom: number];

const THEME = 'move#poker';
const STRIP = 167;
/** The rail of the bet slider and half of its largest knob, relative to the slider's position. */
const DIAL = { centre: 382, radius: 374 };
/** The values of open cards, relative to the position of their seat. */
const CARDS: Box = [-57, -57, 57, 26];
/**
 * The area that a seat covers, relative to its position: the round avatar, and the plate with the text below
 * it.
 */
const SEAT: Box[] = [
  [-30, -46, 30, 26],
  [-46, -30, 46, 26],
  [-74, 26, 74, 90],
  [-50, 90, 50, 104],
];
const PLATE = 2;

const parse = (xml: string) => XPath.XMLStringToJSON(xml, true);
const [common, table, actions] = ['com/config', `${THEME}/config.table`, `${THEME}/config.actions`].map(
  file => parse(readFileSync(`resources/configs/${file}.xml`, 'utf8')),
);
for (const config of [common, table, actions])
  for (const node of XPath.list(config!, 'constants/*')) VarService.writeConfigConstant('com', node);
for (const side of ['Top', 'Right']) VarService.instance.setVar(`Screen${side}`, '0');
const places = XPath.node(parse(tablePlaces), 'tablelayout');
TreeLayout.init(THEME, XPath.list(table!, 'layout'), places);

/** Lays out a table for a window. Returns its elements and the area of each seat. */
function arrange(aspect: number, seats: number, isTournament: boolean) {
  const width = Math.max(1200, 720 * aspect) - STRIP;
  const height = Math.max(720, 1200 / aspect);
  const found = new Map<string, TestText>();
  const get = (name: string): TestText => found.get(name) ?? found.set(name, new TestText(100)).get(name)!;
  const elements = Object.assign(new Map<string, TestText>(), { get });
  const toasts = new TestText(100);
  Object.assign(get('interaction'), { toastArea: toasts });
  get('tournamentStatus').visible = isTournament;
  const gameLayoutId = `TEXAS_HOLDEM_${seats}`;
  new TreeLayout('PokerTableLandscape', { elements, gameLayoutId }, THEME).setSize(width, height);
  const content = get('tableContent');
  const scale = Math.min(content.width / 1100, content.height / 712);
  const [left, top] = [(content.width - 1100 * scale) / 2, (content.height - 712 * scale) / 2];
  const others = Array.from({ length: seats - 1 }, (_, index) => {
    const point = (id: string) => {
      const rect = TreeLayout.getSource(THEME)!.getRect(`LANDSCAPE_${gameLayoutId}.${index + 1}.${id}`);
      return [XPath.number(rect, '@x'), XPath.number(rect, '@y')] as const;
    };
    const [x, y] = point('seat');
    const sunk = point('shown')[1] - y;
    return [...SEAT, CARDS.map((side, at) => (at === 1 ? side + sunk : side))].map((box): Box => {
      const [x1, y1, x2, y2] = box.map((side, at) => (side + (at % 2 ? y : x)) * scale);
      return [x1! + left + content.x, y1! + top + content.y, x2! + left + content.x, y2! + top + content.y];
    });
  });
  return { get, others, toasts };
}

const boxOf = ({ x, y, width, height }: TestElement): Box => [x, y, x + width, y + height];
const meet = (a: Box, b: Box) =>
  Math.min(a[2], b[2]) - Math.max(a[0], b[0]) > 3 && Math.min(a[3], b[3]) - Math.max(a[1], b[1]) > 3;

test.each([4 / 3, 1.4, 1.5, 1.6, 5 / 3, 1.72, 16 / 9, 1.85, 2, 13 / 6, 21 / 9])(
  'no seat is covered in a window %d times as wide as high',
  aspect => {
    const faults = [2, 3, 4, 5, 6, 7, 8, 9, 10].flatMap(seats =>
      [false, true].flatMap(isTournament => {
        const { get, others, toasts } = arrange(aspect, seats, isTournament);
        const [x1, y1, x2] = boxOf(get('tableCaption'));
        const covers: Record<string, Box> = {
          // The stakes are on the second line of the caption, so it is wide there.
          ...(!isTournament && { tableCaption: [x1 + 6, y1, x2 - 6, y1 + 50] }),
          // This button has 4 transparent units at each edge.
          buttonMenu: boxOf(get('buttonMenu')).map((side, at) => side + (at < 2 ? 4 : -4)) as Box,
          ...Object.fromEntries(
            ['buyChips', 'quickActions', 'backToGame', 'buttonsHistoryStates'].map(name => [
              name,
              boxOf(get(name)),
            ]),
          ),
        };
        const slider = get('betSlider');
        return others.flatMap((boxes, index) => {
          const reach = boxes.map(([, , right, bottom]) =>
            Math.hypot(slider.x + DIAL.centre - right, slider.y + DIAL.centre - bottom),
          );
          const names = Object.keys(covers).filter(name => boxes.some(box => meet(box, covers[name]!)));
          if (Math.min(...reach) < DIAL.radius) names.push('dial');
          if (meet(boxes[PLATE]!, boxOf(toasts))) names.push('toasts');
          return names.map(
            name => `${name} / seat ${index + 1} of ${seats}${isTournament ? ', tournament' : ''}`,
          );
        });
      }),
    );
    expect(faults).toEqual([]);
  },
);

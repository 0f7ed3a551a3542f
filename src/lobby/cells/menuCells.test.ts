// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import type { IconLabel } from '../../controls/labels/IconLabel';
import { provider, useScene } from '../../controls/lists/testLists';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { FormatService } from '../../format/FormatService';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { MobileSimpleTablesCell } from './MobileSimpleTablesCell';
import { MobileWalletCell } from './MobileWalletCell';

/**
 * The expected positions and heights below follow from these paddings and sizes, so a change here
 * must be carried over to them.
 */
const scene = useScene(`
  <control class="List" cellHeight="20" separatorHeight="0"/>
  <control class="MobileSimpleTablesCell"><padding left="10" right="10"/></control>
  <control class="IconLabel"><iconSize width="12" height="12"/></control>
  <control class="MobileWalletCell" buttonOffset="5">
    <padding top="4" bottom="6" left="10" right="10" gap="3"/><buttonSize width="40" height="40"/>
  </control>`);

const part = (cell: InteractiveContainer, name: string) => cell.getElementByName(name) as IconLabel;

test('a game shows its seats or its place in the badge, otherwise its status', () => {
  // Returns the value unformatted, so that the expected texts contain the plain numbers of the
  // rows.
  vi.spyOn(FormatService, 'format').mockImplementation((_id, value) => String(value));
  const cell = scene.put(new MobileSimpleTablesCell(), { skin: 'cell', width: 400, height: 50 });
  for (const [row, shown, text] of [
    [{ type: TableTypes.SINGLE_TABLE, seatsSort0: 0, seatsSort1: 6 }, 'players', '>0/6<'],
    [{ status: 'RUNNING' }, 'status', '{locale|STR_RUNNING}'],
    [{ type: TableTypes.TOURNAMENT_TABLE, rank: 3, placeRemaining: 40 }, 'players', '>3/40<'],
  ] as const) {
    // NaN stands for a row without an entry number, which leaves the label at the plain name. The
    // row is spread last and supplies the fields under test.
    cell.data = { name: 'Oak', nameNumber: NaN, ...row };
    scene.stage.pass();
    const field = part(cell, shown);
    // Exactly one of the two fields may be visible for each row.
    expect(['players', 'status'].filter(name => part(cell, name).visible)).toEqual([shown]);
    // The field ends at 390, the width of 400 less the right padding of 10.
    expect([cell.label, field.x + field.width]).toEqual(['Oak', 390]);
    expect(field.labelFormat).toContain(text);
  }
  cell.data = { name: 'Oak', nameNumber: 2 };
  // Read directly after the data is set, without a stage pass, so the text must come from the data
  // and not from a drawn label.
  expect(cell.getTextByDataFields()).toBe('Oak - {locale|STR_MAINGRID_ENTRY} 2');
});

test('a wallet is as high as its content, and raises the action of its reset button', () => {
  const title = { titleField: 'Play money', titleValue: '100' };
  const cell = scene.put(new MobileWalletCell(), {
    skin: 'cell',
    format: 'cellText',
    minWidth: 400,
    data: title,
  });
  scene.stage.pass();
  // The 10 is the top padding of 4 plus the bottom padding of 6.
  expect([cell.width, cell.getFastHeight()]).toEqual([400, 10 + part(cell, 'titleField').height]);

  const [resized, acted] = [vi.fn(), vi.fn()];
  // Added after the first layout, so the expected single call comes from the new data alone.
  cell.addEvent('resize', resized);
  cell.addEvent('action', (_type, _cell, data) => acted(data.action));
  // No stage pass follows, so the cell has to take its new size as soon as the data is set.
  cell.data = { ...title, hasResetButton: true, listProvider: provider(2) };
  const value = part(cell, 'titleValue');
  // The height is 10 for paddings, 40 for the button, and 43 for two list rows of 20 and the gap
  // of 3. The value ends at 345: 400 less the right padding of 10, the button of 40 and its offset
  // of 5.
  expect([cell.height, value.x + value.width, resized.mock.calls.length]).toEqual([10 + 40 + 43, 345, 1]);
  part(cell, 'reset').callEvent('mouseClick');
  expect(acted.mock.calls).toEqual([['resetPlayMoney']]);
});

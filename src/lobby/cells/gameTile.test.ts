/*
 * Checks the functions that turn a row into tile content, using plain objects and a small lookup
 * function, so no stage or controls are needed. Most cases vary one base row, so that a changed
 * result points to a single field.
 */
import { expect, it } from 'vitest';
import { tableIconType, tagLabel, tagsIcons, tileColors, titleImage } from './gameTile';

const type = 'SINGLE_TABLE';
/**
 * Lower case makes 'hot' and 'HOT' share one icon, which tests that duplicates are found by icon
 * and not by tag.
 */
const iconOf = (tag: string) => (tag === 'unknown' ? '' : tag.toLowerCase());

it('the icons for seats come first, each icon appears once, and labels have none', () => {
  const tags = ['SEATS_6', 'hot', '#Turbo', 'HOT', 'unknown', '&name_a', 'HEADS_UP'];
  // Each icon for seats is put at the front, so HEADS_UP, which is read later, ends up before
  // SEATS_6.
  expect(tagsIcons({ type, attrs: ['CAP'], tags }, iconOf)).toEqual(['heads_up', 'seats_6', 'cap', 'hot']);
});

it('windfalls have a label and their last picture, others the picture of their name', () => {
  const row = { tags: ['#Turbo', '#Slow', '&name_a'], tablestags: ['one', 'two', 'unknown'] };
  // 'unknown' is the last table tag but has no picture, so the windfall falls back to 'two'.
  const of = (kind: string) => [tagLabel({ ...row, type: kind }), titleImage({ ...row, type: kind }, iconOf)];
  expect([of('WINDFALL_TOURNAMENT'), of(type)]).toEqual([
    ['Turbo', 'two'],
    ['', '&name_a'],
  ]);
});

it('a tile has the colours of its row, unless the game is cancelled', () => {
  const row = {
    backgroundColor: '#112233',
    textColor: '#000000',
    textColor_name: '#ff0000',
    textBold: 'true',
  };
  // The name colour has priority over the plain textColor.
  expect(tileColors(row, 'grey')).toEqual({ cellColor: '0x112233', textColor: '0xff0000', textBold: true });
  expect(tileColors({ ...row, kindOfCanceled: true }, 'grey')).toEqual({
    textColor: 'grey',
    textBold: false,
  });
});

it('open, full, fast-fold and grouped tables have different icons', () => {
  const full = { type, seatsSort0: 6, seatsSort1: 6 };
  const rows = [
    { ...full, seatsSort0: 5 },
    full,
    { ...full, isBoost: true },
    { ...full, isTableGroup: true },
  ];
  expect(rows.map(tableIconType)).toEqual(['0', '1', '2', '3']);
});

import { expect, it } from 'vitest';
import { tableIconType, tagLabel, tagsIcons, tileColors, titleImage } from './gameTile';

const type = 'SINGLE_TABLE';
const iconOf = (tag: string) => (tag === 'unknown' ? '' : tag.toLowerCase());

it('puts the icons of seats first, and shows each once and none for labels', () => {
  const tags = ['SEATS_6', 'hot', '#Turbo', 'HOT', 'unknown', '&name_a', 'HEADS_UP'];
  expect(tagsIcons({ type, attrs: ['CAP'], tags }, iconOf)).toEqual(['heads_up', 'seats_6', 'cap', 'hot']);
});

it('gives windfalls a label and their last picture, and others the picture of their name', () => {
  const row = { tags: ['#Turbo', '#Slow', '&name_a'], tablestags: ['one', 'two', 'unknown'] };
  const of = (kind: string) => [tagLabel({ ...row, type: kind }), titleImage({ ...row, type: kind }, iconOf)];
  expect([of('WINDFALL_TOURNAMENT'), of(type)]).toEqual([
    ['Turbo', 'two'],
    ['', '&name_a'],
  ]);
});

it('takes the colours of the row, unless it is cancelled', () => {
  const row = {
    backgroundColor: '#112233',
    textColor: '#000000',
    textColor_name: '#ff0000',
    textBold: 'true',
  };
  expect(tileColors(row, 'grey')).toEqual({ cellColor: '0x112233', textColor: '0xff0000', textBold: true });
  expect(tileColors({ ...row, kindOfCanceled: true }, 'grey')).toEqual({
    textColor: 'grey',
    textBold: false,
  });
});

it('tells open, full, fast and grouped tables apart', () => {
  const full = { type, seatsSort0: 6, seatsSort1: 6 };
  const rows = [
    { ...full, seatsSort0: 5 },
    full,
    { ...full, isBoost: true },
    { ...full, isTableGroup: true },
  ];
  expect(rows.map(tableIconType)).toEqual(['0', '1', '2', '3']);
});

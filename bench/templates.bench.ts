/*
 * Times the expansion of one label by ComplexFormat against the same label in Mustache. Two small
 * formats are registered first, because the template refers to them by id, and the view's
 * functions do the same work for Mustache.
 */
import Mustache from 'mustache';
import { ComplexFormat } from '../src/format/ComplexFormat';
import { FormatService } from '../src/format/FormatService';
import type { BenchRow } from './measure';

FormatService.register({ id: 'benchAmount', format: (amount: string) => `$${amount}` });
FormatService.register({ id: 'benchPlace', format: (place: string) => `${place}.` });

const OURS = 'Seat {benchPlace|%0}: {benchAmount|%1} of {benchAmount|%2} in play';
const THEIRS = 'Seat {{placeOfThePlayer}}: {{amountOfTheBet}} of {{amountOfAll}} in play';

const params = ['3', '12.50', '400'];
const view = {
  placeOfThePlayer: () => `${params[0]}.`,
  amountOfTheBet: () => `$${params[1]}`,
  amountOfAll: () => `$${params[2]}`,
};

/**
 * Both must give "Seat 3.: $12.50 of $400 in play", or the comparison would be meaningless.
 */
const [ours, theirs] = [ComplexFormat.getLabel(OURS, params), Mustache.render(THEIRS, view)];
if (ours !== theirs) throw new Error(`The templates differ: ${ours}, ${theirs}`);

export const rows: readonly BenchRow[] = [
  {
    name: 'expanding a known label template, against mustache',
    ours: () => void ComplexFormat.getLabel(OURS, params),
    theirs: () => void Mustache.render(THEIRS, view),
    limit: 2,
  },
];

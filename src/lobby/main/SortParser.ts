import { SortField } from '../../core/lists/SortField';

/** Creates sort fields from the texts of a configuration. */
export class SortParser {
  static parseSortFieldsConfig(
    names: readonly string[],
    descending: readonly string[],
    comparators: readonly string[],
  ): SortField[] {
    return names.map((name, index) => {
      const numeric = comparators[index] === 'number' || comparators[index] === 'int';
      return new SortField(name, true, descending[index] === 'true', numeric);
    });
  }

  /** Each parameter is a list, separated by "|". */
  static parseSortFieldsString(names: string, descending = '', comparators = ''): SortField[] {
    return SortParser.parseSortFieldsConfig(names.split('|'), descending.split('|'), comparators.split('|'));
  }
}

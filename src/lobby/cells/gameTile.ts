// Calculates the content of a tile from the row of a table or a tournament.
import { CAIconType } from '../../net/vocabulary/appearance/CAIconType';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';

export const TableBaseType = {
  SINGLE_AVAILABLE: '0',
  SINGLE_FULL: '1',
  BOOST: '2',
  TABLE_GROUP: '3',
} as const;

type Tags = readonly string[];
type Looks = 'backgroundColor' | 'textColor' | 'textBold';

/**
 * Each look can also come with the ending _name, and tileColors prefers that value.
 */
export interface TileRow extends Partial<Record<Looks | `${Looks}_name`, string | undefined>> {
  readonly type?: string;
  readonly name?: string;
  readonly kindOfCanceled?: boolean;
  readonly attrs?: Tags;
  readonly tags?: Tags;
  readonly tablestags?: Tags;
  readonly tournamentattributes?: Tags;
  readonly isBoost?: boolean;
  readonly isTableGroup?: boolean;
  readonly seatsSort0?: number;
  readonly seatsSort1?: number;
}

/** Returns the operator's picture for a tag, or an empty string if there is none. */
export type IconOf = (tag: string, kind: string) => string;

/** False for labels, title pictures and logos. */
export const showIconForTag = (tag: string): boolean => !/^(?:#|&name_|&tlogo_)/.test(tag);

export function tileColors(row: TileRow, cancelColor: string | undefined) {
  // A cancelled game ignores all the looks of its row, including the cell colour.
  if (row.kindOfCanceled) return { cellColor: undefined, textColor: cancelColor, textBold: false };
  // An empty string counts as missing here, so it falls back to the plain field too.
  const read = (name: Looks) => row[`${name}_name`] || row[name];
  // '#112233' becomes '0x112233'. Empty text gives undefined rather than a bare '0x'.
  const colour = (text: string | undefined) => (text ? `0x${text.replace('#', '')}` : undefined);
  return {
    cellColor: colour(read('backgroundColor')),
    textColor: colour(read('textColor')),
    textBold: read('textBold') === 'true',
  };
}

/** Returns each icon once. Icons for the number of seats come first. */
export function tagsIcons(row: TileRow, iconOf: IconOf): string[] {
  // The attributes are read before the tags, which decides the order of the icons that don't show
  // seats. The second value tells iconOf which kind of tag it gets.
  const lists: [Tags | undefined, string][] =
    row.type === TableTypes.SINGLE_TABLE
      ? [
          [row.attrs, CAIconType.TableAttributes],
          [row.tags, CAIconType.TablesTags],
        ]
      : [
          [row.tournamentattributes, CAIconType.TournamentAttributes],
          [row.tablestags, CAIconType.TablesTags],
        ];
  const icons: string[] = [];
  for (const [tags = [], kind] of lists) {
    for (const tag of tags.filter(showIconForTag)) {
      const icon = iconOf(tag, kind);
      // Compares icons, not tags, so two tags with the same picture give one entry. Adding at the
      // front reverses the seat icons: SEATS_6 followed by HEADS_UP puts HEADS_UP first.
      if (icon && !icons.includes(icon)) icons[/^(?:SEATS_|HEADS_UP)/.test(tag) ? 'unshift' : 'push'](icon);
    }
  }
  return icons;
}

/**
 * Only windfalls have a label. The first tag with a # is used without that sign, so '#Turbo'
 * before '#Slow' gives 'Turbo'.
 */
export const tagLabel = ({ type, tags }: TileRow): string =>
  (type === TableTypes.WINDFALL_TOURNAMENT && tags?.find(tag => tag.startsWith('#'))?.slice(1)) || '';

/**
 * A windfall looks up every table tag and takes the last picture found. For other types the last
 * name tag is chosen before the lookup, so if it has no picture, earlier name tags are not tried.
 */
export function titleImage({ type, tags, tablestags }: TileRow, iconOf: IconOf): string {
  if (type === TableTypes.WINDFALL_TOURNAMENT)
    return tablestags?.map(tag => iconOf(tag, CAIconType.TileImages)).findLast(Boolean) ?? '';
  const tag = tags?.findLast(each => each.includes('&name_'));
  return tag ? iconOf(tag, CAIconType.TablesTags) : '';
}

/**
 * Bold goes around the colour: 'Oak' with '0xff0000' gives {bold|{color|Oak|0xff0000}|true}.
 */
export function titleLabel(name: string, colour: string | undefined, bold: boolean): string {
  const coloured = colour ? `{color|${name}|${colour}}` : name;
  return bold ? `{bold|${coloured}|true}` : coloured;
}

/**
 * The order of the checks matters: a boost table keeps its icon even if it is grouped or full, and
 * a grouped table even if it is full. The seats decide only for the remaining single tables.
 */
export function tableIconType(row: TileRow): string {
  if (row.type !== TableTypes.SINGLE_TABLE) return TableBaseType.SINGLE_AVAILABLE;
  if (row.isBoost) return TableBaseType.BOOST;
  if (row.isTableGroup) return TableBaseType.TABLE_GROUP;
  return row.seatsSort0 === row.seatsSort1 ? TableBaseType.SINGLE_FULL : TableBaseType.SINGLE_AVAILABLE;
}

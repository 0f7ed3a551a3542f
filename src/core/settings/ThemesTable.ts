/** The themes of tables. A theme name is a key, which a modifier may follow. */
export class ThemesTable {
  static readonly MOVE = 'move';
  static readonly EDGE = 'edge';
  /** The modifier of the poker tables. */
  static readonly MOD_POKER = '#poker';
  /** The modifier of the open-face tables. */
  static readonly MOD_CHINESE = '#chinese';

  static extractKey(theme: string): string {
    return theme.split('#')[0]!;
  }
}

/** Table themes. A theme name is a key, sometimes with a modifier after it. */
export class ThemesTable {
  static readonly MOVE = 'move';
  static readonly EDGE = 'edge';
  /** Modifier of the poker tables. */
  static readonly MOD_POKER = '#poker';
  /** Modifier of the open-face tables. */
  static readonly MOD_CHINESE = '#chinese';

  static extractKey(theme: string): string {
    return theme.split('#')[0]!;
  }
}

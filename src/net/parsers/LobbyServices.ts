import { Slot } from '../../core/Slot';

export interface GameStyle {
  color?: string;
  backgroundColor?: string;
  bold?: boolean;
}

/** The operator's settings for the look of games. `group` is one of `CAIconType`. */
export interface GameAppearance {
  /** Returns the server image of a tag, or an empty text. */
  getIconImageId(tag: string, group?: string): string;
  /** Returns a sort key for a game's tags and attributes. */
  getAttributesWeight(attributes: readonly string[], tags: readonly string[], group: string): string;
  getAttributesStyles(
    tags: readonly string[],
    attributes: readonly string[],
    group: string,
    isMine: boolean,
  ): GameStyle | null | undefined;
  getStatusStyles(status: string): GameStyle | null | undefined;
  getPin(
    tags: readonly string[],
    attributes: readonly string[],
    isTournament: boolean,
    isMine: boolean,
  ): { pinType: string; weight: number };
  /** Returns the name of a player level, or an empty text. */
  getLevelName(level: number): string;
}

export interface SupportedGameList {
  isGameSupported(game: string): boolean;
}

export interface ServerImages {
  getServerAssetUrl(id: string): string;
}

/** The services of higher layers that the lobby's records use. */
export const LobbyServices = {
  appearance: new Slot<GameAppearance>('appearance of games'),
  games: new Slot<SupportedGameList>('supported games'),
  images: new Slot<ServerImages>('server images'),
};

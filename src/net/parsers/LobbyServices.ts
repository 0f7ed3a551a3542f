import { Slot } from '../../core/Slot';

export interface GameStyle {
  color?: string;
  backgroundColor?: string;
  bold?: boolean;
}

/** How the operator wants games to look; `group` is one of `CAIconType`. */
export interface GameAppearance {
  /** The server image of a tag, or an empty text. */
  getIconImageId(tag: string, group?: string): string;
  /** A text that sorts games by their tags and attributes. */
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
  /** The name of a player level, or an empty text. */
  getLevelName(level: number): string;
}

export interface SupportedGameList {
  isGameSupported(game: string): boolean;
}

export interface ServerImages {
  /** The address of a server image. */
  getServerAssetUrl(id: string): string;
}

/** What the records of the lobby need from higher up. */
export const LobbyServices = {
  appearance: new Slot<GameAppearance>('appearance of games'),
  games: new Slot<SupportedGameList>('supported games'),
  images: new Slot<ServerImages>('server images'),
};

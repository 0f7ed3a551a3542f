/*
 * Prepares one appearance configuration for lookups and derives the look of a lobby row from its
 * tags and attributes. The constructor fills maps whose keys join a lower-case word and a group,
 * and the other methods only read them, so a changed configuration needs a new instance. Tags of a
 * row are looked up in the group of table tags, for tournaments as well, while attributes use the
 * group that fits the request. Where several words of a row have a look, the methods combine them
 * into one result.
 */
import type { AppearanceConfig, AppearanceTag } from '../../net/parsers/lobby/ClientAppearanceDataParser';
import type { GameStyle } from '../../net/parsers/LobbyServices';
import { CAIconType as Group } from '../../net/vocabulary/appearance/CAIconType';
import { CAKey } from '../../net/vocabulary/appearance/CAKey';
import { CAPinType } from '../../net/vocabulary/appearance/CAPinType';
import { SERVER_STATUS_MAP } from '../../net/vocabulary/protocol/SERVER_STATUS_MAP';

export const EXCLUDED_TAGS: readonly string[] = ['&tlogo'];
export const EXCLUDED_ORDER_TAGS: readonly string[] = ['&name', '&tlogo'];

/** By weight. */
const PINS: readonly string[] = [CAPinType.NONE, CAPinType.SOFT, CAPinType.HARD];
/**
 * Tags take the codes from 0 and attributes those from 100, so tags sort before attributes as long
 * as there are at most 100 ordered tags.
 */
const FIRST_ATTRIBUTE_CODE = 100;

export const iconKey = (word: string, group: string): string => `${word.toLowerCase()}|${group}`;

/**
 * Only `text` is converted to lower case, so `words` must be lower case already. A word matches
 * anywhere in the text.
 */
const mentions = (text: string, words: readonly string[]) =>
  words.some(word => text.toLowerCase().includes(word));

const colored = (style: GameStyle | undefined) => !!(style?.color || style?.backgroundColor);

/**
 * Returns nothing for a tag without a look, so that it can't hide the style of another word.
 * `bold` is left out if no weight is set, which matters when styles are spread over each other.
 */
function styleOf({ color, backgroundColor, weight }: Partial<AppearanceTag> = {}): GameStyle | undefined {
  if (!color && !backgroundColor && !weight) return undefined;
  return {
    ...(color && { color }),
    ...(backgroundColor && { backgroundColor }),
    ...(weight && { bold: weight === 'bold' }),
  };
}

/** One appearance configuration, prepared to look up the icons, order, style and pin of rows. */
export class RowLooks {
  /** By icon key. */
  readonly icons = new Map<string, string>();

  private readonly _pins = new Map<string, string | undefined>();
  private readonly _styles = new Map<string, GameStyle>();
  private readonly _statusStyles = new Map<string, GameStyle>();
  private readonly _orders = new Map<string, string[]>();

  constructor(readonly config: Partial<AppearanceConfig>) {
    const groups: Record<string, readonly (Partial<AppearanceTag> & { name: string })[] | undefined> = {
      [Group.ShowTableAttributes]: config.gamesFilter?.showTableAttributes?.tag,
      [Group.ShowTournamentAttributes]: config.gamesFilter?.showTournamentAttributes?.tag,
      [Group.TileImages]: config.tileImages?.tileImageTag,
      [Group.TableAttributes]: config.tableAttributes?.tag,
      [Group.TournamentAttributes]: config.tournamentAttributes?.tag,
      [Group.TournamentStatuses]: config.tournamentStatuses?.tag,
      [Group.TablesTags]: config.tablesTags?.tag,
    };
    for (const [group, tags = []] of Object.entries(groups)) {
      const order = new Set<string>();
      for (const tag of tags) {
        const id = (tag.id ?? tag.name).toLowerCase();
        const key = iconKey(id, group);
        const style = styleOf(tag);
        // The first icon for a key wins, while the style and pin below are overwritten by later
        // tags with the same key. Only tags with an icon get a place in the order.
        if (tag.icon && !this.icons.has(key)) this.icons.set(key, tag.icon);
        if (tag.icon && !mentions(id, EXCLUDED_ORDER_TAGS)) order.add(id);
        if (style && !mentions(tag.name, EXCLUDED_TAGS)) this._styles.set(key, style);
        this._pins.set(key, tag.pinType);
      }
      this._orders.set(group, [...order]);
    }
    for (const tag of config.tournamentStatuses?.tag ?? []) {
      const style = styleOf(tag);
      // The own-property test keeps names like "toString" from finding something inherited.
      if (!style || !Object.hasOwn(SERVER_STATUS_MAP, tag.name)) continue;
      for (const status of SERVER_STATUS_MAP[tag.name]!) this._statusStyles.set(status, style);
    }
  }

  /** Returns a sort key for a row: first the number of seats, then the server's order of tags and attributes. */
  weight(attributes: readonly string[], tags: readonly string[], group: string): string {
    const tagOrder = this._orders.get(Group.TablesTags) ?? [];
    const attributeOrder = this._orders.get(group) ?? [];
    const words = [...tags, ...attributes];
    const seats = words.findIndex(word => word.startsWith('SEATS_') || word === CAKey.HEADS_UP);
    // Moves the word for the seats to the front: ["&vip", "SEATS_6"] becomes ["SEATS_6", "&vip"].
    // At index 0 it is there already, and -1 means that there is none.
    if (seats > 0) words.unshift(...words.splice(seats, 1));
    let key = '';
    for (const word of words) {
      const asTag = tagOrder.indexOf(word.toLowerCase());
      const asAttribute = attributeOrder.indexOf(word.toLowerCase());
      // A word at index 2 of the tag order adds code 2, and one at index 1 of the attribute order
      // adds 101. Words in neither order add nothing.
      if (asTag >= 0) key += String.fromCharCode(asTag);
      else if (asAttribute >= 0) key += String.fromCharCode(FIRST_ATTRIBUTE_CODE + asAttribute);
    }
    return key;
  }

  style(
    tags: readonly string[],
    attributes: readonly string[],
    group: string,
    isMine: boolean,
  ): GameStyle | undefined {
    const ofTags = this.combinedStyle(tags, Group.TablesTags);
    const ofAttributes = this.combinedStyle(attributes, group);
    // A tag style with colours wins over the attributes. If the tags are only bold and the
    // attributes are red, the result is red and bold, since the next line takes boldness from
    // either side.
    const chosen = colored(ofTags) ? ofTags : (ofAttributes ?? ofTags);
    const style = chosen && { ...chosen, bold: !!(ofTags?.bold || ofAttributes?.bold) };
    const mine = isMine ? styleOf(this.config.myGames) : undefined;
    // The look for the player's own games replaces just the fields it sets. Without a weight
    // there, the boldness of the row remains.
    return mine ? { ...style, ...mine } : style;
  }

  statusStyle(status: string): GameStyle | undefined {
    return this._statusStyles.get(status);
  }

  /** Returns the pin of a row. The player's own games come before all configured pins. */
  pin(tags: readonly string[], attributes: readonly string[], isTournament: boolean, isMine: boolean) {
    const myPin = isMine ? this.config.myGames?.[isTournament ? 'pinTournament' : 'pinTable'] : undefined;
    const mine = Math.max(0, PINS.indexOf(myPin ?? ''));
    const configured = Math.max(
      this.pinWeight(tags, Group.TablesTags),
      this.pinWeight(attributes, isTournament ? Group.TournamentAttributes : Group.TableAttributes),
    );
    // The player's pin gives a base of 10, 20 or 40, and the configured pin adds at most 2. An own
    // soft pin with a configured hard one gives 22, which beats the 12 of a hard pin on a foreign
    // row. The shown type is the stronger of the two.
    return { pinType: PINS[Math.max(mine, configured)]!, weight: (10 << mine) + configured };
  }

  /** Returns the first style. If it has no colours or isn't bold, a later style adds that. */
  private combinedStyle(words: readonly string[], group: string): GameStyle | undefined {
    let first: GameStyle | undefined;
    for (const word of words) {
      // Words that start with "#" never give a style, even if one is configured for them.
      const style = word.startsWith('#') ? undefined : this._styles.get(iconKey(word, group));
      if (!style) continue;
      if (!first) first = style;
      else if (first.bold && !colored(first)) return { ...style, bold: true };
      else if (!first.bold && colored(first) && style.bold) return { ...first, bold: true };
    }
    return first;
  }

  private pinWeight(words: readonly string[], group: string): number {
    let weight = 0;
    for (const word of words) {
      const pin = this._pins.get(iconKey(word, group));
      // The word "&pin" counts as a soft pin by itself, unless the configuration sets its type to
      // none.
      const least = word.toLowerCase() === '&pin' && pin !== CAPinType.NONE ? 1 : 0;
      // An unknown or missing pin type has the index -1, so it never lowers the weight.
      weight = Math.max(weight, least, PINS.indexOf(pin ?? ''));
    }
    return weight;
  }
}

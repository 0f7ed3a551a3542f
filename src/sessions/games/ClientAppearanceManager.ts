/*
 * Applies the operator's settings for the look of lobby rows, levels and animations, and answers
 * questions about them from memory. A fresh record, or the stored one if none is passed, goes
 * through `keep` and replaces the module's `looks`, `media` or `levels` as a whole. The pictures
 * of the old record are then removed from the skins and those of the new one are registered.
 * `announce` compares the old and new maps to decide whether "change" is raised. Stored records
 * carry the mark of the window that wrote them, so a refresh of the settings is applied only if
 * another writer caused it.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import { Slot } from '../../core/Slot';
import { isEqual } from '../../core/utils/isEqual';
import { StringUtils } from '../../core/utils/StringUtils';
import { Screening } from '../../core/xml/Screening';
import type { AppearanceConfig } from '../../net/parsers/lobby/ClientAppearanceDataParser';
import type { LevelAppearanceConfig } from '../../net/parsers/lobby/LevelAppearanceDataParser';
import type { GameStyle } from '../../net/parsers/LobbyServices';
import { CAIconType } from '../../net/vocabulary/appearance/CAIconType';
import { EXCLUDED_ORDER_TAGS, EXCLUDED_TAGS, iconKey, RowLooks } from './RowLooks';

/** Registers the server's pictures and archives under the names that views use. */
export interface ServerSkins {
  /**
   * A key is an icon key, an animation id or a level key such as "level|3". All of them share one
   * set of names.
   */
  registerServerSkin(key: string, fileId: string): void;
  removeServerSkin(key: string): void;
  /** Loads the picture of a key in advance. */
  preload(key: string): void;
}

const STORAGE_PATH = 'clientAppearanceConfig';
const LEVEL_STORAGE_PATH = 'levelAppearanceConfig';
const LEVEL_PLAYERS_CHOICE = 'PLAYERS_CHOICE';
/** Marks the records of this window, to distinguish them from those of other windows. */
const WRITER = StringUtils.generateStringId({ prefix: 'clientAppearance', indexDigits: 4, dateMark: true });

const levelKey = (priority: number) => `level|${priority}`;

/**
 * Replaced, never changed in place. The empty configuration lets the getters answer before `init`,
 * with no icons or styles.
 */
let looks = new RowLooks({});
/** File ids by animation. */
let media = new Map<string, string>();
let levels = new Map<number, { readonly name: string; readonly iconId: string | undefined }>();

/**
 * The operator's settings for the look of lobby rows, levels and animations. Until the lobby answers, the stored
 * settings are used.
 */
export class ClientAppearanceManager {
  static readonly EXCLUDED_TAGS = EXCLUDED_TAGS;
  static readonly EXCLUDED_ORDER_TAGS = EXCLUDED_ORDER_TAGS;
  static readonly STORAGE_PATH = STORAGE_PATH;
  static readonly LEVEL_STORAGE_PATH = LEVEL_STORAGE_PATH;
  static readonly LEVEL_PLAYERS_CHOICE = LEVEL_PLAYERS_CHOICE;

  /**
   * Read as optional: settings can be applied while the slot is empty, but their pictures then
   * stay unregistered until the settings are applied again.
   */
  static readonly skins = new Slot<ServerSkins>('server skins');
  /** Raises "change" with the priorities of the changed levels, or the ids of the changed animations. */
  static readonly status = new EventCaller();

  /**
   * A missing or empty setting counts as the player's choice. Any other value gives false.
   */
  static get levelsVisibility(): boolean {
    return (looks.config.levelsVisibility || LEVEL_PLAYERS_CHOICE) === LEVEL_PLAYERS_CHOICE;
  }

  static get tagMapping(): AppearanceConfig['tagMapping'] | undefined {
    return looks.config.tagMapping;
  }

  /** Applies the stored settings, and later changes from other windows. */
  static init(): void {
    AppSettings.status.addEvent(SimpleCall.REFRESH, ClientAppearanceManager.eventListenerStorage);
    ClientAppearanceManager.initLevelConfig();
    ClientAppearanceManager.initAppearanceConfig();
  }

  static initAppearanceConfig(fresh?: AppearanceConfig): void {
    const skins = ClientAppearanceManager.skins.optional;
    const config = keep(STORAGE_PATH, fresh);
    const before = media;
    // Must run while `looks` and `media` still hold the old record, since their keys are the ones
    // to remove. Removing after the registration below would drop pictures whose keys are in both
    // records.
    for (const key of [...looks.icons.keys(), ...media.keys()]) skins?.removeServerSkin(key);
    looks = new RowLooks(config);
    media = new Map(config.mediaStorage?.animation.map(({ id, fileId }) => [id, fileId]));
    for (const [key, fileId] of [...looks.icons, ...media]) skins?.registerServerSkin(key, fileId);
    // Only settings that come from the lobby load pictures in advance. Stored ones just register
    // them.
    for (const key of fresh ? looks.icons.keys() : [])
      if (/(?:table|tournament)attributes/.test(key)) skins?.preload(key);
    announce(before, media);
  }

  static initLevelConfig(fresh?: LevelAppearanceConfig): void {
    const skins = ClientAppearanceManager.skins.optional;
    const before = levels;
    levels = new Map(
      keep(LEVEL_STORAGE_PATH, fresh).levels?.map(({ priority, name, iconId }) => [
        priority,
        { name, iconId },
      ]),
    );
    for (const [priority, { iconId }] of before) if (iconId) skins?.removeServerSkin(levelKey(priority));
    for (const [priority, { iconId }] of levels) {
      if (!iconId) continue;
      skins?.registerServerSkin(levelKey(priority), iconId);
      if (fresh) skins?.preload(levelKey(priority));
    }
    // A level counts as changed if its name or its icon differs. Listeners are called after the
    // replacement, so they read the new levels.
    announce(before, levels);
  }

  static isAnimationExist(id: string): boolean {
    return !!media.get(id);
  }

  static getIconImageId(tag: string, group: string = CAIconType.TablesTags): string {
    return looks.icons.get(iconKey(tag, group)) ?? '';
  }

  /**
   * Levels are kept by number, so "3" and 3 find the same one. An unknown level or one without an
   * icon gives an empty text.
   */
  static getLevelImageId(priority: number | string): string {
    return levels.get(Number(priority))?.iconId ?? '';
  }

  /** Returns the name, escaped for label templates. */
  static getLevelName(priority: number | string): string {
    return Screening.convertRawString(levels.get(Number(priority))?.name, true);
  }

  static getAttributesWeight(attributes: readonly string[], tags: readonly string[], group: string): string {
    return looks.weight(attributes, tags, group);
  }

  static getAttributesStyles(
    tags: readonly string[],
    attributes: readonly string[],
    group: string,
    isMine: boolean,
  ): GameStyle | undefined {
    return looks.style(tags, attributes, group, isMine);
  }

  static getStatusStyles(status: string): GameStyle | undefined {
    return looks.statusStyle(status);
  }

  static getPin(
    tags: readonly string[],
    attributes: readonly string[],
    isTournament: boolean,
    isMine: boolean,
  ) {
    return looks.pin(tags, attributes, isTournament, isMine);
  }

  private static eventListenerStorage(_type: string, _target: unknown, keys: readonly string[]): void {
    const foreign = (key: string) => keys.includes(key) && stored(key).id !== WRITER;
    // `init` reads both records again, which also covers a level change reported in the same
    // event. A record that can't be read has no mark, so it counts as foreign and clears the
    // settings.
    if (foreign(STORAGE_PATH)) ClientAppearanceManager.init();
    else if (foreign(LEVEL_STORAGE_PATH)) ClientAppearanceManager.initLevelConfig();
  }
}

/** Returns a stored record, or an empty one if it can't be read. */
function stored<T>(key: string): { data?: T; id?: string } {
  try {
    // The text "null" is valid JSON but no record, hence the second fallback.
    return (JSON.parse(AppSettings.string(key, '{}')) as { data?: T; id?: string } | null) ?? {};
  } catch {
    return {};
  }
}

/** Stores a new record and returns it. Without a new record, returns the stored one. */
function keep<T extends object>(key: string, fresh: T | undefined): Partial<T> {
  if (fresh) AppSettings.setRecord(key, JSON.stringify({ data: fresh, id: WRITER }));
  return fresh ?? stored<T>(key).data ?? {};
}

/**
 * Takes the keys of both maps, so that added and removed entries count too. With levels 1 and 2
 * before, and an unchanged 2 and a new 3 now, the event carries [3, 1]. Without a difference,
 * nothing is raised.
 */
function announce<K>(before: ReadonlyMap<K, unknown>, now: ReadonlyMap<K, unknown>): void {
  const changed = [...new Set([...now.keys(), ...before.keys()])].filter(
    key => !isEqual(before.get(key), now.get(key)),
  );
  if (changed.length) ClientAppearanceManager.status.callEvent(SimpleCall.CHANGE, changed);
}

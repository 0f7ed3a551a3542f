/*
 * Turns changed settings into updates of an open table. Each setting key has a handler that either
 * acts at once or raises a flag in `pending`, and `refreshSettings` carries out the flagged work
 * after all keys were handled. The control listens to the application settings from its
 * constructor until its destructor, and the table also calls it directly after a build.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import { OnServerSettings } from '../../core/settings/OnServerSettings';
import { PokerSettings as S } from '../../core/settings/PokerSettings';
import { Lang } from '../../format/locale/Lang';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { showPlayerLevels } from './subjects/players';
import type { TableCore } from './TableCore';

export type SettingsMap = Record<string, (value: string) => void>;

const CHAT_KEYS = [
  S.CHAT_SHOW_DEALER_MESSAGES,
  S.CHAT_SHOW_SUMMARY,
  S.CHAT_PLACE_TABLE,
  S.CHAT_PLACE_LEFT,
  S.CHAT_PLACE_RIGHT,
  S.CHAT_DRAW_TIME_STAMPS,
  S.CHAT_DRAW_NETWORK_ICONS,
  S.CHAT_DRAW_DEALER_ICON,
  S.CHAT_DRAW_EMOTICONS,
  S.CHAT_DRAW_CARD_IMAGES,
  S.CHAT_DRAW_HAND_ETCHES,
  S.CHAT_MESSAGE_SPACE,
];
const PLAYER_CHAT_KEYS = [S.CHAT_SHOW_PLAYER_MESSAGES, S.CHAT_DRAW_CHAT_BALLOONS];

/** Index: how many of the two chat settings are on. */
const MUTE_CHAT = [
  ['buttonInfoPanelIconMuteChatDisabled', 'STR_WND_GAME_MUTE_CHAT_OFF_TOOLTIP'],
  ['buttonInfoPanelIconMuteChatUnknown', 'STR_WND_GAME_MUTE_CHAT_PARTIALLY_ON_TOOLTIP'],
  ['buttonInfoPanelIconMuteChat', 'STR_WND_GAME_MUTE_CHAT_ON_TOOLTIP'],
] as const;

const each = (keys: readonly string[], handler: () => void): SettingsMap =>
  Object.fromEntries(keys.map(key => [key, handler]));

/**
 * Applies changed settings to an open table. Expensive updates run once for all settings that are saved
 * together.
 */
export class TableSettingsControl<Game extends TableCore = TableCore> extends EventCaller {
  /**
   * Raised by handlers and read once at the end of `refreshSettings`. The map of this class raises
   * `chat` and `cards`, and a subclass can raise `theme` in its own map.
   */
  protected readonly pending = { chat: false, cards: false, theme: false };
  private handlers: SettingsMap;

  constructor(protected readonly owner: Game) {
    super();
    // Runs inside the constructor, so an override of `createSettingsMap` can use `owner` and
    // `pending`, but not the fields that its subclass declares.
    this.handlers = this.createSettingsMap();
    AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventListenerSettings, this);
  }

  override destructor(): void {
    AppSettings.status.removeEvent(SimpleCall.REFRESH, this.eventListenerSettings, this);
    this.handlers = {};
    super.destructor();
  }

  /**
   * Applies the changed settings. Without keys applies all, except for the one that would join the table
   * again.
   */
  refreshSettings(keys?: readonly string[]): void {
    const { owner, handlers } = this;
    for (const key of keys ?? Object.keys(handlers).filter(key => key !== S.TABLE_USE_RAISE_TO)) {
      // Keys that begin with the card face prefix share one handler, while the value is still read
      // under the full key.
      const name = key.startsWith(S.CARD_FACE) ? S.CARD_FACE : key;
      // Keys without a handler are skipped. `hasOwn` keeps names inherited from Object from being
      // taken for handlers.
      if (Object.hasOwn(handlers, name)) handlers[name]?.(AppSettings.string(key));
    }
    const { chat, cards, theme } = this.pending;
    // Reset before the updates run, so a refresh that one of them sets off starts with clear
    // flags. Example: three chat settings saved together raise `chat` three times but update the
    // chat once here.
    Object.assign(this.pending, { chat: false, cards: false, theme: false });
    if (chat) owner.chat?.updateSettings();
    if (cards) this.updateCards();
    // Both branches update the skins. This control no longer exists after a rebuild.
    if (theme) owner.updateTheme();
    else if (!keys || keys.some(key => key.startsWith(S.TABLE_SKIN_PREFIX))) owner.updateTableSkins();
  }

  protected updateCards(): void {
    for (const seat of this.owner.seats.active) seat.updateCards();
  }

  protected createSettingsMap(): SettingsMap {
    const { owner, pending } = this;
    return {
      [S.SHOW_AVATARS]: () => owner.seats.active.forEach(seat => seat.updateAvatars()),
      [S.VOLUME_VALUE]: value => {
        // An empty value leaves the volume alone, because `Number` would turn it into 0. The text
        // "0" isn't empty and does set the volume to 0.
        if (value) owner.audioPlayer.volume = Number(value);
      },
      [S.VOLUME_MUTE]: value => {
        // Only the text "false" enables the sound, any other value mutes it.
        owner.audioPlayer.enabled = value === 'false';
        // Keep a table in the background silent.
        owner.sounds.refresh();
      },
      [S.CARD_FOUR_COLORED]: () => {
        owner.chat?.updateSettings();
        pending.cards = true;
      },
      ...each([S.CARD_BACK, S.CARD_FACE], () => (pending.cards = true)),
      ...each([S.TABLE_ALPHA_INACTIVE, S.TABLE_SHOW_OPEN_SEATS], () =>
        owner.seats.active.forEach(seat => seat.refreshState()),
      ),
      ...each(PLAYER_CHAT_KEYS, () => {
        pending.chat = true;
        this.updateMuteChatButtons();
      }),
      ...each(CHAT_KEYS, () => (pending.chat = true)),
      [OnServerSettings.SHOW_VIP_LEVELS]: value => showPlayerLevels(owner, value === 'true'),
    };
  }

  private updateMuteChatButtons(): void {
    const button = this.owner.elements.get(PokerActions.MB_MUTE_CHAT);
    // Example: if one of the two settings is on, the filter leaves one key and index 1 picks the
    // "partially on" entry.
    const [icon, hint] =
      MUTE_CHAT[PLAYER_CHAT_KEYS.filter(key => AppSettings.boolean(key)).length] ?? MUTE_CHAT[0];
    // The theme's button may support an icon, a hint, both or neither, so each is checked on its
    // own.
    if (Interfaces.check(button, 'IIconElement')) button.icon = icon;
    if (Interfaces.check(button, 'IHinted')) button.hint = Lang.lang(hint);
  }

  /**
   * Null stands for all settings. An empty list is different: no handler runs and the skins stay
   * as they are.
   */
  private eventListenerSettings(_type: string, _target: unknown, keys: readonly string[] | null): void {
    this.refreshSettings(keys ?? undefined);
  }
}

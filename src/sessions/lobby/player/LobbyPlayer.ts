/*
 * Holds the player's info, tickets and wallets, and keeps some settings in step with the profile
 * on the server. An info answer is stored first, and the wallets are then derived from it.
 * Settings travel both ways: a local change is marked and sent, and a profile answer overwrites
 * local values except the marked ones. The marks go once a change has had time to arrive over a
 * live connection; until then repeatChanges can send those settings again.
 */
import { SimpleCall } from '../../../core/events/SimpleCall';
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { AppSettings } from '../../../core/settings/AppSettings';
import { OnServerSettings } from '../../../core/settings/OnServerSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { Slot } from '../../../core/Slot';
import { UpdateTimer } from '../../../core/time/UpdateTimer';
import { Permissions } from '../../../data/Permissions';
import { ClientCurrency } from '../../../format/money/ClientCurrency';
import { CurrencyModeTypes } from '../../../format/money/CurrencyModeTypes';
import type { Parsed } from '../../../net/parsers/fields';
import type { PlayerInfo, PlayerInfoDataParser } from '../../../net/parsers/lobby/PlayerInfoDataParser';
import { NetworkDataParser } from '../../../net/parsers/records/NetworkDataParser';
import type { BonusItem } from '../../../net/parsers/records/NetworkDataParser.bonuses';
import type { WalletSummary } from '../../../net/parsers/records/NetworkDataParser.wallets';
import { DataKeyLobby } from '../../../net/vocabulary/keys/DataKeyLobby';
import { allowed, discard, publish, refill, type Answers, type Lobby, type Subject } from '../Lobby';
import type { ProfileChange } from '../LobbyRequests';

/** After this time, a change must have arrived: a dead connection would have been detected. */
const ARRIVED_MS = 10_000;

type Ticket = NonNullable<NonNullable<PlayerInfo['tickets']>['ticket']>[number];
type Profile = Parsed<typeof PlayerInfoDataParser.parseProfileSettings>;

/**
 * The ticket's wallet becomes the mode and its target the name, while the pocket is left out. The
 * dataId joins both ids: a ticket with settings id 12 and no tournament id gets "12".
 */
const ticketRow = ({ wallet, pocket: _pocket, ...ticket }: Ticket) => ({
  ...ticket,
  dataId: `${ticket.tournamentSettingsId ?? ''}${ticket.tournamentId ?? ''}`,
  name: ticket.to,
  mode: wallet,
  count: 1,
});
export type TicketRow = ReturnType<typeof ticketRow>;

/**
 * Only these values of the two ask settings are sent to the server; with another value, the
 * setting is left out of the change.
 */
const ASK_CHOICES: readonly string[] = [
  PokerSettings.TABLE_ASK_ME,
  PokerSettings.TABLE_ASK_NEVER,
  PokerSettings.TABLE_ALWAYS_ACCEPT,
];

/** The player's data and money, and the settings that the server stores with the profile. */
export class LobbyPlayer implements Subject {
  /** The stored hands belong to one player. */
  static readonly history = new Slot<{ setUserId(id: string): void }>('hand histories');

  readonly answers: Answers = {
    PlayerInfo: (info: PlayerInfo) => this.responsePlayerInfo(info),
    ProfileSettings: (profile: Profile) => this.responseProfileSettings(profile),
  };

  readonly tickets = new ArrayCollection<TicketRow>();
  info: PlayerInfo | undefined;
  wallets: WalletSummary[] | undefined;

  /** The settings whose last change may not have reached the server. */
  private readonly _changed = new Set<string>();
  /**
   * Fires once, ten seconds after the last change. Without a connection the marks stay, because
   * the change may be lost and has to be repeated.
   */
  private readonly _arrival = new UpdateTimer(ARRIVED_MS, 1, () => {
    if (this._lobby.connected) this._changed.clear();
  });

  constructor(private readonly _lobby: Lobby) {
    _lobby.assignData(DataKeyLobby.USER_TICKETS, this.tickets);
    // The destructor has to remove the listener with the same function and context, or settings
    // changes would still reach a discarded player.
    AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventListenerSettingsChange, this);
  }

  refreshBalance(gameBonuses: readonly BonusItem[]): void {
    const { info, _lobby: lobby } = this;
    if (!info || lobby.destroyed) return;
    // Entries for which the parser returns nothing are dropped. The result depends on the tickets
    // and level of the last info as well as on the bonuses, so it has to be worked out again when
    // any of them changes.
    const wallets = (this.wallets = (info.balance ?? []).flatMap(
      entry =>
        NetworkDataParser.parseWalletBalance(entry, info.tickets?.count || 0, info.level, gameBonuses) ?? [],
    ));
    const of = (code: string) => wallets.find(({ wallet }) => wallet === code);
    // With play money only, the wallet marked as preferred is ignored. Either search may find
    // nothing, and then undefined is published.
    const preferred = allowed(Permissions.PLAY_MONEY_ONLY)
      ? of(CurrencyModeTypes.PLAYMONEY)
      : wallets.find(wallet => wallet.preferred);
    lobby.assignData(DataKeyLobby.USER_WALLETS, wallets);
    publish(lobby, DataKeyLobby.PREFERRED_WALLET, preferred);
    publish(lobby, DataKeyLobby.COMPPOINTS_WALLET, of(CurrencyModeTypes.COMPPOINTS));
  }

  /**
   * Sends changed settings again. Call it before requesting the profile: an old profile would overwrite changes that
   * were made without a connection.
   */
  repeatChanges(): void {
    // Only the names are remembered. The values are read when sending, so after several changes to
    // one setting just the latest goes out.
    if (this._changed.size) this.tellSettings([...this._changed]);
  }

  destructor(): void {
    this._arrival.destructor();
    AppSettings.status.removeEvent(SimpleCall.REFRESH, this.eventListenerSettingsChange, this);
    this.wallets = undefined;
    discard(this.tickets);
  }

  private responsePlayerInfo(info: PlayerInfo): void {
    const lobby = this._lobby;
    // Has to come before the balance is refreshed, which is worked out from this field and skipped
    // without it.
    this.info = info;
    ClientCurrency.instance.parsePlayerInfo({
      ...info,
      balance: (info.balance ?? []).map(entry => ({ wallet: '', ...entry })),
    });
    LobbyPlayer.history.optional?.setUserId(info.uuid ?? '');
    lobby.assignData(DataKeyLobby.PLAYER_INFO, info);
    const bonuses =
      (info.lockedBonusesCount || 0) + (info.gameBonusesCount || 0) + (info.waitingRandomBonusesCount || 0);
    lobby.assignData(DataKeyLobby.MY_BONUSES_COUNT, bonuses);
    refill(this.tickets, (info.tickets?.ticket ?? []).map(ticketRow));
    lobby.refreshBalance();
    // Comes last, so that the info, tickets and balance are in place should this check find the
    // lobby ready.
    lobby.checkOpened('PlayerInfo');
  }

  private responseProfileSettings(profile: Profile): void {
    let { style = 0, show = false } = profile.playerLevelSettings ?? {};
    // Where levels must be shown, a profile with style 0 or with show off is corrected to style 1
    // and show on, here and on the server; style 2 with show off becomes 1, too. Once the server
    // sends the corrected profile, the condition is false and nothing more is sent.
    if (allowed(Permissions.VIPLEVEL_SHOWALWAYS) && !(style >= 1 && show)) {
      [style, show] = [1, true];
      this._lobby.requests.setProfileSettings({ playerLevel: { show, style } });
    }
    const levels = allowed(Permissions.ORVANE_FEATURES_PLAYER_CP_LEVEL);
    // An undefined value means that the profile says nothing about the setting, so the local one
    // stays. A false is a real value and is stored.
    const records = {
      [OnServerSettings.SHOW_VIP_LEVELS]: style > 0 && levels,
      [OnServerSettings.SHOW_MY_VIP_LEVEL]: show && levels,
      [OnServerSettings.TABLE_SHOW_HUD]: profile.showHud,
      [OnServerSettings.TABLE_MULTI_TIME_ASK]: profile.acceptMultiBoard || undefined,
      [OnServerSettings.TABLE_STRADDLE_RESTRADDLE_ASK]: profile.acceptStraddleRestraddle || undefined,
    };
    // A marked setting is skipped because the local value is newer than the profile's.
    for (const [name, value] of Object.entries(records))
      if (value !== undefined && !this._changed.has(name)) AppSettings.setRecord(name, value);
    this._lobby.checkOpened('ProfileSettings');
  }

  private eventListenerSettingsChange(_type: string, _target: unknown, keys: readonly string[]): void {
    this.tellSettings(keys);
  }

  private tellSettings(keys: readonly string[]): void {
    // Gives false if the setting isn't among the keys and undefined if its value isn't one of the
    // choices. Spreading either into the change below adds no field.
    const choice = (key: string) =>
      keys.includes(key) && ASK_CHOICES.find(value => value === AppSettings.string(key));
    const straddle = choice(OnServerSettings.TABLE_STRADDLE_RESTRADDLE_ASK);
    const runMultiTimes = choice(OnServerSettings.TABLE_MULTI_TIME_ASK);
    const change: ProfileChange = { ...(straddle && { straddle }), ...(runMultiTimes && { runMultiTimes }) };
    if (keys.includes(OnServerSettings.TABLE_SHOW_HUD))
      change.hud = AppSettings.boolean(OnServerSettings.TABLE_SHOW_HUD);
    // The keys may name only settings that the profile doesn't hold. Then nothing is sent or
    // marked, and the timer keeps running for earlier changes.
    if (!Object.keys(change).length) return;
    // The marks are set before sending, so that a profile already on its way can't undo the
    // change.
    for (const key of keys) this._changed.add(key);
    this._arrival.reset();
    this._lobby.requests.setProfileSettings(change);
  }
}

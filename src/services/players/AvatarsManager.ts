/*
 * Keeps the player's avatars in step with the profile service and the lobby, and tells views about
 * changes through events. Server answers, whether a single avatar or the whole list, are merged
 * into existing `AvatarData` records where the id is known, so views can hold on to a record. A
 * login triggers the request for the selected avatar, and an answer about an unknown avatar
 * triggers a reload of the list. Requests run through `attempt`, which handles expired tokens and
 * turns failures into a false result. A newly picked picture lives in a separate local record
 * until the caller uploads it.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { ClientVersion } from '../../core/environment/ClientVersion';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { StringUtils } from '../../core/utils/StringUtils';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import type { Avatar } from '../../net/parsers/lobby/LobbyDataParser.answers';
import { ApiError } from '../../net/vocabulary/errors/ApiError';
import { AuthServiceErrors } from '../../net/vocabulary/errors/AuthServiceErrors';
import { AvatarData, SystemAvatarType, type AvatarFields } from '../../net/vocabulary/players/AvatarData';
import { AvatarStatus } from '../../net/vocabulary/players/AvatarStatus';
import { RefreshTokenReason } from '../../net/vocabulary/web/RefreshTokenReason';
import { AvatarService } from '../rest/AvatarService';
import type { ClientConnection } from '../rest/ClientConnection';
import type { SessionResult } from '../session/SessionResult';
import type { SessionService } from '../session/SessionService';
import { WebSessionAction } from '../session/WebSessionAction';
import { AvatarPicker } from './AvatarPicker';

declare module '../NetworkServices' {
  interface Services {
    avatars: AvatarsManager;
  }
}

/**
 * Keyed by system type, so a lookup can come back undefined.
 */
type SystemAvatars = Readonly<Record<string, { readonly id: string; readonly imageId: string } | undefined>>;
type Provider = Pick<ArrayCollection<AvatarData>, 'lock' | 'unlock' | 'removeAll' | 'addItem'>;

const KEY = 'CLIENT.AVATARS';
const ID_LOCAL = 'LOCAL';
/**
 * Applies to each request separately: an upload followed by a selection may take up to twice as
 * long.
 */
const LIMIT_MS = 20_000;

/**
 * Built anew for each request, so it reflects the target and version at that moment.
 */
const caller = (): [string, string] => [AppInfo.clientTarget, ClientVersion.version];
const permitted = () => ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_PLAYER_AVATAR);

/**
 * The avatars that the player can choose from, and the chosen one. Raises these events, and those of
 * `AvatarPicker`:
 * - "change" and "select" with a record
 * - "refresh" with the list
 * - "complete" when a new picture is ready for upload
 */
export class AvatarsManager extends EventCaller {
  static readonly KEY = KEY;
  static readonly ID_LOCAL = ID_LOCAL;

  /**
   * One shared record for "no avatar". It isn't part of `_avatars`, so code that resets or
   * searches selections has to treat it separately.
   */
  readonly emptyAvatar = new AvatarData({ id: SystemAvatarType.NO_AVATAR });

  /**
   * Holds a picture that was chosen on this device. Its fixed id keeps it apart from the server's
   * records.
   */
  private readonly _local = new AvatarData({
    id: ID_LOCAL,
    group: AvatarData.GROUP_CUSTOM,
    status: AvatarStatus.STATUS_CHANGED,
  });
  /**
   * The picker raises its events on this manager, so views listen in one place.
   */
  private readonly _picker = new AvatarPicker(this);
  private _avatars: AvatarData[] = [];
  /**
   * May be a record that isn't in `_avatars`, since the selected avatar is often known before the
   * list is loaded.
   */
  private _selected: AvatarData | undefined;
  private _systems: SystemAvatars = {};

  constructor(
    private readonly _session: SessionService,
    private readonly _connection: ClientConnection,
  ) {
    super();
    // Loads the system avatars stored by an earlier run, so default pictures are available before
    // the lobby sends its list.
    this.setSystemAvatars();
    // Both sources report their results to the same handler, which reacts to a login from either.
    _session.addEvent(SimpleCall.ACTION, this.eventListenerSession, this);
    _connection.addEvent(SimpleCall.VALID, this.eventListenerSession, this);
  }

  get systems(): SystemAvatars {
    return this._systems;
  }

  get avatars(): readonly AvatarData[] {
    return this._avatars;
  }

  get selectedAvatar(): AvatarData | undefined {
    return this._selected;
  }

  override destructor(): void {
    throw new Error('Never destroyed!');
  }

  getDefaultAvatar(anonymous = false): string {
    // Falls back to an empty string while no system avatar of that type is known.
    return this._systems[anonymous ? SystemAvatarType.ANONYMOUS : SystemAvatarType.NO_AVATAR]?.imageId ?? '';
  }

  // ---------------------------------------------------------------- the profile service

  async actionGetUserAvatar(): Promise<void> {
    if (!permitted()) return;
    await this.attempt('Fail to receive selected avatar', async () => {
      this.log(`Request selected avatar! '${this._connection.url}'`);
      const answer = await AvatarService.getSelectedAvatar(caller()).setTimeout(LIMIT_MS);
      // An answer without a selected avatar is passed on as undefined, which makes `applyAvatar`
      // select the empty avatar.
      this.applyAvatar(answer?.selected ? answer : undefined, true);
    });
  }

  async actionGetAvatars(ifEmptyOnly = false): Promise<void> {
    // With `ifEmptyOnly`, a list that has already been loaded is kept and no request is sent.
    if (!permitted() || (ifEmptyOnly && this._avatars.length)) return;
    await this.attempt('Fail to receive avatars list', async () => {
      this.log(`Request avatars list! '${this._connection.url}'`);
      // A missing list counts as an empty one, so the old entries are removed.
      this.applyList((await AvatarService.listAvatars(caller()).setTimeout(LIMIT_MS)).avatars ?? []);
    });
  }

  /** Selects an avatar, or uploads a picture and selects it. Returns true on success. */
  async actionSetAvatar(id = '', dataUrl = ''): Promise<boolean> {
    if (!id && !dataUrl) {
      this.log('Nor id or base64Data provided to SetAvatar. Nothing to send.', 'error');
      return false;
    }
    return this.attempt('Set avatar error', async () => {
      // Removing the avatar has its own request. Its answer isn't used, so the empty avatar is
      // selected here by hand.
      if (id === SystemAvatarType.NO_AVATAR) {
        await AvatarService.unselectUserAvatar(caller(), this.requestId('Set empty user avatar')).setTimeout(
          LIMIT_MS,
        );
        this.selectAvatar(this.emptyAvatar);
        this.log('Remove avatar success!');
        return;
      }
      // A picture takes precedence over an id: it is uploaded first, and the id that the server
      // gave it is selected next.
      const avatarId = dataUrl ? await this.upload(dataUrl) : id;
      const requestId = this.requestId(
        `Select ${dataUrl ? 'custom' : 'defined'} user avatar, avatarId='${avatarId}'`,
      );
      // Called without `select`, so the local selection moves only if the server's answer says
      // that the avatar is selected.
      this.applyAvatar(
        await AvatarService.setSelectedAvatar(caller(), requestId, avatarId).setTimeout(LIMIT_MS),
      );
      this.log(dataUrl ? 'Set custom avatar success!' : `Select avatar success '${id}'!`);
    });
  }

  // ---------------------------------------------------------------- messages from the lobby

  setAvatarFromNetwork({ id, imageId, status, custom, selected }: Avatar): void {
    // Custom avatars go through the full merge, which can also move the selection. For others only
    // the image id is updated.
    if (custom) {
      this.applyAvatar({
        group: AvatarData.GROUP_CUSTOM,
        id,
        imageId,
        status,
        ...(selected !== undefined && { selected }),
      });
      return;
    }
    this.change(
      this._avatars.find(avatar => avatar.id === id),
      { imageId },
    );
    // The empty avatar isn't in the list searched above, so its image is updated separately when
    // the message concerns its system id.
    if (this._systems[SystemAvatarType.NO_AVATAR]?.id === id) this.change(this.emptyAvatar, { imageId });
  }

  /** Without a list, uses the list of the last run. */
  setSystemAvatars(list?: { readonly avatar: readonly Avatar[] }): void {
    if (list) {
      // If two entries have the same system type, the later one replaces the earlier.
      this._systems = Object.fromEntries(
        list.avatar.map(({ systemType = '', id, imageId }) => [systemType, { id, imageId }]),
      );
      // Stored so that the next start has these avatars before the lobby answers.
      AppSettings.setRecord(KEY, JSON.stringify(this._systems));
    } else this._systems = storedSystems();
    QVLog.info(StringUtils.blockComments('System Avatars', this._systems), this);
    // The empty avatar shows the system picture for "no avatar". Without such an entry it keeps
    // the image it has.
    const none = this._systems[SystemAvatarType.NO_AVATAR];
    if (none) this.change(this.emptyAvatar, { imageId: none.imageId });
  }

  // ---------------------------------------------------------------- for the views

  selectAvatar(avatar: AvatarData): void {
    // Compares records, not ids. Selecting the current record again raises no event.
    if (avatar === this._selected) return;
    // The flags are cleared before the new one is set, on the empty avatar as well, so two entries
    // in a view don't both appear selected.
    for (const other of [...this._avatars, this.emptyAvatar]) other.selected = false;
    avatar.selected = true;
    // The assignment happens before the event goes out, so listeners that read `selectedAvatar`
    // already see the new record.
    this.callEvent(SimpleCall.SELECT, (this._selected = avatar));
  }

  updateDataProvider(provider: Provider, shouldHaveEmpty = false, shouldNotHaveCustom = false): void {
    // Corrects the empty avatar's flag before it is listed next to an avatar that is selected.
    if (this._avatars.some(({ selected }) => selected)) this.emptyAvatar.selected = false;
    const listed = this._avatars.filter(({ custom }) => !custom || !shouldNotHaveCustom);
    fill(provider, shouldHaveEmpty ? [this.emptyAvatar, ...listed] : listed);
  }

  /** If the player has uploaded no picture, the local picture is an empty entry for the first upload. */
  updateCustomDataProvider(provider: Provider): void {
    const uploaded = this._avatars.filter(({ custom }) => custom);
    // A local picture hides the uploaded ones until it is cleared. With two uploads and no local
    // picture, the view gets those two.
    fill(provider, this._local.localData || !uploaded.length ? [this._local] : uploaded);
  }

  startTakePhoto(): void {
    this._picker.takePhoto();
  }

  startSelectAvatarFile(): Promise<void> {
    return this._picker.selectFile();
  }

  setLocalAvatar(dataUrl: string): void {
    // Choosing the same picture again raises neither event.
    if (dataUrl === this._local.localData) return;
    this._local.localData = dataUrl;
    this.callEvent(SimpleCall.CHANGE, this._local);
    this.callEvent(SimpleCall.COMPLETE);
  }

  clearLocalAvatar(): void {
    // Raises no event. A view has to refill its list to see the uploaded avatars again.
    this._local.localData = undefined;
  }

  /**
   * Clears without events. The system avatars, the empty avatar and the local picture stay.
   */
  clearAvatars(): void {
    this._avatars = [];
    this._selected = undefined;
  }

  // ---------------------------------------------------------------- answers of the servers

  private eventListenerSession(_type: string, _target: unknown, { action }: SessionResult): void {
    // Other session actions are ignored. The request isn't awaited, because `attempt` does the
    // reporting of its failure.
    if (action === WebSessionAction.LOGGED_IN) void this.actionGetUserAvatar();
  }

  private async upload(dataUrl: string): Promise<string> {
    // Takes the part after the comma and turns each decoded character into a byte:
    // "data:image/png;base64,QUJD" gives "QUJD", which decodes to the bytes 65, 66 and 67. Without
    // a comma, `indexOf` gives -1, the slice starts at 0 and the whole text is decoded.
    const bytes = Uint8Array.from(atob(dataUrl.slice(dataUrl.indexOf(',') + 1)), symbol =>
      symbol.charCodeAt(0),
    );
    const answer = await AvatarService.addAvatar(
      caller(),
      this.requestId('Set custom user avatar'),
      new Blob([bytes]),
    ).setTimeout(LIMIT_MS);
    // A new upload usually has an id that isn't known yet, in which case this call starts a reload
    // of the list.
    this.applyAvatar(answer);
    return answer.id ?? '';
  }

  private applyAvatar(answer: AvatarFields | undefined, select = false): void {
    // Looks in the list and at the selected record, which may not be in the list. An absent
    // answer, or one without an id, stands for the empty avatar.
    const known = answer?.id
      ? [...this._avatars, this._selected].find(avatar => avatar?.id === answer.id)
      : this.emptyAvatar;
    // A new record is made only when it is about to be selected. It becomes `_selected` without
    // being added to the list.
    const avatar = known ?? (select ? new AvatarData() : undefined);
    if (!avatar) {
      // The fields of an unknown avatar aren't merged. The whole list is requested again and
      // brings them along.
      void this.actionGetAvatars();
      return;
    }
    // The fields are applied first, so "change" comes before "select" and listeners of the latter
    // see current data.
    if (answer) this.change(avatar, answer);
    if (select || answer?.selected) this.selectAvatar(avatar);
  }

  /**
   * Replaces the list but reuses known records. All state is updated before the first event is
   * raised, so listeners don't see a half-merged list.
   */
  private applyList(answer: readonly AvatarFields[]): void {
    const former = this._avatars;
    const changed: AvatarData[] = [];
    let chosen: AvatarData | undefined;
    this._avatars = answer.map(fields => {
      const known = former.find(({ id }) => id === fields.id);
      // Has to be read before `apply`, which works on the same record and may overwrite the flag.
      const wasSelected = known?.selected;
      const avatar = known ?? new AvatarData();
      // New records aren't reported as changed, because "refresh" announces them together with the
      // list.
      if (avatar.apply(fields) && known) changed.push(avatar);
      // Only a record that has just become selected counts as a new choice. If A was selected and
      // the answer marks B, then B is chosen. If A stays selected, nothing is chosen and no
      // "select" follows.
      if (avatar.selected && !wasSelected) chosen = avatar;
      return avatar;
    });
    const none = !this._avatars.some(({ selected }) => selected);
    // The empty avatar is selected exactly when no listed avatar is. It becomes the new choice
    // only if its flag has just switched on.
    if (this.emptyAvatar.apply({ selected: none })) {
      changed.push(this.emptyAvatar);
      if (none) chosen = this.emptyAvatar;
    }
    // Without a new choice the former selection stays.
    this._selected = chosen ?? this._selected;
    // Compares membership, not order: going from A, B to B, A raises no "refresh", while going
    // from A, B to A, C does.
    if (former.length !== answer.length || this._avatars.some(avatar => !former.includes(avatar))) {
      this.callEvent(SimpleCall.REFRESH, this._avatars);
    }
    for (const avatar of changed) this.callEvent(SimpleCall.CHANGE, avatar);
    if (chosen) this.callEvent(SimpleCall.SELECT, chosen);
  }

  private change(avatar: AvatarData | undefined, fields: AvatarFields): void {
    // Raises "change" only if `apply` reports a difference. An undefined record is skipped, so
    // callers can pass the result of a search directly.
    if (avatar?.apply(fields)) this.callEvent(SimpleCall.CHANGE, avatar);
  }

  /** Runs a request. If the tokens have expired, refreshes them and tries once more. Never fails. */
  private async attempt(failure: string, run: () => Promise<void>, again = true): Promise<boolean> {
    try {
      await run();
      return true;
    } catch (error) {
      const status = error instanceof ApiError ? error.status : undefined;
      // Only a 401 leads to a second try, and that one runs with `again` false, so a repeated 401
      // is logged instead of looping.
      if (status === AuthServiceErrors.STATUS_401 && again) {
        // The second try runs the whole callback again, which creates new request ids. If the
        // refresh gives nothing, the result is false and the failure text isn't logged.
        return (
          !!(await this._session.refreshTokens(RefreshTokenReason.HTTP)) && this.attempt(failure, run, false)
        );
      }
      this.log(status ? `${failure} '${status}'` : `${failure}:\n${String(error)}`, 'error');
      return false;
    }
  }

  /**
   * Logs the id together with its purpose, so a request can be matched with its log entry.
   */
  private requestId(note: string): string {
    const requestId = StringUtils.generateUniqId();
    this.log(`${note}, requestId='${requestId}'`);
    return requestId;
  }

  private log(text: string, level: 'info' | 'error' = 'info'): void {
    QVLog[level](`[http][avatars] ${text}`, this);
  }
}

function storedSystems(): SystemAvatars {
  try {
    // Stored text "null" parses without an error, so it is replaced by an empty record here. Text
    // that can't be parsed gives the same result through the catch.
    return (JSON.parse(AppSettings.string(KEY, '{}')) as SystemAvatars | null) ?? {};
  } catch {
    return {};
  }
}

function fill(provider: Provider, avatars: readonly AvatarData[]): void {
  // The content is replaced between `lock` and `unlock`. The two calls have to stay paired around
  // the removal and the additions.
  provider.lock();
  provider.removeAll();
  for (const avatar of avatars) provider.addItem(avatar);
  provider.unlock();
}

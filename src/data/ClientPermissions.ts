/*
 * Collects the flags of a session answer, a saved record and the settings file in one map, and
 * answers questions about them. Names get a prefix that tells their list, and flags from the
 * settings are added last, so they win. Computed flags aren't stored in the map by their rules:
 * each check derives them from other flags, the settings or the environment. After a restore or a
 * new answer, stored and computed flags are published to the data tree, where they stay as they
 * are until the next publication.
 */
import { AppInfo } from '../core/environment/AppInfo';
import { QVLog } from '../core/log/QVLog';
import { AppSettings } from '../core/settings/AppSettings';
import { StringUtils } from '../core/utils/StringUtils';
import { XPath } from '../core/xml/XPath';
import { ConditionCalculator } from './ConditionCalculator';
import { DataRoot, DataRootPermission } from './dataRoots';
import { DataService } from './DataService';
import { Permissions as P } from './Permissions';

/** Features that the web session returns. */
export interface Features {
  readonly webFeatures?: readonly string[] | null;
  readonly userPermissions?: readonly string[] | null;
  readonly smSettings?: readonly string[] | null;
  readonly orvaneFeatures?: readonly string[] | null;
}

const ARTIFICIAL_PREFIX = 'ARTIFICIAL_';
const KEY = 'CLIENT.PERMISSION';
const USER_PERMISSION = 'USER_PERMISSION_';
const SM_SETTINGS = 'SM_SETTINGS_';
const ORVANE_FEATURES = 'ORVANE_FEATURES_';

/** Settings node whose children override single flags. */
export const PermanentSettings = { PERMISSIONS: 'permanentPermissions' } as const;

/**
 * The prefixes keep equal names of different lists apart: "A" in `userPermissions` becomes
 * "USER_PERMISSION_A", while "A" in `webFeatures` stays "A".
 */
const PREFIXES: readonly (readonly [keyof Features, string])[] = [
  ['webFeatures', ''],
  ['userPermissions', USER_PERMISSION],
  ['smSettings', SM_SETTINGS],
  ['orvaneFeatures', ORVANE_FEATURES],
];

/**
 * Looks up the instance at the time of the call, so the rules below can be defined before the
 * class exists.
 */
const has = (name: string): boolean => ClientPermissions.instance.check(name);

/** Computed flags, in the order in which they are published. */
const ARTIFICIAL: ReadonlyMap<string, () => boolean> = new Map(
  Object.entries({
    IS_NATIVE_IOS: () => AppInfo.os('ios') && (AppInfo.isContainer || AppInfo.isContainer3D),
    // In a page that isn't embedded, `window.parent` is the window itself.
    IFRAME: () => typeof window !== 'undefined' && window.parent !== window,
    IS_DESKTOP_CONTAINER: () => AppInfo.isDesktopContainer,
    IS_IOS: () => AppInfo.os('ios'),
    DEBUG: () => AppInfo.debugLaunch || AppInfo.debugDomain,
    DEBUG_DOMAIN: () => AppInfo.debugDomain,
    DEBUG_LAUNCH: () => AppInfo.debugLaunch,
    HOME_SCREEN: () => AppSettings.boolean('homeScreen'),
    DESKTOP: () => AppInfo.desktop,
    MOBILE: () => AppInfo.mobile,
    BALANCE: () =>
      (has(P.EXTERNAL_BALANCE) || has(P.USER_PERMISSION_VIEW_FINANCE_REPORTS)) &&
      !has(P.HIDE_BALANCE_BUTTON_FORCIBLY),
    CASHOUT: () =>
      (has(P.EXTERNAL_CASHOUT) || (has(P.ORVANE_FEATURES_CASHOUTS) && has(P.USER_PERMISSION_CASHOUT))) &&
      !has(P.HIDE_CASHOUT_BUTTON_FORCIBLY),
    // The external flag is enough on its own. Otherwise one of the two features and the user
    // permission are needed. The flag that hides the button beats both ways.
    DEPOSIT: () =>
      (has(P.EXTERNAL_DEPOSIT) ||
        ((has(P.ORVANE_FEATURES_DEPOSITS) || has(P.ORVANE_FEATURES_PROMOTIONAL_CODES)) &&
          has(P.USER_PERMISSION_DEPOSIT))) &&
      !has(P.HIDE_DEPOSIT_BUTTON_FORCIBLY),
    REFERRALS: () => has(P.ORVANE_FEATURES_P2P_REFERRING) && has(P.USER_PERMISSION_P2P_REFERRING),
    // The setting is read at each check, so a change applies to `check` at once, but to the data
    // tree only with the next publication.
    P2P_TRANSFER: () =>
      has(P.ORVANE_FEATURES_P2P_TRANSFERS) &&
      has(P.USER_PERMISSION_TRANSFER) &&
      !has(P.HIDE_P2P_TRANSFER_BUTTON_FORCIBLY) &&
      !AppSettings.boolean(P.SETTING_P2P_TRANSFER_DISABLED),
    CONTESTS: () => has(P.ORVANE_FEATURES_CONTESTS) && !has(P.HIDE_CONTESTS_BUTTON_FORCIBLY),
    PROFILE: () =>
      (has(P.EXTERNAL_PROFILE) || has(P.USER_PERMISSION_VIEW_PROFILE)) &&
      !has(P.HIDE_PROFILE_BUTTON_FORCIBLY),
    TRANSACTIONS: () =>
      (has(P.EXTERNAL_TRANSACTIONS) || has(P.USER_PERMISSION_VIEW_FINANCE_REPORTS)) &&
      !has(P.PLAY_MONEY_ONLY) &&
      !has(P.HIDE_TRANSACTIONS_BUTTON_FORCIBLY),
    // Needs the wallets feature, the setting and the user permission together, and any one of the
    // three negated features turns it off.
    EXCHANGE: () =>
      has(P.ORVANE_FEATURES_CASH_WALLETS) &&
      !has(P.ORVANE_FEATURES_SINGLE_CURRENCY) &&
      !has(P.ORVANE_FEATURES_REMOTE_SLAVE_INTEGRATION) &&
      !has(P.ORVANE_FEATURES_TOKENS) &&
      has(P.SM_SETTINGS_WALLET_EXCHANGE) &&
      has(P.USER_PERMISSION_VIEW_FINANCE_REPORTS),
    CP_EXCHANGE: () =>
      has(P.ORVANE_FEATURES_COMP_POINTS) &&
      has(P.SM_SETTINGS_COMP_POINTS) &&
      has(P.USER_PERMISSION_EXCHANGE_CP_TO_CASH_BONUS),
    CASINO: () => has(P.QV_CASINO) || has(P.ORVANE_FEATURES_CASINO_GAMES) || has(P.LIVE_CASINO),
    VIPLEVELS: () => has(P.ORVANE_FEATURES_COMP_POINTS) && has(P.SM_SETTINGS_COMP_POINTS),
    INVITE_BUDDIES: () =>
      !has(P.HIDE_BUDDIES) &&
      (!has(P.ORVANE_FEATURES_CLIENT_TABLE_GROUP_VIEW) || has(P.USER_PERMISSION_DIRECT_ACCESS_TO_TABLES)),
  }),
);

let instance: ClientPermissions | undefined;

/** Flags that decide what the client offers to this player on this site. */
export class ClientPermissions {
  static readonly ARTIFICIAL_PREFIX = ARTIFICIAL_PREFIX;
  static readonly KEY = KEY;
  static readonly USER_PERMISSION = USER_PERMISSION;
  static readonly SM_SETTINGS = SM_SETTINGS;
  static readonly ORVANE_FEATURES = ORVANE_FEATURES;

  readonly ARTIFICIAL = ARTIFICIAL;
  /**
   * Flags by full name, with prefix. Values from a saved record can have any JSON type, so `check`
   * converts them to booleans.
   */
  private readonly _permissions = new Map<string, unknown>();

  static get instance(): ClientPermissions {
    // The constructor stores the new instance itself, so nothing is assigned here.
    return instance ?? new ClientPermissions();
  }

  private constructor() {
    // Set it before `restore`, because publishing evaluates the computed flags, and they use the instance.
    instance = this;
    this.restore();
  }

  /**
   * Evaluates an expression of flag names. `primary` can evaluate each operand first. If it returns nothing,
   * the flag decides.
   */
  static checkPermission(
    expression: string,
    primary?: (operand: string) => boolean | null | undefined,
  ): boolean {
    // The calculator knows its operators only in lower case. Just these two are converted, because
    // flag names are case-sensitive.
    const lowered = expression.replace(/\[(?:and|or)\]/gi, mark => mark.toLowerCase());
    // A false from `primary` is final. Only null or undefined passes the operand on to the flag.
    return ConditionCalculator.calculate(
      lowered,
      operand => primary?.(operand) ?? ClientPermissions.checkerPermission(operand),
    );
  }

  /**
   * Returns the value of an operand. "[!]" before the name negates the flag. After the name, it makes a
   * missing flag count as true.
   */
  static checkerPermission(operand: string): boolean {
    // For "[!]ABSENT" the check gives false, which differs from `denied`, so the result is true.
    // For "ABSENT[!]" the missing flag counts as true and nothing is negated, so the result is
    // true as well.
    const denied = operand.startsWith(P.INVERT);
    let name = denied ? operand.slice(P.INVERT.length) : operand;
    const granted = name.endsWith(P.INVERT);
    if (granted) name = name.slice(0, -P.INVERT.length);
    return ClientPermissions.instance.check(name, granted) !== denied;
  }

  /**
   * Returns the value of a single flag by its full name. `absent` is the answer for a flag that
   * isn't stored.
   */
  check(name: string, absent = false): boolean {
    if (name.startsWith(ARTIFICIAL_PREFIX)) {
      const rule = ARTIFICIAL.get(name.slice(ARTIFICIAL_PREFIX.length));
      if (rule) return rule();
      // An unknown computed name is logged and then treated like a stored flag, so it normally
      // ends as `absent`.
      QVLog.error(`[storage][session] Missed permission '${name}'`, this);
    }
    // Tests for the key and not for the value, because a stored false must win over `absent`.
    return this._permissions.has(name) ? !!this._permissions.get(name) : absent;
  }

  /** Replaces all flags with those of a session answer. */
  parse(features: Features | null | undefined): void {
    // Without an answer, the flags from the settings are all that remains after this.
    this._permissions.clear();
    for (const [list, prefix] of PREFIXES) {
      for (const name of features?.[list] ?? []) this._permissions.set(prefix + name, true);
    }
    // Must follow the lists, so that an override replaces the value from the session. The record
    // below then contains the overrides too.
    this.parseClientPermissions();
    AppSettings.setRecord(KEY, JSON.stringify(Object.fromEntries(this._permissions)));
    this.log('web');
    this.updateDataService();
  }

  /** Writes every flag to the data tree. Computed flags get their current value. */
  updateDataService(): void {
    // Flags that the new answer lacks would otherwise keep their old value in the tree, since the
    // loops below only write the names that exist now.
    DataService.clearData(DataRootPermission);
    for (const [name, value] of this._permissions) DataService.setData(DataRoot.PERMISSION + name, value);
    for (const [name, rule] of ARTIFICIAL) {
      // The rule runs once here. What it depends on can change later without an update of the
      // tree.
      DataService.setData(DataRoot.PERMISSION + ARTIFICIAL_PREFIX + name, rule());
    }
  }

  /** Adds the flags that the settings file overrides. */
  parseClientPermissions(): void {
    for (const node of XPath.getChildren(AppSettings.node(PermanentSettings.PERMISSIONS))) {
      // The flag name comes from the "name" attribute, so the element name of the child doesn't
      // matter. No prefix is added: the settings must give the full name.
      this._permissions.set(XPath.string(node, '@name'), XPath.boolean(node, '@value'));
    }
  }

  toString(): string {
    return '[- ClientPermissions -]';
  }

  /** Restores the flags of the last session. They apply until the next answer. */
  private restore(): void {
    if (AppSettings.exists(KEY)) {
      try {
        // The record can also be the text "null", which then counts as an empty list of flags.
        const record = JSON.parse(AppSettings.string(KEY)) as Record<string, unknown> | null;
        for (const [name, value] of Object.entries(record ?? {})) this._permissions.set(name, value);
      } catch {
        // A record that can't be parsed counts as no record, so the start goes on with the
        // overrides alone.
        this._permissions.clear();
      }
    }
    // The settings of this start win over the saved flags, including overrides that were saved
    // with them.
    this.parseClientPermissions();
    this.updateDataService();
    this.log('storage');
  }

  private log(source: string): void {
    const flags = Object.fromEntries(this._permissions);
    QVLog.info(StringUtils.blockComments(`[${source}][session] Client Permissions`, flags), this);
  }
}

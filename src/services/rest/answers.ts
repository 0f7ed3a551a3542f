// Requests to the operator's web services, and their answers.
import type { Features } from '../../data/ClientPermissions';
import type {
  CurrencyRates,
  NumberFormatRule,
  WalletFormatRules,
  WalletInfo,
} from '../../format/money/ClientCurrency';
import type { PopupWindowType } from '../../net/vocabulary/web/PopupWindowType';
import type { GeoLocation } from '../containers';

export interface LoginRequest {
  username?: string;
  password?: string;
  /** One-time code from the web login page. It replaces name and password. */
  otp?: string;
  bbToken?: string;
  /** The device token. */
  dt?: string;
  captcha?: { readonly answer: string; readonly hash: string };
  nickname?: string;
  twoFaCode?: string;
}

export interface PasswordChange {
  readonly username: string | undefined;
  readonly password: string | undefined;
  readonly newPassword: string;
  readonly newPasswordConfirm: string;
}

export interface Channel {
  readonly name: string;
  readonly connectionURI: string;
  readonly pingInterval: number;
}

/** One of the operator's web pages, and how it opens. */
export interface PopupWindow {
  id: string;
  /** All addresses of the page start with this. */
  url?: string;
  supportedIframe?: boolean;
  frame?: PopupWindowType;
  [other: string]: unknown;
}

export interface SiteInfo {
  readonly face?: string;
  readonly name?: string;
  readonly [other: string]: unknown;
}

export interface Languages {
  readonly selected: string;
  readonly items: readonly { readonly code: string }[];
}

export interface ClientUpdateInfo {
  readonly version: string;
  readonly [other: string]: unknown;
}

export type NewsItem = Readonly<Record<string, unknown>>;

/** Answer to the start-up call, to the login and to a change of the password. */
export interface SessionAnswer {
  readonly sid?: string;
  readonly channels?: readonly Channel[];
  readonly tokenRefreshInterval?: number;
  readonly playerInfo?: { readonly shortId?: string | number };
  readonly p2pTransferDisabled?: boolean;
  readonly preAuthUrl?: string;
  readonly modes?: readonly string[];
  readonly deviceToken?: string;
  readonly features?: Features;
  readonly popUpWindows?: readonly Partial<PopupWindow>[];
  readonly walletInfo?: WalletInfo;
  readonly formatRules?: {
    readonly walletFormatRules?: WalletFormatRules;
    readonly numberFormatRule?: NumberFormatRule;
  };
  readonly currencyRates?: CurrencyRates;
  readonly languages?: Languages;
  readonly geoLocation?: GeoLocation;
  readonly siteInfo?: SiteInfo;
  readonly clientUpdateInfo?: ClientUpdateInfo;
  readonly popUpNews?: unknown;
}

export interface IssueReport {
  readonly report: Blob;
  readonly description: string;
  readonly version: string;
  readonly smtpRecipient?: string | undefined;
}

import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

/** The options for a clan's tables of one game. */
export class ClanTableTemplate {
  /** Each entry is "low/high". */
  readonly stakes: readonly string[];
  readonly ante: readonly number[];
  readonly buyIn: { readonly min: number; readonly max: number };
  readonly seats: readonly number[];
  readonly limit: readonly string[];
  /** Each entry is "time to act/first time bank/added time bank", in seconds. */
  readonly speed: readonly string[];
  /** In hours. */
  readonly expiration: readonly number[];
  readonly password: boolean;

  constructor(node: INode) {
    const list = (name: string) =>
      XPath.string(node, name)
        .split(',')
        .map(value => value.trim())
        .filter(Boolean);
    const [min = 0, max = 0] = XPath.string(node, 'BuyIn').split('-').map(Number);
    this.stakes = list('Stakes');
    this.ante = list('Ante').map(Number);
    this.buyIn = { min, max };
    this.seats = list('Seats').map(Number);
    this.limit = list('LimitType');
    this.speed = list('GameSpeed');
    this.expiration = list('ExpirationHours').map(Number);
    this.password = XPath.boolean(node, 'PasswordProtection');
  }
}

/** By game type. */
export type TableTemplates = Readonly<Record<string, ClanTableTemplate>>;

/** A table that a manager has configured from a template. */
export interface TableOrder {
  name: string;
  gameType: string;
  limitType?: string;
  stakes: string;
  ante?: number;
  minBuyIn: number;
  maxBuyIn: number;
  speed: string;
  seats?: number;
  expiration?: number;
  password?: string;
}

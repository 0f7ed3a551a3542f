import { CurrencyModeTypes } from './CurrencyModeTypes';

/** Data of a wallet from the web session. */
export interface WalletRecord {
  readonly protocolName: string;
  readonly currencyCode?: string;
  readonly internal?: boolean;
  readonly points?: boolean;
  readonly trial?: boolean;
  readonly external?: boolean;
}

/** Display rules for the amounts in one pocket of a wallet. */
export interface PocketFormat {
  readonly symbol: string;
  readonly name?: string;
  readonly shortName?: string;
  readonly suffix?: string | null;
  readonly spaceRequired?: boolean;
  readonly symbolPrecedesAmount?: boolean;
}

export type PocketFormats = Readonly<Record<string, Partial<PocketFormat>>>;

const POCKET_BONUS = 'BONUS';

/** Account of the player or pseudo account, with its display rules. */
export class Wallet {
  readonly formats: ReadonlyMap<string, PocketFormat>;
  private _hidden: boolean | undefined;
  private _preferred: boolean | undefined;

  constructor(
    private readonly _record: WalletRecord,
    formats: PocketFormats | undefined,
    readonly face: boolean,
  ) {
    const map = new Map<string, PocketFormat>();
    for (const [pocket, format] of Object.entries(formats ?? {})) {
      map.set(pocket, { ...format, symbol: format.symbol || '' });
    }
    const bonus = map.get(POCKET_BONUS);
    if (bonus && !map.has(CurrencyModeTypes.POCKET_BM)) map.set(CurrencyModeTypes.POCKET_BM, bonus);
    this.formats = map;
  }

  /** Name of the wallet in the whole client. */
  get code(): string {
    return this._record.protocolName;
  }

  get currency(): string | undefined {
    return this._record.currencyCode;
  }

  get internal(): boolean {
    return !!this._record.internal;
  }

  get points(): boolean {
    return !!this._record.points;
  }

  /** True for play money and pseudo wallets. */
  get trial(): boolean {
    return !!this._record.trial;
  }

  get external(): boolean {
    return !!this._record.external;
  }

  get symbol(): string | undefined {
    return this.cash?.symbol;
  }

  get name(): string | undefined {
    return this.cash?.name;
  }

  get shortName(): string | undefined {
    return this.cash?.shortName;
  }

  get space(): boolean | undefined {
    return this.cash?.spaceRequired;
  }

  /** Undefined until the first player information arrives. */
  get hidden(): boolean | undefined {
    return this._hidden;
  }

  get preferred(): boolean | undefined {
    return this._preferred;
  }

  setBalanceState(hidden: boolean | undefined, preferred: boolean | undefined): void {
    this._hidden = hidden;
    this._preferred = preferred;
  }

  toString(): string {
    return `[Wallet: code="${this.code}" shortName="${this.shortName ?? ''}" symbol="${this.symbol ?? ''}"]`;
  }

  private get cash(): PocketFormat | undefined {
    return this.formats.get(CurrencyModeTypes.POCKET_CASH);
  }
}

/*
 * Turns the server's offers into one list of choices per form step. A caller first passes the
 * settings, then goes through the steps in order, filling a list and storing the value picked from
 * it. Each fill keeps the offers that match the stored earlier choices, joins their values and
 * drops duplicates. The controller doesn't pick defaults or refill later lists itself, so the
 * caller must do both after a change.
 */
import { AppSettings } from '../../core/settings/AppSettings';
import { Screening } from '../../core/xml/Screening';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { ClientCurrency } from '../../format/money/ClientCurrency';
import { CurrencyModeTypes } from '../../format/money/CurrencyModeTypes';
import type { Parsed } from '../../net/parsers/fields';
import { getPrivateTableSettings } from '../../net/parsers/lobby/LobbyDataParser.answers';
import { factsOf } from '../../net/vocabulary/tables/GameTypes';
import { SupportedGames } from '../../sessions/games/SupportedGames';

export type PrivateTableSettings = Parsed<typeof getPrivateTableSettings>;
type Offer = PrivateTableSettings['gameSetting'][number];
/**
 * Fields whose comma-separated text sits in a property of the same name, as in
 * `offer.stakes.stakes`. The game type is plain text on the offer, so it isn't one of them.
 */
type Field = 'moneyType' | 'limitType' | 'stakes' | 'ante' | 'seats' | 'actionTimeout';

/** Choices of the form. Each depends on the ones before it. */
export const STEPS = ['moneyType', 'gameType', 'limitType', 'stakes', 'seats', 'actionTimeout'] as const;
export type Step = (typeof STEPS)[number];

/**
 * `data` is the raw value, used for matching offers, and `labelFormat` is the markup shown for it.
 */
export interface Choice {
  readonly data: string;
  readonly labelFormat: string;
}

export interface GameChoice extends Choice {
  readonly enabledWithPass: boolean;
  readonly enabledWithoutPass: boolean;
  readonly disconnectionProtection: boolean | undefined;
  readonly walletVisible: boolean;
}

export interface Choices<T extends Choice = Choice> {
  readonly visible: boolean;
  readonly data: T[];
}

const { PLAYMONEY } = CurrencyModeTypes;
/** Means all wallets with real money. */
const CASH = 'CASH';

const has = (permission: string) => ClientPermissions.checkPermission(permission);
/**
 * Drops spaces and empty parts, so "2/4, 5/10" gives two values and a missing text gives an empty
 * list.
 */
const split = (text = '') => text.replaceAll(' ', '').split(',').filter(Boolean);
const valuesOf = (offer: Offer, field: Field | 'gameType') =>
  split(field === 'gameType' ? offer.gameType : (offer[field] as Partial<Record<Field, string>>)[field]);
/**
 * Keeps the first choice with a given `data`, so the order of the offers decides whose label and
 * rules survive.
 */
const unique = <T extends Choice>(all: T[]) =>
  all.filter((choice, at) => all.findIndex(({ data }) => data === choice.data) === at);
const plain = (text: string) => Screening.convertRawString(text);

/**
 * Creates the lists in the form for a private table, from the server's offers and the player's earlier
 * choices.
 */
export class CreatePrivateTableController {
  private _offers: readonly Offer[] = [];
  private _form: Partial<Record<Step, string>> = {};

  /**
   * Clears the choices too, because they were made from the previous offers.
   */
  setGameSettings({ gameSetting }: PrivateTableSettings): void {
    this._offers = gameSetting;
    this._form = {};
  }

  /**
   * Stores the value without checking that it is offered, and leaves later choices as they were.
   */
  setFormState(step: Step, value: string): void {
    this._form[step] = value;
  }

  /** True if the chosen game uses an ante. The list of stakes then contains antes. */
  get forAnte(): boolean {
    return !!factsOf(this._form.gameType).ante;
  }

  fill(step: Step): Choices {
    const wallet = this._form.moneyType;
    switch (step) {
      case 'moneyType':
        return this.fillWallets();
      case 'gameType':
        return this.fillGameType();
      case 'limitType':
        return this.collect(step, limit => `{locale|STR_${limit}}`);
      case 'stakes':
        return this.collect(step, stakes =>
          this.forAnte
            ? `{currency|${stakes}|${wallet}|display=none}`
            : `{currencyStacks|${stakes}|/|${wallet}|display=none}`,
        );
      case 'seats':
        return this.collect(step, seats => seats);
      case 'actionTimeout':
        // The label comes from the position within one offer, not from the value: the third speed
        // gets STR_30000.
        return this.collect(step, (_, at) => `{locale|STR_${10_000 * (at + 1)}}`);
    }
  }

  /** Returns the wallets in the client's order, with play money last. */
  private fillWallets(): Choices {
    const currencies = ClientCurrency.instance;
    const known = currencies.wallets.map(({ code }) => code);
    // This permission replaces the offered wallets. If play money is also removed below, the list
    // ends up empty.
    let codes = has(Permissions.PLAY_MONEY_ONLY)
      ? [PLAYMONEY]
      : [...new Set(this._offers.flatMap(offer => valuesOf(offer, 'moneyType')))];
    if (has(Permissions.REAL_MONEY_ONLY) || has(Permissions.ORVANE_FEATURES_TOKENS))
      codes = codes.filter(code => code !== PLAYMONEY);
    const real = currencies.wallets.filter(({ points, trial }) => !points && !trial).map(({ code }) => code);
    const valid = (code: string) => currencies.isWalletValid(code);
    // CASH is replaced by every real wallet. A wallet that an offer also names can then occur
    // twice, which `unique` corrects at the end. Without CASH, the wallets must be valid, except
    // when play money is the sole one.
    if (codes.includes(CASH)) codes = [...codes.filter(code => code !== CASH), ...real];
    else if (codes.length > 1 || !codes.includes(PLAYMONEY)) codes = codes.filter(valid);
    // Play money gets a place after all known wallets: with two known ones at 0 and 1, it gets 2.
    // A code the client doesn't know takes the place of the preferred wallet.
    const place = (code: string) =>
      code === PLAYMONEY
        ? known.length
        : known.indexOf(known.includes(code) ? code : (currencies.preferredWallet?.code ?? ''));
    const named = AppSettings.boolean('settingCarpetColor');
    const data = codes
      .toSorted((a, b) => place(a) - place(b))
      .map(code => ({
        data: code,
        labelFormat: `{wallet|${plain(code)}|shortName}`,
        ...(named && { label: currencies.nameByCode(code) }),
      }));
    return { visible: true, data: unique(data) };
  }

  /** The first offer of a game sets its password rules. */
  private fillGameType(): Choices<GameChoice> {
    const data = this.offersBefore('gameType').flatMap(offer => {
      // An offer without this field allows tables both with and without a password.
      const passwords = offer.passwordProtection ?? 'true, false';
      return split(offer.gameType)
        .filter(game => SupportedGames.instance.isGameSupported(game))
        .map(game => ({
          data: game,
          labelFormat: `{locale|STR_${game}}`,
          enabledWithPass: passwords.includes('true'),
          enabledWithoutPass: passwords.includes('false'),
          disconnectionProtection: offer.disconnectionProtection,
          walletVisible: offer.moneyType.visible ?? true,
        }));
    });
    return { visible: true, data: unique(data) };
  }

  /**
   * Joins one field's values from all matching offers. Positions restart at 0 for each offer. The
   * last matching offer decides the visibility, and the list is visible if that offer says nothing
   * or if none match.
   */
  private collect(step: Step & Field, label: (value: string, at: number) => string): Choices {
    const field = this.fieldOf(step);
    const offers = this.offersBefore(step);
    const data = offers.flatMap(offer =>
      valuesOf(offer, field).map((value, at) => ({ data: value, labelFormat: label(plain(value), at) })),
    );
    return { visible: offers.at(-1)?.[field].visible ?? true, data: unique(data) };
  }

  /** Returns the offers that match all choices before a step. */
  private offersBefore(step: Step): Offer[] {
    // For the first step there is nothing to compare, so all offers pass.
    return this._offers.filter(offer =>
      STEPS.slice(0, STEPS.indexOf(step)).every(earlier => {
        // An offer for CASH matches any chosen wallet but play money. With USD, an offer for
        // "PLAYMONEY, CASH" passes although it doesn't name USD.
        const [values, chosen] = [valuesOf(offer, this.fieldOf(earlier)), this._form[earlier] ?? ''];
        return (
          values.includes(chosen) ||
          (earlier === 'moneyType' && chosen !== PLAYMONEY && values.includes(CASH))
        );
      }),
    );
  }

  /**
   * Reads the stored game, so the game must be set before stakes are filled or compared. For an
   * ante game, the later steps compare the chosen stake with the antes.
   */
  private fieldOf<S extends Step>(step: S): S | 'ante' {
    return step === 'stakes' && this.forAnte ? 'ante' : step;
  }
}

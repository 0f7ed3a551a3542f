// Payment methods and prices for entries, rebuys and add-ons.
import { BigMath } from '../../core/math/BigMath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { KnockoutTypes } from '../../net/vocabulary/tournaments/KnockoutTypes';
import { TournamentRegistrationTypes as Types } from '../../net/vocabulary/tournaments/TournamentRegistrationTypes';
import type { TargetBalance } from '../../sessions/balance/TargetBalance';
import { paysRebuys } from '../../sessions/table/state/tournamentRecords';
import type { GameDetails } from '../contracts/tableInfo';

export interface PaymentOption {
  readonly type: string;
  /** Price of one entry or rebuy, and the player's balance, both in the unit of this payment method. */
  readonly value: number;
  readonly available: number;
  readonly mode: string;
  readonly bm?: number;
  /** Amount that would be converted from another wallet. */
  readonly autoConversion?: TargetBalance['source'] | null;
  /** Period and remaining amount of the limit for exchanging comp points. */
  readonly cpExchangePeriod?: unknown;
  readonly cpExchangeLimit?: unknown;
}

export interface RebuyOption extends PaymentOption {
  readonly enabled: boolean;
  readonly action: string;
}

export const mayPayWithPoints = (): boolean =>
  ClientPermissions.checkPermission(Permissions.USER_PERMISSION_EXCHANGE_CP_TO_TOURNAMENT_BUYIN);

export const costOf = ({ value }: Pick<PaymentOption, 'value'>, entries: number): number =>
  BigMath.multiply(value, entries);

export const hasEnough = (option: Pick<PaymentOption, 'value' | 'available'>, entries: number): boolean =>
  option.available >= costOf(option, entries);

/** Returns the remaining limit for exchanging comp points. Infinity if there is none. */
export const limitOf = ({
  type,
  cpExchangePeriod,
  cpExchangeLimit,
}: Omit<PaymentOption, 'autoConversion'>): number =>
  type === Types.COMP_POINTS && cpExchangePeriod ? Number(cpExchangeLimit) : Infinity;

export const canPay = (option: Omit<PaymentOption, 'autoConversion'>, entries: number): boolean =>
  hasEnough(option, entries) && limitOf(option) > costOf(option, entries);

/**
 * Returns the offer for more chips. With `busted`, the player has no chips left, and also pays a new bounty
 * if each rebuy has one.
 */
export function rebuyOffer(details: GameDetails, balance: TargetBalance, isAddon: boolean, busted: boolean) {
  const { tiStatus, real, mode = '' } = details;
  const tiRebuy = details.tiRebuy ?? details.lastRebuy;
  const { cost = 0, cpCost = 0, chips = 0, count = 0 } = (isAddon ? details.tiAddon : tiRebuy) ?? {};
  let prices = { single: [cost, cpCost], double: [tiRebuy?.costX2 ?? 0, tiRebuy?.cpCostX2 ?? 0] };
  if (busted && tiRebuy && details.knockoutType === KnockoutTypes.KNOCKOUT_MULTIPLE) {
    const withFees = (price: number, points: number) =>
      [BigMath.sum(price, details.bountyJpFee, details.knockoutFee), points].map(amount =>
        BigMath.round(amount, 2),
      );
    prices = {
      single: withFees(cost, tiRebuy.cpFullCost),
      double: withFees(tiRebuy.costX2, tiRebuy.cpFullCostX2),
    };
  }
  const withTournamentMoney = ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_TOURNAMENT_MONEY);
  const ways = [
    { type: Types.BALANCE, suffix: '', open: true, available: balance.total },
    { type: Types.TOURNAMENT_MONEY, suffix: 'TM', open: real && withTournamentMoney, available: balance.tm },
    {
      type: Types.COMP_POINTS,
      suffix: 'CP',
      open: real && mayPayWithPoints(),
      available: BigMath.floor(balance.cp, 2),
    },
  ].filter(({ type, open }) => open && paysRebuys(type, tiStatus.rebuy?.types));
  const options = ([money = 0, points = 0]: number[], action: string): RebuyOption[] =>
    ways.map(({ type, suffix, available }) => {
      const value = type === Types.COMP_POINTS ? points : money;
      const sources = type === Types.BALANCE && { bm: balance.bm, autoConversion: balance.source };
      return {
        type,
        value,
        available,
        mode,
        enabled: available >= value,
        action: action + suffix,
        ...sources,
      };
    });
  return {
    chips,
    /** -1 means no limit. */
    count,
    single: options(prices.single, 'rebuy'),
    double: options(prices.double, 'rebuy2x'),
    mayDouble: busted && (count > 1 || count === -1) && !tiStatus.rebuy?.rebuyForAllIn && ways.length > 0,
  };
}

export type RebuyOffer = ReturnType<typeof rebuyOffer>;

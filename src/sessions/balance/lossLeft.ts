interface LossLimit {
  readonly wallet: string;
  readonly lossAmountLeft: number;
}

/** True if the limit applies to this wallet. The server checks limits in other wallets. */
export const isLimitOf = (limits: LossLimit, wallet: string): boolean =>
  !limits.wallet || limits.wallet === wallet;

/** Returns how much the player may still lose from this wallet. */
export const lossLeft = (limits: LossLimit | undefined, wallet: string): number | undefined =>
  limits && isLimitOf(limits, wallet) ? limits.lossAmountLeft : undefined;

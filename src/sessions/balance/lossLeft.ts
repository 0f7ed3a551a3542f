interface LossLimit {
  readonly wallet: string;
  readonly lossAmountLeft: number;
}

/** A limit counted in another wallet leaves this one's to the server. */
export const isLimitOf = (limits: LossLimit, wallet: string): boolean =>
  !limits.wallet || limits.wallet === wallet;

/** What the player may still lose of a wallet's money. */
export const lossLeft = (limits: LossLimit | undefined, wallet: string): number | undefined =>
  limits && isLimitOf(limits, wallet) ? limits.lossAmountLeft : undefined;

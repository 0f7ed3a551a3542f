interface LossLimit {
  readonly wallet: string;
  readonly lossAmountLeft: number;
}

/** What the player may still lose of a wallet's money. A limit counted in another wallet leaves that to the server. */
export const lossLeft = (limits: LossLimit | undefined, wallet: string): number | undefined =>
  limits?.wallet && limits.wallet !== wallet ? undefined : limits?.lossAmountLeft;

declare module 'pokersolver' {
  export interface SolvedCard {
    /** "2" to "9", "T", "J", "Q", "K", "A"; "1" is an ace at the low end of a straight. */
    value: string;
    suit: string;
    /** 1 for a two up to 13 for an ace; 0 for an ace at the low end of a straight. */
    rank: number;
  }
  export interface SolvedHand {
    name: string;
    rank: number;
    cards: SolvedCard[];
  }
  const solver: { Hand: { solve(cards: string[]): SolvedHand } };
  export default solver;
}

/*
 * Picks the hand class by the engine named in the setup's rules, so callers need to know only the
 * common `Hand` type.
 */
import { DrawHand } from './DrawHand';
import type { HandSetup } from './events';
import type { Hand } from './Hand';
import { PokerHand } from './PokerHand';
import { SekaHand } from './SekaHand';
import { TeenPattiHand } from './TeenPattiHand';

const ENGINES = { flop: PokerHand, draw: DrawHand, teenPatti: TeenPattiHand, seka: SekaHand };

export const createHand = (setup: HandSetup): Hand => new ENGINES[setup.rules.engine](setup);

/*
 * Turns a mood, won or lost, into one ready XML message from a house player. All variants are
 * built first and one is picked at the end.
 */
import type { Random } from '../Random';
import { escape, xml } from '../xml';

/** Reactions of house players to a large pot: a chat message, an emoji or a throw at the opponent. */
const MOODS = {
  won: {
    lines: ['ty', 'Finally!', 'That was close', 'I had it all the way', 'Sorry, lucky card'],
    smiles: ['sunglasses', 'laughing', 'wink', 'smirk', 'smiley'],
    things: ['beer', 'firework'],
  },
  lost: {
    lines: ['nh', 'Well played', 'Of course…', 'Not again', 'I knew it and still called'],
    smiles: ['cry', 'angry', 'grimacing', 'dizzy_face', 'open_mouth'],
    things: ['tomato', 'thumb_up'],
  },
};

export function chatter(
  mood: keyof typeof MOODS,
  sender: string,
  seat: number,
  other: number,
  random: Random,
): string {
  const { lines, smiles, things } = MOODS[mood];
  // The text, the emoji and the item are all drawn before the final pick, so a call makes four
  // picks whatever it returns. Changing that shifts every later value of a seeded generator.
  const line = xml('ChatMessage', { sender, level: 'PLAYER', seat }, escape(random.pick(lines)));
  const smile = xml('SendEmoji', { sender: seat, emoji: random.pick(smiles) });
  // Double entries are weights: of five chances, two are chat, two emoji and one a throw.
  return random.pick([
    line,
    line,
    smile,
    smile,
    xml('Throw', { item: random.pick(things), from: seat, to: other }),
  ]);
}

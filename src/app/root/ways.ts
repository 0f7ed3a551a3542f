/**
 * Where the player is on his way to while something still keeps him. There is one way at a time: a new one takes its place, and a
 * log-out ends it.
 *
 * - `led`: to a table that has come by itself, once the lobby is there, and he has done with what he pays or answers.
 * - `awaited`: to the table that he has asked for, once one opens.
 * - `asked`: to the lobby, once it answers: on a silent line he would lose his turn for it.
 * - `later`: to the lobby or another table, once the line is back; the lobby's answer may come after all.
 * - `coming`: to the lobby, whose page is on its way in.
 * - `after`: to the lobby, once the turn is over for which he has stayed.
 * - `question`: back to what he did before he gave up on the line, once that is back.
 * - `out`: to the question before a log-out, once the page is there that asks it.
 */
export type Way = keyof typeof WAYS;

/**
 * `call`: a table that waits for the player comes to the front. `choice`: another one does. `look`: it is time to ask again whether
 * he is still kept. `reply`: he has answered a dialog. `page`: another page has come.
 */
export type WayEvent = 'answer' | 'call' | 'choice' | 'line' | 'look' | 'page' | 'reply' | 'table' | 'touch';

/** An event that a way doesn't name changes nothing. */
export const WAYS = {
  led: { look: 'goesOn', page: 'goesOn' },
  awaited: { table: 'goesOn' },
  asked: { answer: 'goesOn', call: 'goesOn', choice: 'ends', page: 'ends' },
  later: { answer: 'goesOn', line: 'goesOn', call: 'goesOn', choice: 'ends', page: 'ends', touch: 'ends' },
  coming: { page: 'goesOn' },
  after: { look: 'goesOn', choice: 'ends', page: 'ends' },
  question: { line: 'goesOn', page: 'ends', reply: 'ends' },
  out: { page: 'goesOn' },
} as const satisfies Record<string, Partial<Record<WayEvent, 'goesOn' | 'ends'>>>;

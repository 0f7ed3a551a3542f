import type { Element } from '../xml';

/** Answers a request: with elements to send, or with nothing when it has sent them itself. */
export type AnswerOf<S> = (session: S, request: Element) => string | string[] | void;
export type Answers<S> = Readonly<Record<string, AnswerOf<S>>>;

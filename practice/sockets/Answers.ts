import type { Element } from '../xml';

/** Handles a request. Returns the elements to send, or nothing if it has already sent them. */
export type AnswerOf<S> = (session: S, request: Element) => string | string[] | void;
export type Answers<S> = Readonly<Record<string, AnswerOf<S>>>;

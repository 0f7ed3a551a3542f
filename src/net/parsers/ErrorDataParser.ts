/*
 * Turns an error element into a flat record of texts. `code` and `description` are set even for a
 * `null` node, as empty texts, while the other fields appear only if their child element exists.
 */
import { optional, type Parsed, record, text, texts } from './fields';

const parseError = record({
  ...texts('code'),
  /** May contain markup, but no templates. */
  description: text('@description!#$'),
  denialMessage: optional.text('DenialMessage'),
  nextTable: optional.text('NextTable'),
  nextEntry: optional.text('NextEntry'),
  buddy: optional.label('Buddy'),
  reason: optional.text('Reason'),
  details: optional.text('Details'),
  message: optional.text('Message'),
  adminMessage: optional.text('AdminMessage'),
  id: optional.text('Id'),
});

export type ErrorRecord = Parsed<typeof parseError>;

/** Parses the server's errors and refusals. */
export const ErrorDataParser = { parseError };

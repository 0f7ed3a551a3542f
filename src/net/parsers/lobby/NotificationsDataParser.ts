import { booleans, optional, type Parsed, record, texts } from '../fields';

const parseLink = record(texts('address', 'text'));
const parsePicture = record(texts('clientFileId'));
const parseIcon = parsePicture;

const parseNotificationMessage = record({
  ...texts('id'),
  ...booleans('isMissionAward'),
  /** True if the server wants a report when the player has seen the message. */
  ...optional.booleans('sendReport'),
  Text: optional.text('Text'),
  Link: optional.child('Link', parseLink),
  Picture: optional.child('Picture', parsePicture),
  Icon: optional.children('Icon', parseIcon),
});
export type NotificationMessage = Parsed<typeof parseNotificationMessage>;

/** Parses messages that are shown inside the client. */
export const NotificationsDataParser = { parseNotificationMessage, parseLink, parsePicture, parseIcon };

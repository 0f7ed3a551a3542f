import { booleans, optional, type Parsed, record, texts } from '../fields';

const parseLink = record(texts('address', 'text'));
const parsePicture = record(texts('clientFileId'));
const parseIcon = parsePicture;

const parseNotificationMessage = record({
  ...texts('id'),
  ...booleans('isMissionAward'),
  /** Whether the server wants to know that the player has seen it. */
  ...optional.booleans('sendReport'),
  Text: optional.text('Text'),
  Link: optional.child('Link', parseLink),
  Picture: optional.child('Picture', parsePicture),
  Icon: optional.children('Icon', parseIcon),
});
export type NotificationMessage = Parsed<typeof parseNotificationMessage>;

/** Reads messages that are shown inside the client. */
export const NotificationsDataParser = { parseNotificationMessage, parseLink, parsePicture, parseIcon };

import { ChatMessagesList } from './ChatMessagesList';
import { MobileTableChat } from './MobileTableChat';
import { TableChatCellMobile } from './TableChatCellMobile';

/** Classes that configurations create by name. */
export const chatClasses = { ChatMessagesList, MobileTableChat, TableChatCellMobile };

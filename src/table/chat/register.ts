import { ChatMessagesList } from './ChatMessagesList';
import { MobileTableChat } from './MobileTableChat';
import { TableChatCellMobile } from './TableChatCellMobile';

/** What configurations make by name. */
export const chatClasses = { ChatMessagesList, MobileTableChat, TableChatCellMobile };

import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { ChatMessageLevel } from '../../sessions/table/chatlog/chatTexts';

export type LevelFilter = Readonly<Partial<Record<ChatMessageLevel, boolean>>>;

const SECTION = /\{\{([#^])(\w+)\}\}(.*?)\{\{\/\2\}\}/gs;

const AUTHOR = '|levelPlayerAuthor}';

/** What the views of a chat have in common. */
export class ChatSupport {
  /** A level that is not named is always shown. */
  static getMessageSettings(): LevelFilter {
    return {
      [ChatMessageLevel.INFO]: true,
      [ChatMessageLevel.DEALER]: AppSettings.boolean(PokerSettings.CHAT_SHOW_DEALER_MESSAGES),
      [ChatMessageLevel.PLAYER]: AppSettings.boolean(PokerSettings.CHAT_SHOW_PLAYER_MESSAGES),
      [ChatMessageLevel.SUMMARY]: AppSettings.boolean(PokerSettings.CHAT_SHOW_SUMMARY),
      [ChatMessageLevel.ETCH]: AppSettings.boolean(PokerSettings.CHAT_DRAW_HAND_ETCHES),
    };
  }

  /**
   * The line with all its sections off, and the player's own name in a format of its own. Not left to the template
   * library, which would keep every line it has seen.
   */
  static plain<T extends { simpleText: string; me?: boolean }>(line: T): T {
    const simpleText = line.simpleText.replace(SECTION, (_all, kind, _flag, text) =>
      kind === '^' ? text : '',
    );
    return { ...line, simpleText: line.me ? simpleText.replace(AUTHOR, '|levelPlayerMe}') : simpleText };
  }
}

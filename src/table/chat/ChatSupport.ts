import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { ChatMessageLevel } from '../../sessions/table/chatlog/chatTexts';

export type LevelFilter = Readonly<Partial<Record<ChatMessageLevel, boolean>>>;

const SECTION = /\{\{([#^])(\w+)\}\}(.*?)\{\{\/\2\}\}/gs;

const AUTHOR = '|levelPlayerAuthor}';

/** Common functions for chat views. */
export class ChatSupport {
  /** Returns which levels are visible. Levels without an entry are always visible. */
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
   * Removes optional sections from a message and changes the format of the player's own name. Doesn't use the
   * template library, because this would cache every message.
   */
  static plain<T extends { simpleText: string; me?: boolean }>(line: T): T {
    const simpleText = line.simpleText.replace(SECTION, (_all, kind, _flag, text) =>
      kind === '^' ? text : '',
    );
    return { ...line, simpleText: line.me ? simpleText.replace(AUTHOR, '|levelPlayerMe}') : simpleText };
  }
}

import { StringUtils } from '../../core/utils/StringUtils';

const SMILES = `slightly_smiling_face wink smiley laughing smile blush heart_eyes kissing stuck_out_tongue smirk
  sunglasses disguised_face open_mouth dizzy_face neutral_face grimacing worried frowning_face cry angry`;

const skinOf = (smile: string) =>
  `smile${smile
    .split('_')
    .map(word => StringUtils.upperFirst(word))
    .join('')}`;

/** Codes that are shown as pictures in texts, and the emojis that players can send. */
export class EmojiSupport {
  static readonly CARDS_REGEXP = /\b(?:seka9c|[2-9AKQJT][dhcs]|Joker[01]?(?:[2-9AKQJT][dhcs])?)\b/gm;
  static readonly SERVICE_SMILES_MOBILE_REGEXP = /\((?:mark|balance)\)/gm;
  static readonly STATUS_SMILES_MOBILE_REGEXP =
    /\((?:place|time|latereg|person|prize|rebuy|addon|break|firstplace|secondplace|thirdplace)\)/gm;

  static readonly SUITS: Readonly<Record<string, string>> = { s: '♠', h: '♥', d: '♦', c: '♣' };

  /** Maps the server's names to skins: "heart_eyes" to "smileHeartEyes". */
  static readonly USER_SMILES: Readonly<Record<string, string>> = Object.fromEntries(
    SMILES.split(/\s+/).map(smile => [smile, skinOf(smile)]),
  );

  /** Returns the emoji skin if the whole message is an emoji name. */
  static checkEmoji(message: string): string | null {
    const name = message.trim();
    return Object.hasOwn(EmojiSupport.USER_SMILES, name) ? EmojiSupport.USER_SMILES[name]! : null;
  }
}

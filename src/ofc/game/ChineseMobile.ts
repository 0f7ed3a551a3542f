import { ChineseGame } from './ChineseGame';

/** The open-face table as phones and tablets show it. */
export class ChineseMobile extends ChineseGame {}

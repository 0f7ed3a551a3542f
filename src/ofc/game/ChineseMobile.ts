import { ChineseGame } from './ChineseGame';

/** Open-face table for phones and tablets. */
export class ChineseMobile extends ChineseGame {}

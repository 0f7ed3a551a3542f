import type { BLEND_MODES } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';

/** The blend modes that configurations may name, in the order of their numbers. */
const NAMES = ['NORMAL', 'ADD', 'MULTIPLY', 'SCREEN', 'OVERLAY'] as const;

export class SupportedBlendModes {
  static readonly SUPPORTED_BLEND_MODES = NAMES;
  static readonly NORMAL = 'NORMAL';
  static readonly ADD = 'ADD';
  static readonly MULTIPLY = 'MULTIPLY';
  static readonly SCREEN = 'SCREEN';
  static readonly OVERLAY = 'OVERLAY';

  /** The renderer's mode for a name or a number; an unknown one is logged and drawn normally. */
  static getBlendMode(value: string | number): BLEND_MODES {
    const number = Number(value);
    const name = Number.isNaN(number) ? NAMES.find(name => name === value) : NAMES[number];
    if (name) return name.toLowerCase() as BLEND_MODES;
    const message = Number.isNaN(number)
      ? `Arrived unsupported blendMode == ${value}, so return NORMAL blendMode as default`
      : `Arrived blendMode in numeric format ${value} . Use text instead!`;
    QVLog.error(message, SupportedBlendModes);
    return SupportedBlendModes.getDefaultBlendMode();
  }

  static getDefaultBlendMode(): BLEND_MODES {
    return 'normal';
  }
}

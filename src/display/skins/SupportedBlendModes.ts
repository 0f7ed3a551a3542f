import type { BLEND_MODES } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';

/** Blend modes that configurations may use, in the order of their numbers. */
const NAMES = ['NORMAL', 'ADD', 'MULTIPLY', 'SCREEN', 'OVERLAY'] as const;

export class SupportedBlendModes {
  static readonly SUPPORTED_BLEND_MODES = NAMES;
  static readonly NORMAL = 'NORMAL';
  static readonly ADD = 'ADD';
  static readonly MULTIPLY = 'MULTIPLY';
  static readonly SCREEN = 'SCREEN';
  static readonly OVERLAY = 'OVERLAY';

  /**
   * Returns the renderer's blend mode for a name or a number. Logs an error and returns the normal mode if it
   * is unknown.
   */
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

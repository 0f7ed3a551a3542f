/*
 * Reads the effect name from a config node and builds the matching switcher from the same node. A
 * missing config or any other name throws, so callers never get an empty result.
 */
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { BubbleStateSwitcher } from './BubbleStateSwitcher';

/** Creates the press effect that a style names. */
export class AnimationStateSwitcher {
  static readonly BUBBLE_EFFECT = 'BubbleSwitcher';

  static getByXML(config: INode | null | undefined): BubbleStateSwitcher {
    if (!config) throw new Error('Missing an animation effect config');
    const effect = XPath.string(config, '@effect');
    if (effect === AnimationStateSwitcher.BUBBLE_EFFECT) return new BubbleStateSwitcher(config);
    throw new Error(`Missing animation effect type ${effect}!`);
  }
}

/*
 * Turns a card value such as "ac" into the stack of pictures that forms its face. CardFace.of
 * finds or creates the instance for a face, and the constructor reads the index maps and nominal
 * sizes. The layers of a size are read by rule on first use and then kept. For each layer, compose
 * checks the mode of the card and looks up a frame from fixed states or from the indexes of suit
 * and rank.
 */
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { Themes } from '../../display/style/Themes';
import { CardConstants } from './CardConstants';

export interface CardSize {
  readonly width: number;
  readonly height: number;
}

/** One picture of a card's face. If it has no size, the picture keeps its own. */
export interface CardLayer {
  readonly name: string;
  readonly x: number;
  readonly y: number;
  readonly width: number | undefined;
  readonly height: number | undefined;
}

/** The frame for each index. If the list is empty, the index is the frame. */
type Order = readonly string[];

interface LayerRule extends CardLayer {
  /**
   * Undefined if the configuration has no list for this layer, which differs from an empty list:
   * then the index plays no part in the state.
   */
  readonly values: Order | undefined;
  readonly colors: Order | undefined;
  /** Fixed states, by card value. */
  readonly defined: ReadonlyMap<string, string>;
  readonly on: readonly string[];
  readonly off: readonly string[];
}

export interface SizeRule {
  readonly atlas: string;
  readonly skinPrefix: string;
  readonly redirectSize: string;
  readonly redirectScale: number;
  readonly layers: readonly LayerRule[];
}

const { CS_TEXTURE_TYPE_BASE: BASE, JOKER, JOKER_VALUE, SEKA, SEKA_VALUE, PREFIX_MODES } = CardConstants;
const SEKA_LAYERS: readonly string[] = [BASE, 'Kind', 'Suit', 'Face'];
const STORE_KEY = 'cardFaceFormed';

/**
 * Splitting an empty string would give one empty entry. As a condition it would match no mode and
 * hide the layer, and as an order it would not count as empty.
 */
const split = (text: string) => (text ? text.split('|') : []);
/**
 * With the order 0|0|0|1, index 3 gives "1", and an index beyond the end gives "0". An empty order
 * turns index 2 into "2". A missing order or an index of -1 adds nothing.
 */
const frameOf = (order: Order | undefined, index: number) =>
  order && index >= 0 ? [order.length ? (order[index] ?? '0') : String(index)] : [];

/** Configuration of a card face, which is read once. Lists the pictures of a card by value and size. */
export class CardFace {
  private readonly values: readonly string[];
  private readonly colors: readonly string[];
  private readonly defined: readonly INode[];
  private readonly rules = new Map<string, SizeRule>();
  private readonly sizes = new Map<string, CardSize>();

  /** Returns the configuration of a face. A face without its own uses the common one. */
  static of(face: string): CardFace {
    const style = ControlsConfigurator.exist('PokerCard', `cardFace_${face}`, Themes.CARDS)
      ? `cardFace_${face}`
      : 'cardFace';
    const config = ControlsConfigurator.link('PokerCard', style, Themes.CARDS);
    let known = config.fromStore<CardFace>(STORE_KEY);
    // The instance lives in the store of its configuration, so the rules it has read are shared by
    // later calls.
    if (!known) config.toStore(STORE_KEY, (known = new CardFace(config, face)));
    return known;
  }

  constructor(
    private readonly config: ControlsConfigurator,
    private readonly face: string,
  ) {
    this.values = split(XPath.string(config.node('values'), '@map'));
    this.colors = split(XPath.string(config.node('colors'), '@map'));
    this.defined = XPath.getChildren(config.node('defined'));
    // A name in both lists gets its size from "sizesMap", which is read last. A size found only
    // there has no rule, so compose throws for it.
    for (const node of ['sizes', 'sizesMap'].flatMap(key => XPath.getChildren(config.node(key)))) {
      const [width, height] = [XPath.number(node, '@width', 0), XPath.number(node, '@height', 0)];
      this.sizes.set(XPath.nodeName(node), { width, height });
    }
  }

  nominalSize(size: string): CardSize | undefined {
    return this.sizes.get(size);
  }

  rule(size: string): SizeRule | undefined {
    const known = this.rules.get(size);
    const node = known ? undefined : this.config.node(`sizes/${size}`);
    if (!node) return known;
    const skin = XPath.string(node, '@skin');
    // The base layer comes first and is therefore at the bottom. It takes its position and size
    // from the node of the size itself, the others from their child nodes in document order.
    const rule = {
      atlas: this.config.string('atlas', this.face) + XPath.string(node, '@atlas', size),
      skinPrefix: skin && `${skin}_`,
      redirectSize: XPath.string(node, '@redirectSize'),
      redirectScale: XPath.number(node, '@redirectScale', 1),
      layers: [
        this.readLayer(BASE, node),
        ...XPath.getChildren(node).map(child => this.readLayer(XPath.nodeName(child), child)),
      ],
    };
    this.rules.set(size, rule);
    return rule;
  }

  /** Returns the visible layers for a card value from bottom to top, each with the state of its picture. */
  compose(size: string, value: string, fourColored: boolean): [CardLayer, string][] {
    const rule = this.rule(size);
    if (!rule) throw new Error(`Card face '${this.face}' has no size '${size}'`);
    // "joker1as" gives the prefix "joker1" and the mode "joker", and leaves "as" as rank and suit.
    // A plain card has an empty prefix and no mode.
    const [prefix = '', mode] = Object.entries(PREFIX_MODES).find(([start]) => value.startsWith(start)) ?? [];
    const [rank = '', suit = ''] = value.slice(prefix.length);
    const valueIndex = this.values.indexOf(rank);
    const colorIndex = this.colorIndex(suit, fourColored);
    const isDefined = this.defined.some(node => XPath.nodeName(node) === value);

    const stateOf = ({ name, defined, colors, values }: LayerRule): string | undefined => {
      // The exact value goes first, so "joker0" gets its own state before the general joker rule
      // can apply.
      if (defined.has(value)) return defined.get(value);
      if (defined.size && value.startsWith(JOKER) && name === BASE) return defined.get(JOKER_VALUE);
      // A layer that has fixed states but none for "seka" is left out here. One without any fixed
      // states falls through to the indexes, like Kind in "seka9c", which becomes 2x1.
      if (defined.size && value.startsWith(SEKA_VALUE) && SEKA_LAYERS.includes(name))
        return defined.get(SEKA);
      // A value with its own node shows just the layers named there. Otherwise the suit comes
      // before the rank: "ac" gives "2x2", or a single number if one list is missing.
      return isDefined
        ? undefined
        : [...frameOf(colors, colorIndex), ...frameOf(values, valueIndex)].join('x');
    };
    return rule.layers.flatMap((layer): [CardLayer, string][] => {
      // Without conditions a layer fits every card. Since a card has one mode, two different "on"
      // entries can never both match.
      const fits = layer.on.every(on => on === mode) && layer.off.every(off => off !== mode);
      const state = fits && stateOf(layer);
      // An empty state means that there is no picture. The state "0" is a non-empty string and is
      // kept.
      return state ? [[layer, state]] : [];
    });
  }

  burnState(value: string, fourColored: boolean): string {
    const states = split(XPath.string(this.config.node('colors/BurnCardBase')));
    // Expects a plain value with the suit as its second character. An unknown suit has index -1
    // and ends up as "0".
    return states[this.colorIndex(value.charAt(1), fourColored)] ?? '0';
  }

  private colorIndex(suit: string, fourColored: boolean): number {
    // A suit may have a second entry with "c" added, such as "cc" for "c". Suits without one keep
    // their normal index.
    const own = fourColored ? this.colors.indexOf(`${suit}c`) : -1;
    return own >= 0 ? own : this.colors.indexOf(suit);
  }

  private readLayer(name: string, node: INode): LayerRule {
    const order = (list: string) => {
      const child = this.config.node(`${list}/${name}`);
      return child && split(XPath.string(child));
    };
    // Keeps the fixed states that mention this layer. If none do, the map is empty and the joker
    // and "seka" rules in compose skip the layer.
    const defined = this.defined.filter(key => XPath.exists(key, `@${name}`));
    return {
      name,
      x: XPath.number(node, '@x', 0),
      y: XPath.number(node, '@y', 0),
      width: XPath.number(node, '@width', 0) || undefined,
      height: XPath.number(node, '@height', 0) || undefined,
      values: order('values'),
      colors: order('colors'),
      defined: new Map(defined.map(key => [XPath.nodeName(key), XPath.string(key, `@${name}`)])),
      on: split(XPath.string(node, '@on')),
      off: split(XPath.string(node, '@off')),
    };
  }
}

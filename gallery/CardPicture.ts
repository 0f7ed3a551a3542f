/*
 * Draws a card as a stack of sprites cut from shared atlases. The configuration of the chosen face
 * gives the sheet, the layers and their places, and rank and suit are turned into indexes that
 * select a state of each layer. Each change of size builds all the sprites again.
 */
import { Sprite } from 'pixi.js';
import { ClientAtlas } from '../src/assets/atlas/ClientAtlas';
import type { ImageResource } from '../src/assets/packs/ImageResource';
import { ResourceManager } from '../src/assets/packs/ResourceManager';
import type { INode } from '../src/core/xml/INode';
import { XPath } from '../src/core/xml/XPath';
import { InteractiveContainer } from '../src/display/objects/InteractiveContainer';
import type { SkinSource } from '../src/display/skins/skinEntries';
import { ControlsConfigurator } from '../src/display/style/ControlsConfigurator';

const THEME = 'localCards';
/**
 * Shared by all pictures, one atlas for each face and sheet, so that cards of the same kind reuse
 * it.
 */
const atlases = new Map<string, ClientAtlas>();

/** A playing card, put together as the configuration of the cards says. */
export class CardPicture extends InteractiveContainer {
  /** Rank and suit, or "xx" for a card that lies face down. */
  card = 'xx';
  /** A size name of the configuration. */
  size = 'Normal';
  face = 'Classic';
  back = 'navy';
  fourColored = true;

  override drawSize(horizontal: boolean, vertical: boolean): void {
    super.drawSize(horizontal, vertical);
    for (const child of this.removeChildren()) child.destroy();
    const config = ControlsConfigurator.link('PokerCard', `cardFace_${this.face}`, THEME);
    // A size may borrow the sheet of another one. The scale then comes from the width of that
    // sheet's size, not of the requested one.
    const sheet = XPath.string(config.node(`sizes/${this.size}`), '@redirectSize') || this.size;
    const base = config.node(`sizes/${sheet}`)!;
    const scale = this.width / XPath.number(base, '@width');
    const add = (skin: string, state = '', x = 0, y = 0): void => {
      const texture = this.cut(sheet, skin, state);
      if (!texture) return;
      const piece = new Sprite({ texture, scale, x: x * scale, y: y * scale });
      this.addChild(piece);
    };
    if (this.card === 'xx') return add(`cardBack_${this.back}`);

    // Takes the first two characters: "as" gives rank "a" and suit "s".
    const [rank = '', suit = ''] = this.card;
    const colors = XPath.string(config.node('colors'), '@map').split('|');
    // With four colours, suit "s" becomes "sc" if the map lists it, and stays "s" otherwise.
    const color = colors.indexOf(this.fourColored && colors.includes(`${suit}c`) ? `${suit}c` : suit);
    const value = XPath.string(config.node('values'), '@map').split('|').indexOf(rank);
    // Returns an empty array if the layer does not depend on this property, so that it adds
    // nothing to the state.
    const stateOf = (path: string, index: number): string[] => {
      const order = config.node(path);
      if (!order) return [];
      return [XPath.string(order).split('|')[index] || String(index)];
    };
    // The base comes first, so that the other layers lie above it.
    const layers: [string, INode][] = [
      ['Base', base],
      ...XPath.getChildren(base).map((node): [string, INode] => [XPath.nodeName(node), node]),
    ];
    for (const [name, node] of layers) {
      if (XPath.exists(node, '@on')) continue;
      // Colour 2 and value 5 give "2x5", a colour alone gives "2". A layer that depends on neither
      // has an empty state and is not drawn.
      const state = [...stateOf(`colors/${name}`, color), ...stateOf(`values/${name}`, value)].join('x');
      const isBase = node === base;
      if (state)
        add(
          `cardFace_${name}`,
          state,
          isBase ? 0 : XPath.number(node, '@x'),
          isBase ? 0 : XPath.number(node, '@y'),
        );
    }
  }

  private cut(sheet: string, skin: string, state: string) {
    const id = `Cards${this.face}${sheet}`;
    let atlas = atlases.get(id);
    if (!atlas) {
      atlas = new ClientAtlas(ResourceManager.getItem(THEME, id) as ImageResource);
      atlases.set(id, atlas);
    }
    const info = atlas.getData(skin)?.info;
    // Reverses the join: "2x5" gives row 2 and column 5. The empty state of a card back gives row
    // 0.
    const [row, column] = state.split('x').map(Number);
    const source = (
      info?.group === 'matrix'
        ? (info.skins as SkinSource[][])[row!]?.[column!]
        : info?.group
          ? (info.skins as SkinSource[])[row!]
          : info
    ) as SkinSource | undefined;
    return source?.frame?.texture;
  }
}

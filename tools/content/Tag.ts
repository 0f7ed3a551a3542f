import { SaxesParser } from 'saxes';
import { childLists, type INode } from '../../src/core/xml/INode';

export interface Place {
  readonly file: string;
  readonly line: number;
}

export interface Attribute extends Place {
  readonly name: string;
  readonly value: string;
}

/** An XML element with its file and line. */
export class Tag implements Place {
  readonly attributes: Attribute[] = [];
  readonly children: Tag[] = [];
  text = '';

  constructor(
    readonly name: string,
    readonly file: string,
    readonly line: number,
  ) {}

  /** Parses a file. Throws an error with the file and line if it is malformed. */
  static parse(text: string, file: string): Tag {
    const parser = new SaxesParser({ fileName: file });
    const open = [new Tag('', file, 1)];
    const addText = (piece: string) => void (open.at(-1)!.text += piece.trim());
    parser.on('opentagstart', ({ name }) => {
      // The parser has already read one character after the name.
      const tag = new Tag(name, file, parser.line - Number(parser.column === 0));
      open.at(-1)!.children.push(tag);
      open.push(tag);
    });
    parser.on('attribute', ({ name, value }) =>
      open.at(-1)!.attributes.push({ name, value, file, line: parser.line }),
    );
    parser.on('text', addText);
    parser.on('cdata', addText);
    parser.on('closetag', () => open.pop());
    parser.write(text).close();
    return open[0]!.children[0]!;
  }

  /** Converts configuration that a drawing module creates. */
  static ofNode(name: string, node: INode | string, file: string): Tag {
    const tag = new Tag(name, file, 1);
    if (typeof node === 'string') return Object.assign(tag, { text: node });
    for (const [name, value] of Object.entries(node.$ ?? {}))
      tag.attributes.push({ name, value: String(value), file, line: 1 });
    for (const [name, list] of childLists(node))
      tag.children.push(...list.map(child => Tag.ofNode(name, child, file)));
    return tag;
  }

  attribute(name: string): Attribute | undefined {
    return this.attributes.find(attribute => attribute.name === name);
  }

  get(name: string): string {
    return this.attribute(name)?.value ?? '';
  }

  /** Returns the tags at a path of names. "*" matches any name. */
  list(path: string): Tag[] {
    const step = (tags: Tag[], name: string) =>
      tags.flatMap(tag => tag.children.filter(child => name === '*' || child.name === name));
    return path.split('/').reduce(step, [this]);
  }

  /** Returns this tag and all tags inside it. */
  all(): Tag[] {
    return [this, ...this.children.flatMap(child => child.all())];
  }

  /**
   * Returns all attributes, and also the children that have only a text, because the client reads both in the
   * same way.
   */
  settings(): Attribute[] {
    const plain = this.children.filter(
      child => child.text && child.attributes.length + child.children.length === 0,
    );
    return [
      ...this.attributes,
      ...plain.map(({ name, text, file, line }) => ({ name, value: text, file, line })),
    ];
  }
}

import { randomInt, randomUUID } from 'node:crypto';
import sharp from 'sharp';

/** The lines of each digit, as on a digital clock. */
const STROKES = ['abcdef', 'bc', 'abged', 'abgcd', 'fgbc', 'afgcd', 'afgedc', 'abc', 'abcdefg', 'abcdfg'];
const LINES: Record<string, string> = {
  a: 'M0 0H20',
  b: 'M20 0V20',
  c: 'M20 20V40',
  d: 'M0 40H20',
  e: 'M0 20V40',
  f: 'M0 0V20',
  g: 'M0 20H20',
};

/** Captcha pictures and their solutions. */
export class Captcha {
  private readonly answers = new Map<string, string>();

  async create(): Promise<{ hash: string; image: string }> {
    const digits = Array.from({ length: 5 }, () => randomInt(10));
    const shapes = digits.map((digit, at) => {
      const path = [...STROKES[digit]!].map(stroke => LINES[stroke]).join('');
      const place = `translate(${20 + at * 34} ${14 + randomInt(10)}) rotate(${randomInt(-12, 13)} 10 20)`;
      return `<path d="${path}" transform="${place}" fill="none" stroke="#234" stroke-width="5" stroke-linecap="round"/>`;
    });
    const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="72"><rect width="200" height="72" fill="#eef"/>${shapes.join('')}</svg>`;
    const hash = randomUUID();
    this.answers.set(hash, digits.join(''));
    // Remove old pictures.
    if (this.answers.size > 100) this.answers.delete(this.answers.keys().next().value!);
    return { hash, image: (await sharp(Buffer.from(picture)).png().toBuffer()).toString('base64') };
  }

  /** True if the answer is correct. Each picture can be used only once. */
  check(hash: string, answer: string): boolean {
    const right = this.answers.get(hash);
    this.answers.delete(hash);
    return right !== undefined && right === answer.trim();
  }

  /** Returns the solution of a picture, for tests. */
  peek(hash: string): string | undefined {
    return this.answers.get(hash);
  }
}

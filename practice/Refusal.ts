import { escape, xml } from './xml';

/** Thrown where a request can't be met: the player gets an "Error" with it. */
export class Refusal extends Error {
  constructor(
    readonly code: string,
    description = '',
    /** Further elements, such as `NextTable`, with their texts. */
    readonly details: Record<string, string> = {},
  ) {
    super(description);
  }

  toXml(): string {
    // Of a plain refusal the client shows the reason only when it comes as such.
    const reason = ['030', '056'].includes(this.code) ? { DenialMessage: this.message } : {};
    const details = Object.entries({ ...reason, ...this.details }).map(([name, text]) =>
      xml(name, {}, escape(text)),
    );
    return xml('Error', { code: this.code, description: this.message }, details);
  }
}

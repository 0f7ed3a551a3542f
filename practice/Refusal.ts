import { escape, xml } from './xml';

/** Error thrown when a request is refused. The player receives it as an `Error` element. */
export class Refusal extends Error {
  constructor(
    readonly code: string,
    description = '',
    /** Additional child elements, such as `NextTable`, with their texts. */
    readonly details: Record<string, string> = {},
  ) {
    super(description);
  }

  toXml(): string {
    // For these codes, the client shows the reason only if it is in a `DenialMessage`.
    const reason = ['030', '056'].includes(this.code) ? { DenialMessage: this.message } : {};
    const details = Object.entries({ ...reason, ...this.details }).map(([name, text]) =>
      xml(name, {}, escape(text)),
    );
    return xml('Error', { code: this.code, description: this.message }, details);
  }
}

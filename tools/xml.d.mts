/**
 * The result's single key is the name of the root element.
 */
export function parseConfig(text: string, fileName?: string): Record<string, Record<string, unknown>>;

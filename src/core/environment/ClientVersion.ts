declare global {
  /** Put on the page by the launcher before the client starts. */
  var ClientVersion: { version: string; label?: string; buildDate?: number } | undefined;
}

/** The version of this client, as its launcher announced it. */
export class ClientVersion {
  static get version(): string {
    return globalThis.ClientVersion?.version ?? '';
  }
}

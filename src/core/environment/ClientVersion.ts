declare global {
  /** The launcher sets this before the client starts. */
  var ClientVersion: { version: string; label?: string; buildDate?: number } | undefined;
}

/** Version of this client, as set by its launcher. */
export class ClientVersion {
  static get version(): string {
    return globalThis.ClientVersion?.version ?? '';
  }
}

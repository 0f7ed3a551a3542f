/*
 * Gives both connections a logger named after their id, a generated data root and the login fields
 * that they send when entering.
 */
import { StringUtils } from '../../src/core/utils/StringUtils';
import { DataNetwork } from '../../src/net/connection/DataNetwork';
import { LogCategories, Logger } from '../../src/net/connection/Logger';

/** What the lobby and the table of the headless player have in common. */
export abstract class HeadlessNetwork extends DataNetwork {
  constructor(
    serverUrl: string,
    id: string,
    protected readonly sessionId: string,
  ) {
    // TypeScript assigns sessionId only after this call, so the credentials are incomplete while
    // the base constructor runs.
    super(serverUrl, id);
    this.logger = new Logger(`${LogCategories.NETWORK}.#${id}`);
  }

  protected override createDataRoot(id: string): string {
    return StringUtils.generateStringId({ prefix: id, dateMark: true, indexDigits: 4 });
  }

  protected get credentials(): Record<string, string> {
    return {
      sessionId: this.sessionId,
      userAgent: 'headless',
      client: 'html5mobile',
      clientFace: 'practice',
      clientVersion: '0',
    };
  }
}

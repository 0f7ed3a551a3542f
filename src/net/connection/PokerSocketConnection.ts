import { UrlUtils } from '../../core/addresses/UrlUtils';
import { AppInfo } from '../../core/environment/AppInfo';
import { Slot } from '../../core/Slot';
import { SocketConnection } from './SocketConnection';

/** Creates one-time access tokens for the web session. The promise never rejects. */
export interface OneTimeTokens {
  createOtp(): Promise<{ readonly accessToken?: string } | null | undefined>;
}

/**
 * The connection to the game servers. The phone container on iOS has no cookies for sockets, so the address includes
 * a token.
 */
export class PokerSocketConnection extends SocketConnection {
  static readonly tokens = new Slot<OneTimeTokens>('one-time tokens');

  protected override async createSocket(url: string): Promise<void> {
    if (AppInfo.isContainer3D && AppInfo.os('ios')) {
      const attempt = this._attempt;
      const otp = (await PokerSocketConnection.tokens.value.createOtp())?.accessToken;
      if (attempt !== this._attempt) return;
      if (otp) url = UrlUtils.packParmsToUrl(url, { otp: encodeURIComponent(otp) });
    }
    await super.createSocket(url);
  }
}

/*
 * Puts a `root` object on the console, through which a developer can send logs, toggle the
 * statistics and act on a chosen network. renew() decides whether debug mode is active, at the
 * start and again at each DEBUG event of the session, and swaps the console's output functions to
 * match. The network commands go through withNetwork, which refuses them outside debug mode.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { ClientVersion } from '../../core/environment/ClientVersion';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Resolution } from '../../display/stage/Resolution';
import type { Network } from '../../net/connection/Network';
import { NetworkServices } from '../../services/NetworkServices';
import { sendLogs } from './sendLogs';

/**
 * Kept when the module loads, before renew() can replace them. They are needed to turn the console
 * on again, and notice() uses them to print while it is silent.
 */
const OUTPUTS = { log: console.log, trace: console.trace, warn: console.warn };
/**
 * console.error isn't in this list, so errors still appear outside debug mode.
 */
const SILENCE = { log() {}, trace() {}, warn() {} };

const notice = (text: string) => OUTPUTS.warn.call(console, text);

/** Commands for developers, as `console.root`. Outside debug mode, this class also turns the console off. */
export class PokerConsoleDebug {
  private _active = false;

  static init(): void {
    const root = new PokerConsoleDebug();
    Object.assign(console, { root });
    root.renew();
    NetworkServices.session.addEvent(SimpleCall.DEBUG, root.renew, root);
  }

  /** Finds a network by "lobby", or by "clan", "table" or "tournaments" with an index, as in "table.1". */
  static getNetById(id: string): Network | undefined {
    // "table.1" is the second table, and "table" alone is the first. An index that isn't a number
    // finds nothing.
    const [kind = '', place = 0] = id.split('.');
    const { lobby, clans, tables, tournaments } = NetworkServices.networks;
    const lists: Partial<Record<string, readonly Network[]>> = { clan: clans, table: tables, tournaments };
    return kind === 'lobby' ? lobby : lists[kind]?.[Number(place)];
  }

  /**
   * Also works outside debug mode, but then ignores the recipient. The logs are cleared only after
   * a successful sending.
   */
  logs(message = '', recipient = '', clearAfter = false): void {
    if (!this._active) notice('Start send logs..');
    const form = {
      DESCRIPTION: message || 'logs from console',
      VERSION: ClientVersion.version,
      SMTP_RECIPIENT: (this._active && recipient) || undefined,
    };
    sendLogs(form, 'Console', failure => {
      if (failure === undefined && clearAfter) NetworkServices.support.cleanup('full');
      notice(failure ?? 'Logs sent successfully!');
    });
  }

  send(netId: string, data: string): string {
    return this.withNetwork(netId, network => network.send(data));
  }

  /** Makes a network process a text as if the server had sent it. */
  request(netId: string, data: string): string {
    return this.withNetwork(netId, network => network.imitateData(data));
  }

  callEvent(netId: string, event: string, data?: unknown): string {
    return this.withNetwork(netId, network => network.callEvent(event, data));
  }

  stats(show = true): string {
    // Compared before the assignment; afterwards the two would be equal and the answer would be
    // "is already" each time.
    const already = Resolution.stage.showStats === show;
    Resolution.stage.showStats = show;
    return `Status ${already ? 'is already' : 'panel is'} ${show ? 'opened' : 'closed'}.`;
  }

  toString(): string {
    return '[PokerConsoleDebug]';
  }

  private renew(): void {
    this._active =
      AppInfo.debugLaunch || AppInfo.debugDomain || NetworkServices.session.modes.includes('TEST');
    // Printed with the functions set before this call, so a switch from active to silent is still
    // announced.
    console.log(`Renew debug mode: ${this._active}`);
    Object.assign(console, this._active ? OUTPUTS : SILENCE);
  }

  /**
   * Returns '' on success, otherwise the reason, which the console shows as the result of the
   * command.
   */
  private withNetwork(id: string, act: (network: Network) => void): string {
    if (!this._active) return 'option blocked';
    const network = PokerConsoleDebug.getNetById(id);
    const answer = network ? '' : `Network '${id}' not found..`;
    if (network) act(network);
    else console.error(answer);
    return answer;
  }
}

/*
 * Plays the part of a table's game for its host: it joins the session, reports when the state is
 * loaded, answers dialogs and handles the wish to leave. The logic comes from the functions of the
 * real game, which get this object as their core. The host sets net before initialize, which
 * subscribes to the session and joins. Answers from the Questions layer arrive in answered,
 * whatever the session does.
 */
import { SimpleCall } from '../../src/core/events/SimpleCall';
import { Subscriptions } from '../../src/core/events/Subscriptions';
import type { INode } from '../../src/core/xml/INode';
import { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { Await } from '../../src/display/stage/Await';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { PokerActions } from '../../src/net/vocabulary/views/PokerActions';
import { InteractionIds } from '../../src/net/vocabulary/views/InteractionIds';
import type { IExternal } from '../../src/net/dialogs/IExternal';
import type { ITableSession } from '../../src/sessions/table/ITableSession';
import { handleCloseRequest, saveCloseTable } from '../../src/table/game/subjects/closing';
import { dialogResults } from '../../src/table/game/subjects/dialogResults';
import { listenToSession } from '../../src/table/game/subjects/listeners';
import { showConnectionLost } from '../../src/table/game/subjects/messages';
import type { TableCore } from '../../src/table/game/TableCore';
import { Questions } from './Questions';

const STATE = 'GameState';

/** A table's game without its pictures. It follows the session, and uses its host like the real game. */
export class DrawnTable extends InteractiveContainer {
  readonly elements = new Map([['buttonGameLeft', new InteractiveContainer()]]);
  readonly interaction = this.addChild(new Questions());
  readonly actionsManager = undefined;
  readonly closeRequests = new Subscriptions(this);
  external: IExternal | undefined;
  active = false;
  closed = false;
  initialized = false;
  stateIsLoaded = false;
  /** Set by the actions that leave a table. */
  closeFrame: unknown;
  private readonly _listening = new Subscriptions(this);
  private _net: ITableSession | undefined;

  constructor() {
    super();
    this._listening.on(this.interaction, { [SimpleCall.ACTION]: this.answered });
  }

  get net(): ITableSession | undefined {
    return this._net;
  }

  set net(value: ITableSession | undefined) {
    this._net = value;
  }

  /**
   * Must not be used before net is set, because nothing checks it here.
   */
  get session(): ITableSession {
    return this._net!;
  }

  initialize(): void {
    const net = this.session;
    const events = this._ofSession;
    this.initialized = true;
    net.addQueueHandler(this);
    // Registered with the events of the session, so that one clear undoes both.
    events.add(() => net.removeQueueHandler(this));
    events.on(net, {
      [NetworkCall.SYNCH_DATA]: (_type, _net, item: INode) => {
        // Every item is released at once, because there is no animation to wait for. The state is
        // the one that completes the table.
        net.release(item);
        if (item['#name'] === STATE) this.tableCompleted();
      },
    });
    listenToSession(this.core, events);
    // A closed session is not joined, so the table completes without waiting for a state.
    if (net.closed) return this.tableCompleted();
    // Tells the player about a lost connection, but not if the session was disconnected on purpose
    // or has not been initialised yet.
    if (net.inited && !net.connected && !net.requiredDisconnect) showConnectionLost(this.core);
    net.fastJoinTable();
  }

  tableCompleted(): void {
    Await.wait(() => {
      // The table can be destroyed during the wait, and must not report completion then.
      if (this.destroyed) return;
      this.stateIsLoaded = true;
      this.callEvent(SimpleCall.COMPLETE);
    });
  }

  externalAction(action: string, isSeatedBehind = false): void {
    if (action === PokerActions.MB_LEAVE_TABLE) handleCloseRequest(this.core, isSeatedBehind);
  }

  removeNetworkEvents(): void {
    // Ends just the ties to the session. Dialogs are still answered until the destructor runs.
    this._ofSession.clear();
  }

  override destructor(): void {
    // A second call does nothing.
    if (this.destroyed) return;
    this._ofSession.clear();
    this._listening.clear();
    super.destructor();
  }

  /**
   * This and the empty methods below exist for callers that expect the real game. Nothing is
   * drawn, so there is nothing to update.
   */
  updateTheme(): void {}
  invalidateComplexLabel(): void {}
  clearDistributors(): void {}
  stateCleaner(): void {}
  dataCleaner(): void {}
  destroyMetronome(): void {}
  setComplexInfoData(): void {}

  private readonly _ofSession = new Subscriptions(this);

  /** This object, for functions that expect the real game. It has all members that they use. */
  private get core(): TableCore {
    return this as unknown as TableCore;
  }

  private answered(_type: string, _layer: unknown, { id, action }: { id: string; action: string }): void {
    // The shared handler alone decides what follows, including whether this dialog closes. The
    // dialogs below are hidden first, and OK in the one for leaving also closes the table.
    if (id === InteractionIds.DIALOG_CONNECTION) return void dialogResults(this.core)[id]!({ action });
    this.interaction.hideDialog(id);
    if (id === InteractionIds.DIALOG_LEAVE_TABLE && action === InteractionIds.ACTION_OK)
      saveCloseTable(this.core);
  }
}

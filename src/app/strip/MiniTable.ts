/*
 * Previews a table by following its connection. Setting `network` drops the old subscriptions,
 * creates a `MiniState` and subscribes to the table's messages, actions and timer and to the
 * settings. An item from the server first updates that state and the row of cards; then
 * `drawTableState` works out from the network and the state what is visible. It keeps no drawing
 * history, so any event may call it. Calls for the player's attention pass through one method,
 * which decides whether a sound is played.
 */
import { AudioPlayer } from '../../assets/sound/AudioPlayer';
import { PokerSounds } from '../../assets/sound/PokerSounds';
import { VariableIcon } from '../../controls/states/VariableIcon';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { NetworkCall } from '../../net/connection/NetworkCall';
import type { HubTable } from '../../sessions/hub/connections';
import { awaitsMeUntil, isMyTurn } from '../../sessions/table/questions';
import { SessionOptions } from '../../sessions/table/SessionOptions';
import { ActionsConstants } from '../../sessions/table/state/ActionsConstants';
import { recordOf } from '../../sessions/table/state/records';
import { MiniCardStack } from './MiniCardStack';
import { MiniState } from './MiniState';
import { MiniTimer } from './MiniTimer';

// Frames of the icons.
const STATE = { decision: '0', waiting: '1', closed: '2', paused: '3' };
const GAME_TYPE = { cards: '0', openFace: '1' };
const SESSION = { stop: '0', sitOutCash: '1', sitOutTournament: '2' };

/** Two calls within this time are one: a vote is announced just before the turn to vote starts. */
const SAME_CALL_MS = 500;

/**
 * A change to one of these settings makes the cards read their face again.
 */
const CARD_SETTINGS: readonly string[] = [
  PokerSettings.CARD_FOUR_COLORED,
  PokerSettings.CARD_FACE,
  PokerSettings.TABLE_HIDE_POCKET_CARDS,
];

/**
 * `undefined` hides the icon and leaves its last frame in place.
 */
function showIcon(icon: VariableIcon, state: string | undefined): void {
  icon.visible = state !== undefined;
  if (state !== undefined) icon.state = state;
}

/** Live preview of a table: the player's cards or an icon, and a countdown or the status of the session. */
export class MiniTable extends ComplexQVComponent {
  readonly table = new VariableIcon();
  readonly cards = new MiniCardStack();
  readonly sitOut = new Background();
  readonly stateIcon = new VariableIcon();
  readonly gameTypeIcon = new VariableIcon();
  readonly timer = new MiniTimer();
  readonly sessionStatusIcon = new VariableIcon();
  /** Prefix of the parts' skins. */
  skin = '';

  private _network: HubTable | undefined;
  private _state: MiniState | undefined;
  /**
   * Minus infinity puts the first call outside the time limit, so it can sound at once.
   */
  private _called = -Infinity;
  private readonly _following = new Subscriptions(this);

  override configurate(): void {
    super.configurate();
    const parts = {
      Table: this.table,
      Cards: this.cards,
      SitOut: this.sitOut,
      State: this.stateIcon,
      GameType: this.gameTypeIcon,
      Timer: this.timer,
      SessionStatus: this.sessionStatusIcon,
    };
    this.name = 'miniTable';
    this.clickable = this.table.clickable = true;
    this.table.style = this.cards.style = this.style;
    this.timer.format = `${this.skin}.time`;
    // No other event reports that the time for an answer is over.
    this.timer.addEvent(SimpleCall.COMPLETE, this.drawTableState, this);
    // The key completes the skin's name: prefix `mini` gives `miniTable` for the first part. The
    // parts are also added in this order.
    for (const [suffix, part] of Object.entries(parts)) {
      part.skin = this.skin + suffix;
      this.addChild(part);
    }
    this._layout = new TreeLayout('MiniTable', this, this.theme);
    // Catches up with a network that was set before the configuration. It must follow the loop,
    // which gives the row its skin prefix.
    this.drawGameType();
    this.drawLayout();
  }

  override destructor(): void {
    // Clears first, because clearing still uses the timer.
    this.clear();
    super.destructor();
  }

  /** True if the table itself plays its sounds. Otherwise, the mini table plays them. */
  get active(): boolean {
    return !!this._network?.watched;
  }

  get network(): HubTable | undefined {
    return this._network;
  }

  set network(network: HubTable | undefined) {
    if (network === this._network) return;
    // Ends the old subscriptions before anything else changes, so that events of the former table
    // can't draw into the new preview.
    this._following.clear();
    this._network = network;
    this._state = undefined;
    this.timer.stopDelay();
    if (!network) return;
    const state = (this._state = new MiniState(network, this.cards, () => this.callForAttention()));
    const end = () => {
      // Reset separately, since `clean` empties the cards and the countdown but leaves `sitOut`
      // alone.
      state.sitOut = false;
      state.clean();
      this.drawTableState();
    };
    this._following.on(network, {
      [NetworkCall.SYNCH_DATA]: (_type, _network, item: INode) => this.takeItem(state, item),
      [NetworkCall.ASYNCH_DATA]: (_type, _network, item: INode) => this.takeAnswer(state, item),
      [NetworkCall.CLOSE]: end,
      [NetworkCall.INTERRUPTED]: end,
      // Stopping the timer is all that's left to do, as `drawTableState` returns at once for a
      // destroyed network.
      [SimpleCall.DESTROYED]: () => this.timer.stopDelay(),
    });
    this._following.on(network.actionsStates, { [SimpleCall.ACTION]: this.drawTableState });
    this._following.on(network.actionTimer, { [SimpleCall.CHANGE]: this.drawTableState });
    this._following.on(AppSettings.status, { [SimpleCall.REFRESH]: this.eventListenerSettings });
    this.cards.updateCardsSettings();
    this.drawGameType();
    // A row of the same type still holds the former table's cards, so they are emptied here. The
    // type is set first, because `clean` fills only cards that exist.
    state.clean();
  }

  clear(): void {
    this.network = undefined;
  }

  drawTableState(): void {
    const [network, state] = [this._network, this._state];
    // Events can arrive before the configuration or after the table is gone; nothing is drawn
    // then.
    if (!this._configured || !network || network.destroyed || !state) return;
    const { isOpenFace } = network.details;
    const end = awaitsMeUntil(network);
    // The player's normal turn doesn't count as a question here, so the cards stay visible beside
    // the countdown. Other questions replace them with the decision icon.
    const icon = stateIconOf(network, end !== undefined && !isMyTurn(network));
    this.sitOut.visible = state.sitOut;
    // Has to run before the session icon is chosen, which is shown only if this call leaves the
    // timer hidden.
    this.drawCountdown(network, state, end);
    showIcon(this.stateIcon, icon);
    // The frame `'0'` is a non-empty string, so it counts as an icon and hides the cards.
    this.cards.visible = !icon && !isOpenFace;
    showIcon(this.gameTypeIcon, icon || !isOpenFace ? undefined : GAME_TYPE.openFace);
    showIcon(
      this.sessionStatusIcon,
      state.seated && !this.timer.visible ? sessionIconOf(network) : undefined,
    );
  }

  private takeItem(state: MiniState, item: INode): void {
    const whole = XPath.nodeName(item) === 'GameState';
    if (whole) state.parseGameState(recordOf(item));
    else state.parseChange(item);
    this.drawTableState();
    // Raised only for a whole game state, after it has been applied and drawn; single changes
    // don't raise it.
    if (whole) this.callEvent(SimpleCall.COMPLETE);
  }

  private takeAnswer(state: MiniState, item: INode): void {
    const name = XPath.nodeName(item);
    // New details can change the number of cards. `drawGameType` ends with a redraw of its own, so
    // the one below isn't needed.
    if (name === 'TableDetails') return this.drawGameType();
    if (name === 'BalanceInfo') {
      if (state.asksForChips(recordOf(item))) this.callForAttention();
    } else if (name === 'ConnectionReplaced') state.clean();
    else if (name === 'Error') this.takeRefusal(state);
    // The message may say that the player is out of the tournament.
    else if (name !== 'PlayerInfo') return;
    this.drawTableState();
  }

  /** The server may have refused an automatic rebuy. In that case, the table now asks the player. */
  private takeRefusal(state: MiniState): void {
    const wait = this._network?.gameState?.waitingForRebuy;
    // An offer that is still open is packed as an item and replayed, so its usual handler sets the
    // countdown and decides whether to call the player.
    if (wait && this._network?.offers.isOpen(wait))
      state.parseChange(XPath.packData('WaitingForRebuy', wait));
  }

  private callForAttention(): void {
    const now = performance.now();
    if (!this.active && now - this._called > SAME_CALL_MS) AudioPlayer.play(PokerSounds.SOUND_ATTENTION);
    // Noted for silent calls too, so each call extends the pause: calls at 0, 400 and 800 ms play
    // one sound, at 0.
    this._called = now;
  }

  private eventListenerSettings(_type: string, _settings: unknown, keys: readonly string[] | null): void {
    // One change can touch both groups of settings, so both are tested. A null list of keys does
    // nothing.
    if (keys?.some(key => CARD_SETTINGS.includes(key))) this.cards.updateCardsSettings();
    if (keys?.some(key => key.startsWith(SessionOptions.TABLE))) this.drawTableState();
  }

  private drawGameType(): void {
    const details = this._network?.details;
    // A card takes its skin prefix when it is created, and `configurate` supplies that prefix, so
    // the type has to wait for it.
    if (details && this._configured) this.cards.setType(details.gameType, !!details.burnCards);
    this.drawTableState();
  }

  /** Draws the countdown. Questions to the player use the local clock, all others the server's clock. */
  private drawCountdown(
    { actionTimer: turn, serverTime }: HubTable,
    { status }: MiniState,
    end: number | undefined,
  ): void {
    const { timer } = this;
    // A question to the player takes precedence over a countdown for the whole table, and the
    // timer is hidden if there is neither.
    timer.visible = end !== undefined || status.active;
    if (end !== undefined) timer.setDelay(turn.running && turn.bankUsed ? 'timeBank' : 'timeNormal', end, 0);
    else if (status.active) timer.setDelay('timeStatus', status.stopTime, serverTime.runtimeOffset);
    else timer.stopDelay();
  }
}

/**
 * The first match wins: a lost connection outranks an open question, which in turn outranks a
 * finished or paused tournament. Without a match, the result is `undefined` and the cards can be
 * shown.
 */
function stateIconOf(
  { closed, connectionReplaced, interrupted, status, details: { tiStatus, tiBreak } }: HubTable,
  asks: boolean,
): string | undefined {
  // The player may still have a seat, but only the table itself can return to it.
  if (closed || connectionReplaced || interrupted) return STATE.closed;
  if (asks) return STATE.decision;
  // The player is out, but the tournament may continue at this table.
  if (status.meRanked && !status.rematchAccepted) return STATE.closed;
  if (tiStatus.current === 'PAUSED') return STATE.paused;
  // A break counts only when no hand is being played, so the cards of the last hand aren't covered
  // too early.
  const onBreak = tiBreak?.active && !status.isHandInAction;
  return tiStatus.play === 'SEATING' || onBreak ? STATE.waiting : undefined;
}

/**
 * Stopping this table outranks sitting out. A sit-out setting of 0 or less counts as off and gives
 * no icon.
 */
function sessionIconOf({ sessionOptions, actionsStates, details }: HubTable): string | undefined {
  if (sessionOptions.stopThisTable) return SESSION.stop;
  if (actionsStates.getGameSetting(ActionsConstants.GS_SIT_OUT) <= 0) return undefined;
  return details.isTournament ? SESSION.sitOutTournament : SESSION.sitOutCash;
}

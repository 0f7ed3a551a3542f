// Types and functions that the subjects of the lobby share. Each subject owns a part of the state and lists its
// answers.
import { Interfaces } from '../../core/events/Interfaces';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { INode } from '../../core/xml/INode';
import { ClientPermissions } from '../../data/ClientPermissions';
import { DataService } from '../../data/DataService';
import type { Answer, DataNetwork } from '../../net/connection/DataNetwork';
import { NetworkCall } from '../../net/connection/NetworkCall';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';
import type { PlayerInfo } from '../../net/parsers/lobby/PlayerInfoDataParser';
import type { Notice } from '../../net/vocabulary/views/Notice';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { NetworkServices } from '../../services/NetworkServices';
import type { PlayerBalance } from '../balance/PlayerBalance';
import type { LobbyRequests } from './LobbyRequests';
import { refusalOf } from './replies';

/** The interface of the lobby for its subjects. */
export interface Lobby extends DataNetwork {
  readonly requests: LobbyRequests;
  readonly balance: PlayerBalance;
  readonly playerInfo: PlayerInfo | undefined;
  /** The player's last request for a table, until the server opens the table or refuses. */
  readonly wish: TableWish;
  /** Called when one of the first answers has arrived, or isn't expected any more. */
  checkOpened(name: string): void;
  responseError(error: ErrorRecord, message?: string): void;
  /** Passes on an answer that only the sender of a request has received, as if nobody had waited for it. */
  dispatch(answer: INode): void;
  refreshBalance(): void;
}

export interface TableWish {
  uiReferrer: string | undefined;
  selectTable: boolean;
  /** True if an internal link caused the request. */
  byLink: boolean;
}

/** Handlers by element name. */
export type Answers = Readonly<Record<string, Answer>>;

export interface Subject {
  readonly answers?: Answers;
  /** Called when the connection is lost. */
  disconnected?(): void;
  destructor?(): void;
}

export const allowed = (permission: string): boolean => ClientPermissions.checkPermission(permission);

export function notify(
  lobby: Lobby,
  state: string,
  priority: number,
  message: string,
  more?: Partial<Notice>,
): void {
  const notice: Notice = { id: NotificationType.ANY, state, priority, message, ...more };
  lobby.callEvent(NetworkCall.SHOW_NOTIFICATION, notice);
}

const reported = new WeakSet<INode>();

/**
 * Reports a refusal that only the sender of the request has received. Returns false if the request failed for another
 * reason. An error doesn't name its request, so it refuses all waiting requests. All listeners get it, but only once.
 */
export function reportRefusal(lobby: Lobby, reason: unknown): boolean {
  if (!refusalOf(reason)) return false;
  const refusal = reason as INode;
  if (!reported.has(refusal)) lobby.dispatch(refusal);
  reported.add(refusal);
  return true;
}

/**
 * Updates the balances after a payment to the player. Tables update their own, because one of their dialogs may wait
 * for the money.
 */
export function moneyCame(lobby: Lobby): void {
  lobby.balance.update();
  for (const network of [lobby, ...NetworkServices.networks.tables])
    Interfaces.cast(network, 'INetBalance')?.balance.update(true);
}

export const readData = <T>(lobby: Lobby, key: string): T | undefined =>
  DataService.getData(DataService.join(lobby.dataRoot, key)) as T | undefined;

/** Publishes a value in the data tree. Removes the key if there is no value. */
export function publish(lobby: Lobby, key: string, value: unknown): void {
  if (value === undefined) lobby.removeData(key);
  else lobby.assignData(key, value);
}

/** Creates a list at a path of the data tree. */
export function newList<T>(path: string): ArrayCollection<T> {
  const list = new ArrayCollection<T>();
  DataService.setData(path, list);
  return list;
}

/** Returns the list at a path. Creates it if it is missing. */
export const listAt = <T>(path: string): ArrayCollection<T> =>
  (DataService.getData(path) as ArrayCollection<T> | undefined) ?? newList(path);

/** Replaces the content of a list with a single change event. */
export function refill<T>(list: ArrayCollection<T>, items: Iterable<T>): void {
  list.lock();
  list.removeAll();
  for (const item of items) list.addItem(item);
  list.unlock();
}

/** Empties lists for good, without an event: views that are closing keep their content. */
export function discard(...lists: ArrayCollection[]): void {
  for (const list of lists) {
    list.lock();
    list.removeAll();
  }
}

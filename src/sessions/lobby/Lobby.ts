// What the subjects of the lobby share. Each subject owns its state and names the answers that it takes.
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

/** The lobby as its subjects see it. */
export interface Lobby extends DataNetwork {
  readonly requests: LobbyRequests;
  readonly balance: PlayerBalance;
  readonly playerInfo: PlayerInfo | undefined;
  /** What the player asked for last, until the server opens the table or refuses. */
  readonly wish: TableWish;
  /** One of the first answers has come, or will never come. */
  checkOpened(name: string): void;
  responseError(error: ErrorRecord, message?: string): void;
  /** Handles an answer that one request has kept for itself as if nobody had waited for it. */
  dispatch(answer: INode): void;
  refreshBalance(): void;
}

export interface TableWish {
  uiReferrer: string | undefined;
  selectTable: boolean;
  /** It came from an internal link. */
  byLink: boolean;
}

/** Handlers by the name of the element. */
export type Answers = Readonly<Record<string, Answer>>;

export interface Subject {
  readonly answers?: Answers;
  /** The connection was lost. */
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
 * Tells of a refusal that only the askers have seen. False when the request failed for another reason. An error names no
 * request: it refuses all that wait, and may be the one that a screen waits for, so all who listen get it, once.
 */
export function reportRefusal(lobby: Lobby, reason: unknown): boolean {
  if (!refusalOf(reason)) return false;
  const refusal = reason as INode;
  if (!reported.has(refusal)) lobby.dispatch(refusal);
  reported.add(refusal);
  return true;
}

/** The player has got money. The tables ask for themselves: a dialog there may wait for just that. */
export function moneyCame(lobby: Lobby): void {
  lobby.balance.update();
  for (const network of [lobby, ...NetworkServices.networks.tables])
    Interfaces.cast(network, 'INetBalance')?.balance.update(true);
}

export const readData = <T>(lobby: Lobby, key: string): T | undefined =>
  DataService.getData(DataService.join(lobby.dataRoot, key)) as T | undefined;

/** Removes the key when there is no value. */
export function publish(lobby: Lobby, key: string, value: unknown): void {
  if (value === undefined) lobby.removeData(key);
  else lobby.assignData(key, value);
}

/** A new list at a path of the data tree. */
export function newList<T>(path: string): ArrayCollection<T> {
  const list = new ArrayCollection<T>();
  DataService.setData(path, list);
  return list;
}

/** The list at a path, made when it is missing. */
export const listAt = <T>(path: string): ArrayCollection<T> =>
  (DataService.getData(path) as ArrayCollection<T> | undefined) ?? newList(path);

/** Replaces what a list holds; its observers see one change. */
export function refill<T>(list: ArrayCollection<T>, items: Iterable<T>): void {
  list.lock();
  list.removeAll();
  for (const item of items) list.addItem(item);
  list.unlock();
}

/** Empties lists for good, and tells nobody: views that are closing keep what they show. */
export function discard(...lists: ArrayCollection[]): void {
  for (const list of lists) {
    list.lock();
    list.removeAll();
  }
}

import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { startPractice } from '../practice/startPractice';
import { QVLog } from '../src/core/log/QVLog';
import { DataService } from '../src/data/DataService';
import { DataKeyTable } from '../src/net/vocabulary/keys/DataKeyTable';
import { NetworkServices } from '../src/services/NetworkServices';
import type { TableChatMessages } from '../src/sessions/table/chatlog/TableChatMessages';
import { HistoryManager } from '../src/sessions/table/history/HistoryManager';
import { HeadlessPlayer } from '../tests/headless/HeadlessPlayer';
import type { FigureRow } from './measure';

setFlagsFromString('--expose-gc');
const collectGarbage = runInNewContext('gc') as () => void;

/** Returns the heap size without the stored hands and the chat, which are kept on purpose. */
const heap = () => {
  HistoryManager.setUserId(String(Math.random()));
  const { dataRoot } = NetworkServices.networks.selectedTable!;
  (DataService.getData(`${dataRoot}.${DataKeyTable.CHAT_MESSAGES}`) as TableChatMessages).clearHands();
  collectGarbage();
  return process.memoryUsage().heapUsed / 2 ** 20;
};

/** Plays at a table. Returns the memory after many hands and after few, including the server's memory. */
async function play(): Promise<[number, number]> {
  const { log, error } = console;
  console.log = console.error = () => undefined;
  // Limit the log, so that it has its full length at the first measurement.
  QVLog.setStoreLimit(500);
  const practice = await startPractice({ seed: 'heap', instant: true });
  const { url, player: login } = practice;
  const player = await HeadlessPlayer.sitDown(url.slice(0, -1), login.name, login.password, 'PLAYMONEY');
  try {
    await player.play(100);
    const early = heap();
    await player.play(1000);
    return [heap(), early];
  } finally {
    player.leave();
    await practice.close();
    Object.assign(console, { log, error });
  }
}

export const figures: FigureRow[] = [
  { name: 'heap after 1,000 hands, against 100', unit: 'MB', figures: play, limit: 1.05 },
];

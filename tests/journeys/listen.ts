import type { Player } from './driver/Player';

/** Collects the client's log from now on. It also has events that are too short to see on a slow computer. */
export function listen(player: Player) {
  const lines: string[] = [];
  player.page.on('console', message => lines.push(message.text()));
  const hears = (part: string, times = 1) =>
    player.until(part, () => lines.filter(line => line.includes(part)).length >= times, 90_000);
  return { lines, hears };
}

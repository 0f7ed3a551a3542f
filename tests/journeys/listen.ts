import type { Player } from './driver/Player';

/** Follows the client's log from now on. What is too brief to be caught on a busy machine leaves its lines there. */
export function listen(player: Player) {
  const lines: string[] = [];
  player.page.on('console', message => lines.push(message.text()));
  const hears = (part: string, times = 1) =>
    player.until(part, () => lines.filter(line => line.includes(part)).length >= times, 90_000);
  return { lines, hears };
}

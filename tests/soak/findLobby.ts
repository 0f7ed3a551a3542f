import type { Player } from '../journeys/driver/Player';
import { raise, reachClient, startContainer } from '../journeys/inContainer';
import { APPLICATION, submitForm } from '../journeys/logIn';

const GONE = /context was destroyed/;
/** The page that the phone's container opens when the client is closed. */
const EMPTY = 'about:blank';
const LONG_CLOSED_MS = 30_000;

/** Starts the client again from the start page of the phone's container. */
export async function reopen(player: Player): Promise<void> {
  await startContainer(player);
  await reachClient(player);
}

/** Stops an action if the client closes, because the browser then never responds to its touch. */
async function unlessClosed<T>({ page }: Player, action: Promise<T>): Promise<T> {
  let since = Date.now();
  let watch: ReturnType<typeof setInterval> | undefined;
  const closed = new Promise<never>((_resolve, reject) => {
    watch = setInterval(() => {
      if (page.url() !== EMPTY) since = Date.now();
      else if (Date.now() - since > LONG_CLOSED_MS) reject(new Error('The context was destroyed'));
    }, 1000);
  });
  try {
    return await Promise.race([action, closed]);
  } finally {
    clearInterval(watch);
  }
}

/** Does something that may close or reload the client. Tries again if that happens. */
export async function steadily<T>(player: Player, act: () => Promise<T>): Promise<T> {
  for (;;) {
    try {
      if (player.page.url() === EMPTY) await reopen(player);
      return await unlessClosed(player, act());
    } catch (error) {
      if (!GONE.test(String(error))) throw error;
      // The client reloads, or it has just begun to close.
      await Promise.race([reachClient(player), player.page.waitForURL(EMPTY, { timeout: 240_000 })]);
    }
  }
}

/** Returns the page that accepts touches now. */
const freePage = ({ page }: Player): Promise<string> =>
  page.evaluate(
    `(app => app?.clickable && app.currentPage?.clickable ? app.currentPage.constructor.name : '')(globalThis.__PIXI_APP__ && ${APPLICATION})`,
  );

/** Presses "back" until the lobby is visible. Logs in if the login form appears. */
export function findLobby(player: Player): Promise<unknown> {
  return steadily(player, () =>
    player.until(
      'the lobby',
      async () => {
        const at = await freePage(player);
        const covered = await player.sees('css=iframe');
        if (at === 'LobbyPage' && !covered && (await player.sees('#homeCash'))) return true;
        const [field] = at === 'LoginPage' && !covered ? await player.all('#inputAcc') : [];
        // A tap next to an open list or menu closes it.
        if (field?.covered) await player.tap({ x: 5, y: 5 });
        else if (field) await submitForm(player, player.practice.player.name);
        else if (at || covered) await raise(player, 'backbutton');
        await player.page.waitForTimeout(700);
        if (player.page.url() === EMPTY) await reopen(player);
        return false;
      },
      120_000,
    ),
  );
}

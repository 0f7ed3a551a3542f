import type { Player } from '../journeys/driver/Player';
import { raise, reachClient, startContainer } from '../journeys/inContainer';
import { APPLICATION, submitForm } from '../journeys/logIn';

const GONE = /context was destroyed/;
/** Where the phone's container leads when the client is closed. */
const EMPTY = 'about:blank';
const LONG_CLOSED_MS = 30_000;

/** From the start page of the phone's container. */
export async function reopen(player: Player): Promise<void> {
  await startContainer(player);
  await reachClient(player);
}

/** What waits for the browser's answer to the touch that closed the client would wait for ever. */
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

/** Does something that may close the client or make it load anew, and again if that came between. */
export async function steadily<T>(player: Player, act: () => Promise<T>): Promise<T> {
  for (;;) {
    try {
      if (player.page.url() === EMPTY) await reopen(player);
      return await unlessClosed(player, act());
    } catch (error) {
      if (!GONE.test(String(error))) throw error;
      // It loads anew, or it was closed and the way out has only begun.
      await Promise.race([reachClient(player), player.page.waitForURL(EMPTY, { timeout: 240_000 })]);
    }
  }
}

/** The page that takes touches now. */
const freePage = ({ page }: Player): Promise<string> =>
  page.evaluate(
    `(app => app?.clickable && app.currentPage?.clickable ? app.currentPage.constructor.name : '')(globalThis.__PIXI_APP__ && ${APPLICATION})`,
  );

/** As a lost player would: the back button until the lobby shows, and the form where that is what shows. */
export function findLobby(player: Player): Promise<unknown> {
  return steadily(player, () =>
    player.until(
      'the lobby to be reached',
      async () => {
        const at = await freePage(player);
        const covered = await player.sees('css=iframe');
        if (at === 'LobbyPage' && !covered && (await player.sees('#homeCash'))) return true;
        const [field] = at === 'LoginPage' && !covered ? await player.all('#inputAcc') : [];
        // A list or menu that is open closes at a touch beside it.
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

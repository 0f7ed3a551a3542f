/*
 * Journeys that show what the side menu changes at tables: settings that act on a hand in progress
 * and survive a reload, a private table with a password, and a picture for the player's seat. What
 * the screen doesn't tell in words is read from the scene in the page, through scripts passed as
 * strings, while the practice server in the test's process provides the hands, messages and
 * accounts. The order within a journey matters: a hand stays at the player's turn while settings
 * change, and the effect is checked before the next action moves it on.
 */
import { readFileSync } from 'node:fs';
import sharp from 'sharp';
import { expect } from 'vitest';
import { customTable } from '../../practice/lobby/games';
import { TestPlayer } from '../../practice/testPlayer';
import { readXml } from '../../practice/xml';
import {
  atTable,
  awaitTurn,
  comeTo,
  holdHands,
  playTurn,
  reload,
  readSeats,
  sitDown,
  tableOf,
  takeSeat,
} from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { accountOf, atRest, closeMenu, inMenu, openMenu, scrollTo, tapEntry } from './logIn';

/**
 * Returns the text of the player's stack as the table shows it. Without such a seat it is an empty
 * string, so a pattern simply doesn't match yet and a wait goes on.
 */
const ownStack = async (player: Player) => (await readSeats(player))[player.practice.player.name] ?? '';
/**
 * With two seats, the button speaks first before the flop, so the player at seat 0 gets the turn
 * immediately, with aces against kings. The $20 of the house are given in cents.
 */
const HEADS_UP = {
  seats: 2,
  house: { 1: 20_00 },
  scripts: [{ button: 0, cards: { 0: 'ad ac', 1: 'kh kd' } }],
};

/**
 * Scrolls first, because the list is longer than the screen and a tap needs a visible target.
 * `area` is the scrolling element that contains the setting.
 */
async function tapSetting(player: Player, name: string, area = '#contentSettings'): Promise<void> {
  await scrollTo(player, `#${name}`, area);
  await player.tap(`#${name}`);
}

/**
 * This is source text, because it runs in the page. It returns a node and everything visible below
 * it; an invisible node ends its branch, so its children are left out even if their own flag says
 * visible.
 */
const SHOWN =
  '(function all(node) { return node.visible ? [node, ...(node.children ?? []).flatMap(all)] : []; })';

/**
 * True when the main seat on the stage has two cards with their backs up. Without such a seat,
 * every() would be true as well, so ask only when the table is on the screen.
 */
const HIDES_CARDS = `${SHOWN}(__PIXI_APP__.stage).filter(node => node.mainSeat).every(
  ({ cards: { cards } }) => cards.length === 2 && cards.every(card => card.isBack()),
)`;

journey(
  'settings change the open table during a hand, and are stored',
  async player => {
    const set = (name: string) => tapSetting(player, name);
    await sitDown(player, 'Test', 20);
    await awaitTurn(player);
    await player.see('#handStrengthLabel');
    await player.tap('#buttonMenu');
    await tapEntry(player, '#btnMyTables');
    await player.see('#myTables 2/2');
    await player.picture('my-tables');

    await tapEntry(player, '#btnGameSettings');
    await set('setting_tableHandsStrength');
    await player.see('#handStrengthLabel Hand hidden');
    await set('setting_tableHidePocketCards');
    await player.until("the player's cards to turn over", () => player.page.evaluate<boolean>(HIDES_CARDS));
    await set('setting_tableStacksAsBb');
    // The switch is tapped again after this check, because the later steps look for a currency in
    // the stack.
    await player.until('big blinds', async () => /BB/.test(await ownStack(player)));
    await set('setting_tableStacksAsBb');
    await set('multiTimeAlways');
    await player.sent('<AcceptMultiBoard value="AlwaysAccept"');
    await set('straddleNever');
    await player.sent('<AcceptStraddleRestraddle value="NeverAsk"');
    await set('setting_chatDrawBalloons');
    // Without balloons in general, the switch for the own ones has no meaning, so it must become
    // disabled.
    await player.until(
      'the second switch to follow',
      async () => !(await inMenu(player, '#setting_chatDrawOwnBalloons', 'enabled')),
    );
    await set('setting_displayMoneyOneWallet');
    await set('setting_displayMoneyInWallet');
    await player.tap('Euro');
    await player.picture('settings');
    await tapEntry(player, '#btnGameSettings');
    await player.see('#labelBalance €');
    await player.until('euros at the table', async () => /€/.test(await ownStack(player)));

    await tapEntry(player, '#btnBuyIn');
    await player.tap('#setting_autoRebuy_NO_LIMIT');
    await player.tap('#lessThan_NO_LIMIT');
    // The leading zero must vanish: the field shows 25, and 25 is also what the reload brings
    // back.
    await player.type('#setting_lessThan_NO_LIMIT', '025');
    await tapSetting(player, 'tableMaximum_NO_LIMIT', '#content_NO_LIMIT');
    await player.see(/^25$/);
    await player.sent(/AutoRebuy/);
    await player.picture('buy-in');

    await tapEntry(player, '#btnMyTables');
    // A tap on the table in the list closes the menu, and the same turn is still open for the
    // call.
    await player.tap('#myTables Test');
    await player.gone('#userAvatar');
    await playTurn(player, 'call');

    // From here on, all values come from what was stored, since the page has lost its state.
    await reload(player);
    await awaitTurn(player);
    await player.see('#handStrengthLabel Hand hidden');
    expect(await player.page.evaluate(HIDES_CARDS)).toBe(true);
    await player.tap('#buttonMenu');
    await player.see('#labelBalance €');
    await tapEntry(player, '#btnGameSettings');
    await player.see('#setting_tableHandsStrength');
    // The first two were on and were switched off; the last two were selected by a tap.
    const kept = {
      setting_tableHandsStrength: false,
      setting_chatDrawBalloons: false,
      multiTimeAlways: true,
      straddleNever: true,
    };
    for (const [name, selected] of Object.entries(kept))
      expect(await inMenu(player, `#${name}`, 'selected')).toBe(selected);
    await tapEntry(player, '#btnBuyIn');
    await player.see('#setting_lessThan_NO_LIMIT 25');
  },
  atTable(HEADS_UP, 600_000),
);

/** Balloons and sounds are too short to catch, so the visible table records their start. */
const WATCH_TABLE = `{
  window.game = ${SHOWN}(__PIXI_APP__.stage).find(node => node.audioPlayer);
  window.noted = [];
  const { audioPlayer, seats } = game;
  const play = audioPlayer.play.bind(audioPlayer);
  audioPlayer.play = (id, ...rest) => {
    const sound = play(id, ...rest);
    if (sound) noted.push(id);
    return sound;
  };
  for (const seat of seats.active) {
    const show = seat.showBallonToolTip.bind(seat);
    seat.showBallonToolTip = text => (noted.push(text), show(text));
  }
}`;

journey(
  'cards, avatars, mucking, balloons, sounds, insurance and table switches follow their settings, which are stored',
  async player => {
    // A set, because one switch is tapped twice below and still needs to be compared only once. It
    // keeps the order of the taps, so the two lists read from it have the same order.
    const changed = new Set<string>();
    const set = (name: string) => (changed.add(name), tapSetting(player, name));
    const ask = <T>(script: string) => player.page.evaluate<T>(script);
    const noted = () => ask<string>('noted.join()');
    const openSettings = async () => {
      await player.tap('#buttonMenu');
      await tapEntry(player, '#btnGameSettings');
    };
    // Sends a chat line as the server would, to all viewers of the table, and returns when the
    // client has received it. The text goes into the message as it is, so it must not contain XML
    // characters.
    const say = async (seat: number, text: string) => {
      const sender = tableOf(player, 'Test').seats[seat]!.profile.nickname;
      const line = `<ChatMessage sender="${sender}" level="PLAYER" seat="${seat}">${text}</ChatMessage>`;
      for (const viewer of tableOf(player, 'Test').viewers) viewer.send(line);
      await player.received(text);
    };
    // The other table deals nothing until dealAtOther() is called near the end, so it can't ask
    // the player for a turn in between.
    const dealAtOther = holdHands(player, 'Other');
    await comeTo(player, 'Test');
    await takeSeat(player, 20);
    await awaitTurn(player);
    // The script wraps the table that is visible now, so it must run after the player has arrived
    // there and before the first sound or balloon that counts.
    await ask(WATCH_TABLE);
    const other = tableOf(player, 'Other');
    // The player joins at the server, and the message that opens the table is then sent to the
    // lobby connection, as if the server had seated them.
    other.join(accountOf(player), 20_00);
    player.practice.switches.sendFrame(other.openingXml(), { place: 'lobby' });
    await player.until('the second table', async () => (await player.all('#miniTable')).length === 2);
    // No further hand follows the current one, so the stack after the win stays as it is until the
    // end.
    holdHands(player, 'Test');
    await playTurn(player, 'call');
    await player.until('a voice', async () => (await noted()).includes('voiceCall'));
    await awaitTurn(player);

    await openSettings();
    // Each setting has an expression for the page that is true while the setting is on. It is
    // checked before and after the tap, so a condition that is false from the beginning can't pass
    // for an effect.
    for (const [name, holds] of Object.entries({
      setting_cardsFourColored: `${SHOWN}(game).some(node => node._fourColored && !node.isBack())`,
      setting_showAvatars: 'game.seats.active.some(seat => seat.avatarEntity.visible)',
      setting_tableShowHud: 'game.seats.active.some(seat => seat.isShowHud)',
      setting_tableAutoMuck: "game.session.actionsStates.getGameSetting('gameSettingAutoMuck')",
    })) {
      expect(await ask(holds), name).toBeTruthy();
      await set(name);
      await player.until(`${name} to be off`, async () => !(await ask(holds)));
    }
    await set('setting_tableAutoSwitchTables');
    await set('setting_voiceMute');
    await set('insuranceNever');
    await set('animationsFast');
    await set('setting_chatDrawBalloons');
    // Balloons are off for this line. Then they are on again except for the player's own, so the
    // line from seat 0 must stay without a balloon too.
    await say(1, 'unseen');
    await set('setting_chatDrawBalloons');
    await set('setting_chatDrawOwnBalloons');
    await say(0, 'unseen too');
    await say(1, 'hello');
    // The permitted line comes last. When its balloon has appeared, the two earlier ones have had
    // their chance, and one search for "unseen" covers both texts.
    await player.until('a balloon', async () => (await noted()).includes('hello'));
    expect(await noted()).not.toContain('unseen');
    await closeMenu(player);

    // The table must be audible again before the next action, or its silence would prove nothing.
    await player.until('the table to be heard', () => ask('!game.audioPlayer.muted'));
    // Emptying the list keeps the same array. It separates the sounds of the next action from the
    // earlier ones.
    await ask('noted.length = 0');
    // Seat 1 has checked the flop, so this button sends a check. Seat 1 then goes all-in on the
    // turn, which brings the button "Call" back. The check must be heard, but without the muted
    // voice.
    await playTurn(player, 'call');
    await player.see('#buttonGameMid Call');
    expect(await noted()).toMatch(/check/i);
    expect(await noted()).not.toContain('voice');

    await openSettings();
    await set('setting_volumeMute');
    await closeMenu(player);
    await ask('noted.length = 0');
    await playTurn(player, 'call');
    // "insuranceNever" was chosen above, so the offer is refused without a question to the player.
    await player.sent('<BuyInsurance accept="false"');
    // The house brought $15, so the pot is about $30. With the $5 that the player kept, the stack
    // is a little over $30, less any rake.
    await player.until('the pot', async () => /\$3\d/.test(await ownStack(player)));
    // Only sounds that really started are noted, so an empty list means silence for the whole end
    // of the hand.
    expect(await noted()).toBe('');

    // The other table asks for a turn now. With automatic switching off, the stack below must
    // still be the one won at the first table.
    dealAtOther();
    // The strip shows the time of the turn at the other table, but the client doesn't switch there.
    await player.see(/^[56]\d\d$/);
    await openSettings();
    expect(await ownStack(player)).toMatch(/\$3\d/);

    // Returns pairs of name and state for the switches touched in this journey. The screen has to
    // be open, which the first line waits for.
    const readSwitches = async () => {
      await player.see('#contentSettings');
      return Promise.all(
        [...changed].map(async name => [name, await inMenu(player, `#${name}`, 'selected')]),
      );
    };
    // Read before the reload and compared with a second reading after it, so no expected state
    // needs to be written here for any switch.
    const chosen = await readSwitches();
    await reload(player);
    await openSettings();
    expect(await readSwitches()).toEqual(chosen);
  },
  {
    loggedIn: true,
    practice: {
      times: { turn: 600_000 },
      tables: [
        customTable({
          ...HEADS_UP,
          house: { 1: 15_00 },
          insurance: true,
          scripts: [
            { ...HEADS_UP.scripts[0], board: '2c 7d 9s 3h 4c', moves: { 1: 'check, check, all-in' } },
          ],
        }),
        customTable({ ...HEADS_UP, id: '9002', name: 'Other' }),
      ],
    },
  },
);

journey(
  'a private table gets its password unchanged, and a second player uses it to join',
  async player => {
    // Both "<" and the quotation mark have a meaning in XML, so the password survives only if it
    // is escaped in the message and read back correctly.
    const password = 'a<"b';
    await atRest(player, '#homeCash');
    await openMenu(player);
    await tapEntry(player, '#btnPrivateTables');
    await player.tap('#comboStakes');
    await player.tap('$0.50/$1');
    await tapSetting(player, 'checkBoxPassword', '#body');
    // A table with a password can't be created while the field is still empty.
    await player.until(
      'Create to wait for a password',
      async () => !(await inMenu(player, '#create', 'enabled')),
    );
    await scrollTo(player, '#password', '#body');
    await player.type('#password', password);
    await player.picture('form');
    // The password stays when the settings arrive again after a reconnection.
    player.wire.clear();
    // Dropping the connection makes the client log in again and receive the settings a second
    // time. The wire is cleared before, so the wait below can't be satisfied by the first time.
    player.practice.switches.drop({ place: 'lobby' });
    await player.received('<PrivateTableSettings');
    await player.tap('#create');
    await player.see('#seatsBuilder');
    // Exactly one request is expected, with the stakes as plain numbers: $0.50/$1 becomes 0.5 and
    // 1. readXml undoes the escaping, so the password is compared as it was typed.
    expect(player.wire.sent('<CreatePrivateTable').map(text => readXml(text)?.attributes)).toMatchObject([
      { gameType: 'TEXAS_HOLDEM', walletType: 'USD', lowStake: '0.5', highStake: '1', password },
    ]);
    await takeSeat(player);

    const { practice } = player;
    // The new table is the last one in the list of the server.
    const { id } = practice.world.tables.at(-1)!.settings;
    practice.world.accounts.add('anna', practice.player.password).cash.USD = 100_00;
    const lobby = await (await TestPlayer.logIn(practice, 'anna')).open('EnterLobby');
    // The wrong password is only the beginning of the right one, so a comparison that stops early
    // would let it through.
    expect((await lobby.ask('JoinGame', 'Error', { id, amount: 50, password: 'a' })).attributes.code).toBe(
      '023',
    );
    await lobby.ask('JoinGame', 'OpenTable', { id, amount: 50, password });
    // The second player has no browser, and joins through a bare connection. The first one must
    // see them at the table.
    await player.see('#seatsBuilder anna');
  },
  { loggedIn: true, practice: { times: { turn: 600_000 } } },
);

/** Creates a picture that is green from 25% to 75% of its width, and red at both sides. */
const stripes = (width: number, height: number) =>
  sharp(
    Buffer.from(
      `<svg width="${width}" height="${height}" viewBox="0 0 1000 500" preserveAspectRatio="none"><path d="M0 0h1000v500H0z" fill="#f00"/><path d="M250 0h500v500H250z" fill="#0f0"/></svg>`,
    ),
  )
    .png()
    .toBuffer();

journey(
  'a picture of the player is cropped, uploaded once and visible at the table',
  async player => {
    const { page } = player;
    const account = accountOf(player);
    const choose = async (buffer: Buffer, name = 'me.png') => {
      // The current picture is the button for the next one; without a picture, it is the entry
      // LOCAL.
      await player.tap(`#customAvatarSelector #${account.pictures[0] ?? 'LOCAL'}`);
      // A phone also offers its camera. On a computer, a player without a picture gets no question.
      if (account.pictures.length) await player.tap('STR_BUTTON_AVATAR_CHOOSE_FILE');
      await (await chooser).setFiles({ name, mimeType: name.endsWith('png') ? 'image/png' : '', buffer });
      // Prepares the wait for the next call, since the listener has to exist before the tap that
      // opens the dialog. A timeout of 0 means no limit, because minutes may pass between two
      // pictures.
      chooser = page.waitForEvent('filechooser', { timeout: 0 });
      // The last of these waits is never used and fails when the page closes. Without a handler,
      // that would be an unhandled rejection.
      chooser.catch(() => {});
    };
    let chooser = page.waitForEvent('filechooser', { timeout: 0 });
    const uploads: Buffer[] = [];
    const { storage } = player.practice.world;
    const add = storage.add.bind(storage);
    // Keeps a copy of the reference to each upload and then stores it as usual, so the test can
    // look at what really reached the server.
    storage.add = upload => (uploads.push(upload), add(upload));

    await atRest(player, '#homeCash');
    await openMenu(player);
    await player.tap('#buttonAvatar');
    await player.tap('#avatar-fox');
    await player.until('the fox', () => account.avatar === 'avatar-fox');

    player.expectFault('Loaded file is not an image');
    // Name and type claim a PNG, but the content is plain text, so the client has to notice it
    // when it loads the file.
    await choose(Buffer.from('no picture'));
    await player.see('STR_ERROR_AVATAR_INVALID_FILE');

    await choose(await stripes(1000, 500));
    await player.see('#buttonAccept');
    await player.gone('STR_ERROR_AVATAR_INVALID_FILE');
    await player.picture('cropper');
    await player.tap('#buttonAccept');
    // The name of the avatar changes from the fox to one that begins with "upload-", so this is
    // the sign that the server has accepted the picture.
    await player.until('the upload', () => account.avatar.startsWith('upload-'));
    expect(uploads).toHaveLength(1);
    expect(await sharp(uploads[0]).metadata()).toMatchObject({ format: 'png', width: 208, height: 208 });
    const [red, green] = (await sharp(uploads[0]).stats()).channels;
    // The middle square of 1000 × 500 covers columns 250 to 749, which is exactly the green part.
    // No pixel may have any red, and each must have full green; a crop that is slightly off would
    // bring red in.
    expect([red?.max, green?.min]).toEqual([0, 255]);
    await player.see('#customAvatarSelector #status');
    await player.picture('avatars');

    // A drag moves the visible part to the edge of the picture.
    await choose(await stripes(5000, 3000));
    await player.see('#buttonAccept', 60_000);
    await player.drag('#avatarCropper', { dx: 340 });
    await player.tap('#buttonAccept');
    // The pictures are listed in the order of their uploads, so index 1 is the second one, and it
    // must also be the one in use.
    await player.until('the second upload', () => account.avatar === account.pictures[1]);
    expect((await sharp(uploads[1]).stats()).channels[0]?.max).toBe(255);

    // A phone's format. The picture has 400 × 300 pixels, and is blue with green from column 100 to 299.
    await choose(readFileSync(new URL('../fixtures/photo.heic', import.meta.url)), 'me.heic');
    await player.see('#buttonAccept', 60_000);
    await player.tap('#buttonAccept');
    await player.until('the third upload', () => account.avatar === account.pictures[2]);
    const photo = (await sharp(uploads[2]).stats()).channels;
    // The middle square of 300 covers columns 50 to 349, of which 200 are green and 100 are blue.
    // Squeezing the whole width into the square would make both equal. Averages tolerate the small
    // errors of a lossy format.
    expect(photo[1]!.mean).toBeGreaterThan(photo[2]!.mean);

    await closeMenu(player);
    await sitDown(player);
    // Searches the nodes of the current page for an image whose address contains the new avatar.
    // Its `valid` flag must be set too, so an address without a loaded picture isn't enough.
    await player.until('the picture at the seat', () =>
      page.evaluate(`(() => {
        const shows = node => node.imageUrl?.includes('${account.avatar}') && node.valid || node.children.some(shows);
        return shows(__PIXI_APP__.stage.children.find(child => child.system).currentPage);
      })()`),
    );
  },
  atTable(HEADS_UP, 600_000),
);

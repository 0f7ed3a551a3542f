/*
 * Covers the panels that open beside a running table: the chat, and the statistics of another
 * player with a note. Most journeys sit down and wait for the player's turn before they open a
 * panel, and the long time limit of the table leaves room for the checks. Chat lines are either
 * sent straight to the client with `tell` or typed by one of two real players. What is kept is
 * checked in the practice world and once more after a reload.
 */
import { expect } from 'vitest';
import {
  atTable,
  awaitTurn,
  awaitValue,
  comeTo,
  element,
  read,
  reload,
  tableOf,
  takeSeat,
  tell,
  tellState,
} from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';

const TABLE = { seats: 6, small: 100, big: 200, house: { 1: 200_00, 3: 200_00 } };

const line = (text: string, level = 'PLAYER') =>
  `<ChatMessage sender="guest" level="${level}" seat="-1">${text}</ChatMessage>`;

journey(
  "the chat counts unread lines, and older lines don't move the visible ones",
  async player => {
    await comeTo(player);
    await takeSeat(player);
    await awaitTurn(player);
    tell(player, line('one'), line('Be kind', 'ADMIN'), line('two'), line('three'));
    // All four lines count as unread. The icon comes from the line of the administrator, even
    // though lines of players followed it.
    await awaitValue(player, 'buttonChat', 'status', '4');
    expect(await read(player, 'buttonChat', 'icon')).toBe('iconMenuChatAdmin');
    await player.picture('unread');
    await player.tap('#buttonChat');
    await player.see('#chatLines three');
    expect(await read(player, 'buttonChat', 'status')).toBe('0');
    // The input only gets the cursor after a tap.
    expect(await read(player, 'chatInput', 'focused')).toBe(false);
    await player.picture('chat');
    await player.tap('#buttonChat');
    await player.gone('#chatLines');

    tell(player, ...Array.from({ length: 200 }, (_, index) => line(`line ${index + 1}.`)));
    await awaitValue(player, 'chat', '_queue.at(-1)?.simpleText.includes("line 200.")', true);
    await player.tap('#buttonChat');
    await player.see('#chatLines line 200.');
    const count = () => read<number>(player, 'chatLines', '_rows.all.length');
    // Opening the chat builds only the newest 80 of the lines.
    expect(await count()).toBe(80);
    // Replaces the list's method with one that records the visible texts and their heights
    // directly before and after older lines are inserted. Both records are made within one call,
    // so the drag that is going on can't shift the lines between them.
    await player.page.evaluate(`{
      const list = ${element('chatLines')}, restore = list.restoreMessages.bind(list);
      const view = () => probe.look().filter(seen => seen.text && seen.within.includes('chatLines'))
        .map(({ text, box }) => text + Math.round(box.y)).sort();
      globalThis.restored = [];
      list.restoreMessages = lines => { const before = view(); restore(lines); restored.push([before, view()]); };
    }`);
    // Pulls the list down from just below its top edge, again and again, until older lines are
    // loaded.
    await player.until('older lines', async () => {
      const { x, y } = (await player.see('#chatLines')).box;
      await player.drag({ x: x + 100, y: y + 10 }, { dy: 700 });
      return (await count()) > 80;
    });
    const restored = await player.page.evaluate<string[][][]>('restored');
    // One insertion has added exactly 80 more lines.
    expect([await count(), restored.length]).toEqual([160, 1]);
    const [before, after] = restored[0]!;
    // Two empty records would also be equal, so the comparison only means something if enough
    // lines were visible.
    expect(before!.length).toBeGreaterThan(5);
    expect(after).toEqual(before);

    // After sending a line, the chat scrolls to the newest one.
    await player.type('#chatInput', 'back');
    await player.tap('#buttonSend');
    await player.see('#chatLines player: back');
  },
  atTable(TABLE, 600_000),
);

journey(
  "two players see each other's lines exactly as typed, but not each other's cards",
  async player => {
    // Mixes tags, a comment, an ampersand, template signs and brackets, each of which could be
    // lost or interpreted on the way. The spaces typed around it later are expected to disappear.
    const TYPED = '<b>gl</b> & {a|b} $$x<br>anna: [sep] <!--yes-->';
    await comeTo(player);
    await takeSeat(player);
    const other = await player.second('anna');
    await comeTo(other);
    await takeSeat(other);
    await Promise.all([player.received('<DealingCards'), other.received('<DealingCards')]);
    // The check for templates also sees the line while only half of it is typed.
    for (const one of [player, other]) one.expectFault(TYPED.slice(0, TYPED.indexOf('|') + 1));
    await player.tap('#buttonChat');
    await player.type('#chatInput', `  ${TYPED} `);
    await player.press('Enter');
    await awaitValue(other, 'buttonChat', 'icon', 'iconMenuChatPlayer');
    await other.tap('#buttonChat');
    await other.see(`#chatLines player: ${TYPED}`);
    await other.type('#chatInput', 'you too');
    await other.tap('#buttonSend');
    await player.see('#chatLines anna: you too');
    await player.picture('two players');
    // Searches everything a player has received for the two scripted pairs, in upper or lower
    // case. A player who also got the other's cards would have four matches instead of two.
    const known = (one: Player) =>
      one.wire
        .received()
        .join('')
        .match(/>(ah|ad|kh|kd)</gi)
        ?.toSorted()
        .join('');
    // A set, because either player may have got the aces.
    expect(new Set([known(player), known(other)])).toEqual(new Set(['>ad<>ah<', '>kd<>kh<']));
  },
  atTable(
    { ...TABLE, seats: 2, house: {}, scripts: [{ button: 0, cards: { 0: 'ah ad', 1: 'kh kd' } }] },
    600_000,
  ),
);

journey(
  "a tap on a seat shows the player's statistics, and stores a note with its colour",
  async player => {
    const NOTE = 'Calls <too> much<br> & <!--no--> more';
    // The figures are changed before the player arrives at the table, so the client reads them
    // from the start.
    const { stats, profile } = tableOf(player).seats[3]!;
    const account = [...player.practice.world.accounts.all][0]!;
    Object.assign(stats.fixed, { VPIP: 23.7, PFR: 33, AFQ: 58, HANDS: 40, RAKED_HANDS: 12, WON: 120 });
    const openPanel = async () => {
      await player.tap(`#seatsBuilder ${profile.nickname}`);
      // Waits for the end of the opening movement, so that later taps hit their targets.
      await awaitValue(player, 'hudPanel', '_phase', 'open');
    };
    await comeTo(player);
    await takeSeat(player);
    await awaitTurn(player);
    await openPanel();
    // 23.7 appears as 23, so the value is cut off and not rounded.
    expect(await player.texts('#ringVPIP')).toContain('23');
    expect(await player.texts('#handStats')).toContain('12/40');
    await player.tap('#buttonBuddy');
    await awaitValue(player, 'buttonBuddy', 'action', 'removeBuddies');
    await player.tap('#buttonMute');
    await awaitValue(player, 'buttonMute', 'action', 'unmutePlayer');
    await player.type('#noteArea', NOTE);
    await player.tap('#noteBlue');
    await player.picture('statistics');
    await player.tap('#gameStyleInfo #GameStyle');
    await awaitValue(player, 'GameStyleDescription', 'alpha', 1);
    await player.picture('style');
    await player.tap({ x: player.page.viewportSize()!.width / 3, y: 12 });
    await player.gone('#hudPanel');
    // The account keeps the colour as text, while the client reads it back as a number. Waiting
    // here makes sure that the note is stored before the reload.
    await player.until('the note to be kept', () => account.notes.get(profile.uuid)?.mark === '5');
    expect(account.notes.get(profile.uuid)?.text).toBe(NOTE);

    await reload(player);
    await awaitTurn(player);
    await openPanel();
    // The page has been loaded again, so text and colour come from what was kept, with the tags
    // still unchanged.
    expect(await read(player, 'noteArea', 'text')).toBe(NOTE);
    expect(await read(player, 'playerNote', 'noteColor')).toBe(5);
    await player.turn();
    await player.see('#hudPanel #separatorVertical');
    await player.picture('turned');
    // A new state of the table closes the panel.
    tellState(player);
    await player.gone('#hudPanel');
  },
  { ...atTable(TABLE, 600_000), upright: true },
);

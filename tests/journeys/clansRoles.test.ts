/*
 * Tests a clan's screens from two sides: which controls a role offers, and whether hostile text
 * survives each screen unchanged. The first journey changes the player's role in the practice
 * world and sends the matching frame, so that the open client adapts without a reload. The second
 * puts markup and special characters into names and descriptions before the client loads them.
 * Both end a membership and use `landOnList` to check that the client is back at the list and has
 * closed its clan connection.
 */
import { expect } from 'vitest';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { actOn, backToLobby, clanOf, enterClan, go, openClans, transfer } from './inClan';
import { atRest } from './logIn';

const KITCHEN = 'Friday Kitchen Table';
const MANAGING = ['#buttonAddTable', '#buttonMembers', '#buttonTransfer'];
/** Buttons on a member's tooltip. */
const ACTIONS = ['Set role', 'Remove', 'Note'];

/**
 * Sends a frame to the client's clan connection, as if the server had decided something.
 */
const tell = ({ practice }: Player, frame: string) => practice.switches.sendFrame(frame, { place: 'clan' });

async function landOnList(player: Player, without: string): Promise<void> {
  await atRest(player, '#buttonFind');
  await player.gone(`#clansList ${without}`);
  // A socket without a session passes too, because undefined differs from "clan".
  await player.until("the clan's socket to close", () =>
    [...player.practice.world.sockets].every(({ session }) => session?.place !== 'clan'),
  );
}

journey(
  'the screens depend on the role of a member, until the player is excluded',
  async player => {
    const clan = clanOf(player, KITCHEN);
    const me = clan.members[0]!;
    // Changes both sides. The world judges later requests by `me.role`, while the client draws its
    // buttons from the frame.
    const becomes = (role: typeof me.role) => {
      me.role = role;
      tell(player, `<MemberInfo id="${me.id}" uuid="${me.holder.uuid}" role="${role}" balance="3000"/>`);
    };
    await openClans(player);
    await player.picture('my clans');
    await enterClan(player, KITCHEN);
    await player.see('By the Fridge');
    // The second argument of `expect` names the button in a failure.
    for (const button of MANAGING) expect(await player.sees(button), button).toBe(false);
    await go(player, '#buttonEdit', '#btnDelete Leave');
    expect(await player.sees('#clanNameInput')).toBe(false);
    await player.picture('as a member');

    becomes('MANAGER');
    await player.see('#clanNameInput');
    await player.tap('#btnDelete Delete');
    await player.see('STR_CLANS_QUIT_TITLE_LEAVE');
    await player.tap('Cancel');
    await player.gone('STR_CLANS_QUIT_QUESTION');
    // Another clan in the world already has this name, so the attempt to save must be refused and
    // must not report success.
    await player.type('#clanNameInput', 'Night Owls');
    await player.tap('#btnOk');
    await player.see('Another clan has this name.');
    await player.gone('STR_CLAN_MESSAGE_SAVED');
    await backToLobby(player);
    for (const button of MANAGING) await player.see(button);

    await go(player, '#buttonMembers', '#buttonRequests');
    // Returns the known actions on a member's tooltip, in the order of ACTIONS, and leaves the
    // tooltip closed for the next call.
    const offered = async (name: string) => {
      await player.tap(`#membersList ${name}`);
      await player.see(`#memberToolTip ${name}`);
      const captions = (await player.texts('#memberToolTip')).filter(text => !text.includes(name));
      const known = await Promise.all(ACTIONS.map(one => player.sees(`#memberToolTip ${one}`)));
      // Both close the tooltip, and don't leave the page.
      await (name === 'paco' ? player.press('Escape') : player.tap('#title'));
      await player.gone('#memberToolTip');
      const offered = ACTIONS.filter((_, index) => known[index]);
      // Catches an unknown button: with the captions "Note" and "Ban", one action is known but two
      // captions exist, so the lengths differ.
      expect(captions).toHaveLength(offered.length);
      return offered;
    };
    // A manager can remove one of these two members but not the other, and can't set a role for
    // either.
    expect(await offered('Lotta')).toEqual(['Note']);
    expect(await offered('paco')).toEqual(['Remove', 'Note']);
    becomes('MEMBER');
    await player.gone('#buttonRequests');
    expect(await offered('paco')).toEqual(['Note']);

    await actOn(player, 'paco', 'Note');
    await player.see('#noteInput');
    // The world must drop the membership before the error arrives, because the client then returns
    // to a list that must lack this clan.
    clan.exclude(clan.members[1]!.holder, me.id);
    tell(player, '<Error code="047"/>');
    await landOnList(player, KITCHEN);
    await player.gone('#noteInput');

    // The clan ends while a screen without its own connection covers the lobby.
    await enterClan(player, 'Night Owls');
    await go(player, '#buttonFilters', '#buttonReset');
    await player.tap('#hideEmpty');
    // Removes the first clan of the world, which is the one the player has just entered.
    player.practice.world.clans.shift();
    tell(player, '<ClanDeleted/>');
    await player.received('<ClanDeleted');
    // The filters lead back to the lobby as a rule, but that clan is gone, so "back" must end at
    // the list.
    await player.tap('#buttonBack');
    await landOnList(player, 'Night Owls');
    await go(player, '#buttonBack', '#buttonClans');
  },
  { loggedIn: true },
);

/**
 * Holds a tag, a placeholder, a bar and a dollar sign, which careless formatting, splitting or
 * replacing would alter.
 */
const HOSTILE = '<b>{x}|$';

journey(
  'texts that players typed appear unchanged, and a deleted clan leads back to the list',
  async player => {
    const clan = clanOf(player, 'Night Owls');
    const member = clan.members[1]!;
    // `&amp;` must also appear as these five characters, and not as a single "&".
    const about = `<a href="x">${HOSTILE}</a> &amp; <!-- --><br>[sep]`;
    // The texts change before the client opens the clans, so it receives them with its first list.
    Object.assign(clan, { name: HOSTILE, description: about });
    member.holder.nickname = HOSTILE;
    Object.assign(clanOf(player, 'Harbour Lights'), { name: `${HOSTILE}2`, description: about });
    clanOf(player, KITCHEN).description = about;
    player.expectFault('{x}');

    await openClans(player);
    await player.tap('#buttonFind');
    await player.type('#interaction #input', '40007');
    await player.tap('#buttonAccept');
    await player.see(`#header ${HOSTILE}2`);
    await player.see(`#inputDescription ${about}`);
    await player.tap('#buttonClose');
    await player.gone('#inputDescription');
    await enterClan(player, KITCHEN);
    await go(player, '#buttonEdit', `#clanInfo ${about}`);
    await backToLobby(player);
    await go(player, '#buttonBack', '#buttonFind');

    await enterClan(player, HOSTILE);
    await player.see(`#clanName ${HOSTILE}`);
    await player.type('#inputNameFilter', 'Roost');
    await player.gone('Owlets');
    await go(player, '#buttonMembers', `#membersList ${HOSTILE}`);
    await actOn(player, HOSTILE, 'Note');
    await player.see(`#header ${HOSTILE}`);
    await player.type('#noteInput', HOSTILE);
    await player.tap('#buttonAccept');
    await player.received('<PlayerNotesChanged');
    await player.gone('#noteInput');
    await player.tap(`#membersList ${HOSTILE}`);
    await player.see('#memberToolTip Germany');
    // One text is the nickname and the other is the note saved just before.
    expect((await player.texts('#memberToolTip')).filter(text => text.includes(HOSTILE))).toHaveLength(2);
    await player.picture('member');
    await player.tap('#memberToolTip Set role');
    await player.see(`Set clan role: ${HOSTILE}`);
    await player.tap('#rolesList Member');
    await player.tap('#buttonAccept');
    await player.gone('#rolesList');
    // Polls the list, because the new role can arrive after the dialog has closed. One manager
    // remains when the change is visible.
    await player.until('the new role', async () => (await player.all('#membersList Manager')).length === 1);
    await backToLobby(player);
    await player.see('Owlets');
    await player.picture('lobby');

    await go(player, '#buttonTransfer', '#totalBalance');
    // The filter must compare plain text. As a regular expression, the empty part after the bar
    // would match each name, and the other member would stay.
    await player.type('#inputNameFilter', '{x}|');
    await player.gone('#membersList tomsen');
    // The first amount is the text on the screen, the second the number to enter. The member's
    // balance rises from 8,150 to 8,157.50.
    await transfer(player, '#buttonSendOut', [HOSTILE], '7.50', 7.5);
    await player.see('#membersList 8,157.50');
    await player.tap('#buttonTransfersHistory');
    await player.see(`#transferHistoryList ${HOSTILE}`);
    await backToLobby(player);

    await go(player, '#buttonEdit', `#clanNameInput ${HOSTILE}`);
    // Saves without an edit. Name and description travel to the form and back, so an escaped or
    // lost character would show in the comparison below.
    await player.tap('#btnOk');
    await player.sent('<UpdateClan');
    await player.picture('as a director');
    expect(clan).toMatchObject({ name: HOSTILE, description: about });
    await player.tap('#btnDelete');
    await player.see('Delete the clan for all its members?');
    await player.tap('#interaction Delete');
    await landOnList(player, HOSTILE);
    await go(player, '#buttonBack', '#buttonClans');
  },
  { loggedIn: true },
);

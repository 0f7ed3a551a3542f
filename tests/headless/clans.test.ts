/*
 * Checks a clan's connection against the practice server: which requests it sends, how its lists
 * and balances follow the answers, and when it reconnects or stays closed. `enter` opens the
 * clan's network, then the tests call its request methods or push frames with `tell`, and let time
 * pass before they look at the clan's records. `visit.sent()` gives only the names since its
 * previous call, so a call whose result is dropped marks the start of a check.
 */
import { expect, test } from 'vitest';
import { XPath } from '../../src/core/xml/XPath';
import { DataService } from '../../src/data/DataService';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { until } from '../../src/net/connection/testPeer';
import { NetworkServices } from '../../src/services/NetworkServices';
import type { ClanNetwork } from '../../src/sessions/clan/ClanNetwork';
import { rawText } from '../../src/sessions/clan/records';
import { heard, Visit } from './testVisit';

const visit = new Visit();
/**
 * In the first clan the player may manage, and three joining requests are waiting. In the second
 * one he is a plain member.
 */
const [DIRECTED, JOINED] = ['20418', '31502'];

async function enter(clanId: string): Promise<ClanNetwork> {
  await visit.enter();
  visit.sent();
  const clan = NetworkServices.networks.openClan(clanId)!;
  await until(() => clan.connected);
  await visit.pass(1000);
  return clan;
}

async function tell(...frames: string[]): Promise<void> {
  for (const frame of frames) visit.practice.switches.sendFrame(frame, { place: 'clan' });
  await visit.pass(300);
}

const data = (clan: ClanNetwork, key: string) => DataService.getData(DataService.join(clan.dataRoot, key));
/**
 * GetMyTransfersHistory matches none of these words, so the test about that request searches
 * `visit.sent()` directly.
 */
const ofClan = () => visit.sent().filter(name => /Clan|Member|Templates|Joining/.test(name));
/**
 * Reads `source` and not the filtered rows, so a member is found even while a filter hides all of
 * them.
 */
const member = (clan: ClanNetwork, name: string) =>
  clan.membersList.source!.find(row => row.nickname === name)!;

test.each([
  [DIRECTED, ['GetTableTemplates', 'GetJoiningRequests'], 3],
  [JOINED, [], 0],
])(
  "the lobby of clan %s requests the data for the player's role, and refreshes it every 30 s",
  async (id, managing, waiting) => {
    const clan = await enter(id);
    expect(ofClan()).toEqual(['EnterClanLobby', 'GetMembers', 'GetMemberInfo', ...managing]);
    expect([clan.opened, data(clan, 'clanCanManage'), clan.joinRequests.length]).toEqual([
      true,
      !!waiting,
      waiting,
    ]);
    // Entering took about 1 s, so this stops near 29 s, before the refresh, and the next 2.5 s go
    // past it. In the refresh, the manager's requests are expected twice.
    await visit.pass(28_000);
    expect(ofClan()).toEqual([]);
    await visit.pass(2500);
    expect(ofClan()).toEqual(['GetClanDetails', 'GetMembers', 'GetMemberInfo', ...managing, ...managing]);
  },
);

test("the lists follow the director's changes, even with a filter, and the chips add up", async () => {
  const clan = await enter(DIRECTED);
  const [yuki, oda, niko] = clan.joinRequests.toArray();
  clan.membersList.filterFunction = () => false;
  clan.requestApproveRequest(yuki!.id);
  clan.requestDeclineRequest(oda!.id);
  // The note contains the characters that end a CDATA section, and markup, and must come back
  // unchanged.
  clan.requestSetPlayerNotes(niko!.uuid, '2', 'a ]]> <b>');
  clan.requestAppointToRole(member(clan, 'elio').id, 'MANAGER');
  clan.requestExcludeMember(member(clan, 'rosalind').id);
  await visit.pass(1000);
  expect([data(clan, 'clanMembers'), data(clan, 'clanRequests')]).toEqual([8, 1]);
  expect(rawText(niko!._source, 'PlayerNotes')).toBe('a ]]> <b>');
  expect(member(clan, 'elio').role).toBe('MANAGER');
  // Transfers only move chips between the clan and its members, so the sum must stay exact, even
  // after fractions such as 0.1 and 0.2.
  const chips = () => clan.balanceAllMembers + XPath.number(clan.details, '@balance');
  expect(chips()).toBe(100_000);

  const refused = heard(clan, NetworkCall.REQUEST_ERROR);
  // The first two transfers succeed. The negative amount and the excessive one give 065, and the
  // director's attempt to leave gives 064. The history has the newest transfer first.
  for (const amount of ['0.1', '0.2', '-5', '999999'])
    clan.requestTransferMoney(member(clan, 'yuki').id, amount);
  clan.requestSetPlayerNotes(niko!.uuid);
  clan.requestLeaveClan();
  await visit.pass(1000);
  expect(refused.map(({ code }) => code)).toEqual(['065', '065', '064']);
  expect(XPath.exists(niko!._source, 'PlayerNotes')).toBe(false);
  expect(clan.clanTransferHistory.getItemAt(0)).toMatchObject({ amount: '0.2', recipientNick: 'yuki' });
  expect(chips()).toBe(100_000);

  await tell('<MemberExcluded memberId="none"/>', '<TableTemplates/>');
  await tell(
    '<JoiningRequestApproved requestId="none"><Member id="99" balance="5"/></JoiningRequestApproved>',
  );
  // The exclusion names an unknown id and changes nothing. The approval adds its member although
  // no request has that id, and the balance of 5 raises the sum.
  expect(chips()).toBe(100_005);
  expect([clan.tableTemplates, Object.keys(data(clan, 'tables')).length]).toEqual([undefined, 3]);
});

test('a history that is requested without a connection arrives after the reconnection', async () => {
  const clan = await enter(JOINED);
  visit.practice.switches.drop({ place: 'clan' });
  clan.requestMyClanTransferHistory();
  await visit.pass(3000);
  expect(data(clan, 'myTransfersHistory')).toBeGreaterThan(0);
});

test('a refused history is not requested again, unless the server sends one later', async () => {
  const clan = await enter(JOINED);
  const { switches } = visit.practice;
  const asksAgain = async () => {
    visit.sent();
    switches.drop({ place: 'clan' });
    await visit.pass(3000);
    return visit.sent().includes('GetMyTransfersHistory');
  };
  // Holds back the server's own answer, so that the request meets the refusal from `tell` instead.
  switches.slow['GetMyTransfersHistory'] = 100_000;
  clan.requestMyClanTransferHistory();
  await tell('<Error code="064"/>');
  expect(await asksAgain()).toBe(false);
  await tell('<MyTransfersHistory/>');
  expect(await asksAgain()).toBe(true);
});

test('a transfer whose answer was lost is in the history after the reconnection', async () => {
  const clan = await enter(DIRECTED);
  clan.requestClanTransfersHistory();
  await visit.pass(500);
  visit.practice.switches.drop({ place: 'clan' });
  const served = visit.practice.world.clans.find(({ id }) => id === DIRECTED)!;
  const [director, other] = served.members;
  // The transfer is made directly in the server's world after the connection was dropped, so the
  // client learns of it only by asking for the history again. The amount is in hundredths: 777 is
  // shown as 7.77.
  served.transfer(director!.holder, other!.id, 777);
  await visit.pass(3000);
  expect(clan.clanTransferHistory.getItemAt(0)).toMatchObject({
    amount: '7.77',
    recipientNick: other!.holder.nickname,
  });
});

test("the server refuses a member's requests that only managers may send", async () => {
  const clan = await enter(JOINED);
  const refused = heard(clan, NetworkCall.REQUEST_ERROR);
  const { id } = member(clan, 'paco');
  clan.requestExcludeMember(id);
  clan.requestAppointToRole(id, 'DIRECTOR');
  clan.requestTransferMoney(id, '1');
  clan.requestUpdateClan('Mine', '');
  clan.requestClanTransfersHistory();
  clan.requestDeleteClan();
  await visit.pass(500);
  expect(refused.map(({ code }) => code)).toEqual(Array(6).fill('064'));
  // Unlike the director, a plain member may leave, and this closes the connection.
  clan.requestLeaveClan();
  await visit.pass(500);
  expect(clan.closed).toBe(true);
});

test('a table that is ordered from a template opens as a table of the clan', async () => {
  const clan = await enter(DIRECTED);
  const { stakes, speed, buyIn } = clan.tableTemplates!['OMAHA']!;
  const order = { name: 'A&B', gameType: 'OMAHA', limitType: 'POT_LIMIT', seats: 4, ante: 0, expiration: 6 };
  const money = { stakes: stakes[1]!, speed: speed[0]!, minBuyIn: buyIn.min, maxBuyIn: buyIn.max };
  clan.requestCreateTable({ ...order, ...money, password: '<"' });
  // The request goes out during the call, before any time passes. Special characters in the name
  // and password must be escaped, and an ante of 0 is still sent.
  expect(visit.frames.at(-1)).toBe(
    '<CreateTable name="A&amp;B" expirationHours="6" gameType="OMAHA" limitType="POT_LIMIT" seats="4" lowStake="5" ' +
      'highStake="10" ante="0" minBuyIn="20" maxBuyIn="100" actionTimeoutSeconds="20" initialTimeBankSeconds="30" ' +
      'additionalTimeBankSeconds="10" password="&lt;&quot;"/>',
  );
  await visit.pass(300);
  const { id } = visit.practice.world.tables.at(-1)!.settings;
  clan.requestOpenTable(id, 'CLANS');
  await visit.pass(300);
  expect(NetworkServices.networks.getTable(id)).toMatchObject({ clanId: DIRECTED, uiReferrer: 'CLANS' });
});

const { CLOSE, ERROR, REQUEST_ERROR } = NetworkCall;

// Each row gives a frame, the events that it raises in their order, and the reason that is kept.
// Error 047 also raises REQUEST_ERROR, while ConnectionReplaced raises none of the three events.
test.each([
  ['<Error code="047"><DenialMessage>Out</DenialMessage></Error>', [CLOSE, REQUEST_ERROR], 'Out'],
  ['<Error code="034"/>', [CLOSE], ''],
  ['<Error code="040"/>', [CLOSE], ''],
  ['<ClanDeleted/>', [CLOSE], ''],
  ['<ConnectionReplaced/>', [], 'STR_NETWORK_CONNECTION_REPLACED'],
])('%s closes the connection permanently, and only once', async (frame, events, reason) => {
  const clan = await enter(JOINED);
  const raised: string[] = [];
  for (const type of [CLOSE, ERROR, REQUEST_ERROR]) clan.addEvent(type, () => void raised.push(type));
  await tell(frame);
  // The connection is already closed, so this call must neither raise another CLOSE nor replace
  // the reason.
  clan.close(true, 'again');
  visit.sent();
  // Dropped connections return within 3 s in the tests above, so 4 s without a clan request show
  // that this one stays closed.
  await visit.pass(4000);
  expect(raised).toEqual(events);
  expect(clan.closeReason).toMatch(reason || /^$/);
  expect(ofClan()).toEqual([]);
  expect(NetworkServices.networks.connectionRecoveryState).toBe(false);
});

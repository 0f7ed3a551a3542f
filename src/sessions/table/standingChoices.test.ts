import { expect, it } from 'vitest';
import { AppSettings } from '../../core/settings/AppSettings';
import { OnServerSettings } from '../../core/settings/OnServerSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { ActionsConstants as C } from './state/ActionsConstants';
import { cashTable, TestTable, withTables } from './testTable';

withTables();

it('tells the server to stop buying chips, even if the player is in the lobby', () => {
  const table = TestTable.joined(cashTable());
  AppSettings.setRecord(PokerSettings.AUTO_REBUY_NO_LIMIT, true);
  AppSettings.save();
  table.sent(/^$/);
  AppSettings.setRecord(PokerSettings.AUTO_REBUY_NO_LIMIT, false);
  AppSettings.save();
  expect(table.sent(/^$/)).toBe('<AutoRebuy when="0" addTo="0"/>');
});

it('repeats choices from the table after a lost connection, before the server sends its own', () => {
  const table = TestTable.joined(cashTable());
  table.actionsStates.setGameSetting(C.GS_ASK_STRADDLE, 0);
  table.sent(/^$/);
  table.receive(cashTable());
  expect(table.sent(/^$/)).toMatch(/<SetSeatSettings><AcceptStraddleRestraddle .*<GetSeatSettings/);
});

it('follows changed settings while the player is in the lobby, and tells the server', () => {
  const table = TestTable.joined(cashTable());
  const { actionsStates: states } = table;
  states.setGameSetting(C.GS_ASK_STRADDLE, 0);
  states.playerActionsActive = true;
  table.sent();
  const { TABLE_STACKS_AS_BB, TABLE_AUTO_MUCK, TABLE_ALWAYS_ACCEPT } = PokerSettings;
  AppSettings.setRecord(TABLE_STACKS_AS_BB, true);
  AppSettings.setRecord(TABLE_AUTO_MUCK, true);
  AppSettings.setRecord(OnServerSettings.TABLE_STRADDLE_RESTRADDLE_ASK, TABLE_ALWAYS_ACCEPT);
  AppSettings.save();
  expect([C.GS_DISPLAY_BB, C.GS_AUTO_MUCK].map(id => states.getGameSetting(id))).toEqual([1, 1]);
  expect(table.sent()).toBe(
    `<SetSeatSettings><AcceptStraddleRestraddle value="${TABLE_ALWAYS_ACCEPT}"/></SetSeatSettings>`,
  );
});

// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { QVLog } from '../../core/log/QVLog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import { openSession } from '../../format/testSession';
import { holdServices } from '../../services/NetworkServices';
import { MainLobbyScreen } from './MainLobbyScreen';

useControls();
const GROUP = { id: '1', groupId: 'G', type: 'SINGLE_TABLE', isTableGroup: true, name: 'Oak', mode: 'USD' };

function browse() {
  openSession({});
  vi.spyOn(QVLog, 'info').mockReturnValue();
  const dialogs = new Map<string | undefined, OpenRecord>();
  const interaction = {
    showDialog: (record: OpenRecord) => dialogs.set(record.id, record),
    hideDialog: (id: string) => dialogs.delete(id),
    isDialogOpened: (id: string) => dialogs.has(id),
    updateDialog: vi.fn(),
    showSimpleMessage: vi.fn(),
  };
  const openGroup = vi.fn();
  const table = { trySitInWhenTableOpened: false };
  const networks = {
    lobby: { openTablesGroup: openGroup, connected: true, openTournamentLobby: async () => {} },
    processDefaultActionMobile: () => ({ defaultActionNotWorked: true }),
    getTable: () => table,
  };
  holdServices({ networks } as never);
  const screen = new MainLobbyScreen({ interaction, setWaiting() {} } as never);
  return {
    dialogs,
    interaction,
    openGroup,
    table,
    look: () =>
      screen['_opener'].processDefaultAction({ ...GROUP, type: 'SITANDGO_TOURNAMENT', attrs: [] }, ''),
    choose: (...attrs: string[]) => screen['_opener'].processDefaultAction({ ...GROUP, attrs }, 'list'),
    answer: (action: string, password = '') =>
      screen['createActionsDialogsMap']()['DialogPassword']!({
        action,
        tableOrGroupId: 'G',
        uiReferrer: 'list',
        password,
      } as never),
    tell: (name: string, record: object) => screen['_responses'][name]!.call(screen, record),
  };
}

it.each(['047', '023'])('a group asks for its password, again after %s, and then seats the player', code => {
  const { dialogs, interaction, openGroup, table, choose, answer, tell } = browse();
  choose('PASSWORD');
  expect(dialogs.get('DialogPassword')).toMatchObject({ tableId: 'G', uiReferrer: 'list' });
  answer('ok', 'wrong');
  tell('Error', { code, description: 'No' });
  expect(interaction.updateDialog.mock.calls).toEqual([['DialogPassword', 'enabled']]);
  expect(interaction.showSimpleMessage).not.toHaveBeenCalled();
  answer('ok', 'right');
  expect(openGroup.mock.calls).toEqual(['wrong', 'right'].map(password => ['G', 'list', password]));
  tell('OpenTable', { id: '9' });
  expect([dialogs.size, table.trySitInWhenTableOpened]).toEqual([0, true]);
});

it('a refusal after the dialog was closed is a toast; an open group asks for nothing', () => {
  const { dialogs, interaction, openGroup, choose, answer, tell } = browse();
  choose('PASSWORD');
  answer('close');
  tell('Error', { code: '047', description: 'No' });
  expect(interaction.showSimpleMessage).toHaveBeenCalledWith('047', 'error', expect.any(String), 3000);
  choose();
  expect([dialogs.size, openGroup.mock.calls]).toEqual([0, [['G', 'list']]]);
});

it('a table that opens after a look at a tournament, or a password left out, is only watched', () => {
  const { table, look, choose, answer, tell } = browse();
  const opened = [look, () => (choose('PASSWORD'), answer('close')), choose].map(act => {
    act();
    tell('OpenTable', { id: '9' });
    return table.trySitInWhenTableOpened;
  });
  expect(opened).toEqual([false, false, true]);
});

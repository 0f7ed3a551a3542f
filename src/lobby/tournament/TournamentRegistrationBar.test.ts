// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { TButton } from '../../controls/buttons/TButton';
import { useControls } from '../../controls/testControls';
import { ComplexFormat } from '../../format/ComplexFormat';
import { TournamentRegistrationBar } from './TournamentRegistrationBar';

/**
 * The paddings and the small width feed the expected positions below. With a bar of 720, the room
 * for buttons is 720 - 24 - 24 - 16 = 656.
 */
const controls = useControls(
  '<control class="TournamentRegistrationBar" leftSmallButtonWidth="112"><padding left="24" right="24" gap="16"/></control>',
);

beforeEach(() => void vi.spyOn(ComplexFormat, 'getLabel').mockReturnValue('label'));

const MULTI = { isMultiEntry: true, maxEntries: 3, registrationActive: true };

// Each row ends with the visible buttons as "action x+width". One button is 656 / 1.5 = 437 wide
// and centred at 141. Two buttons are 656 / 2 = 328 wide, so "register" starts at 24 + 328 + 16 =
// 368. Beside the small tables button of 112, the pair takes 456 and starts at 132. In these rows,
// a `maxEntries` of 0 sets no limit.
it.each<[string, object, number, boolean, string[], string]>([
  ['REGISTERING', {}, 0, false, [], 'register 141+437'],
  ['REGISTERING', {}, 1, true, [], 'unregister 141+437'],
  ['REGISTERING', MULTI, 2, true, [], 'register 368+328, unregister 24+328'],
  ['REGISTERING', MULTI, 3, true, [], 'unregister 141+437'],
  ['LATE_REG', MULTI, 1, true, ['7@1'], 'register 260+328, openMyTables 132+112'],
  ['LATE_REG', { isReEntry: true, maxEntries: 2 }, 1, false, [], 'register 141+437'],
  ['LATE_REG', { isReEntry: true, maxEntries: 2 }, 2, false, [], ''],
  ['REGISTERING', { ...MULTI, maxEntries: 0 }, 2, true, [], 'register 368+328, unregister 24+328'],
  ['LATE_REG', { isReEntry: true, maxEntries: 0 }, 0, false, [], 'register 141+437'],
  ['RUNNING', {}, 0, false, [], ''],
])(
  '%s, %j, %i entries, active %s, tables %j',
  (status, rules, entriesNumber, hasActiveEntries, playerTables, expected) => {
    const bar = controls.show(new TournamentRegistrationBar(), { theme: 'com', skin: 'bar', format: 'own' });
    const told: unknown[] = [];
    bar.setSize(720, 96);
    // Reads `visible` inside the listener, because the bar must have changed it before it raises
    // the event.
    bar.addEvent('enabler', () => void told.push(bar.visible));
    bar.updateTournament({
      details: { exists: true, status, ...rules },
      entriesNumber,
      hasActiveEntries,
      playerTables,
    });
    const shown = bar.children.filter(child => child instanceof TButton && child.visible) as TButton[];
    expect(shown.map(({ action, x, width }) => `${action} ${x}+${width}`).join(', ')).toBe(expected);
    // The event must also arrive when no button is left, with the bar already hidden.
    expect(told.at(-1)).toBe(!!expected);
  },
);

import type { Tournament } from '../../practice/tournaments/Tournament';
import { CHIP } from '../../practice/tournaments/TournamentSettings';

/** Returns the number of existing chips, minus those that were sold. */
export function surplus({ field, settings: { chips, rebuy, addon } }: Tournament): number {
  const sold =
    field.entries.length * chips +
    field.total('rebuys') * (rebuy?.chips ?? 0) +
    field.total('addons') * (addon?.chips ?? 0);
  return field.entries.reduce((sum, { stack, reserved }) => sum + stack + reserved, 0) - sold * CHIP;
}

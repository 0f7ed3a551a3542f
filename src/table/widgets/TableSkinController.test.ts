// @vitest-environment happy-dom
import { afterEach, describe, expect, it, vi } from 'vitest';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { XPath } from '../../core/xml/XPath';
import { Resolution } from '../../display/stage/Resolution';
import { TableSkinController } from './TableSkinController';

/**
 * Stands for the skins that exist. Felts exist only with an orientation suffix, carpets only
 * without one, so both kinds of lookup are covered. There is no felt for USD.
 */
const SKINS =
  /^(skinTable_(move|gold|moveModeEUR)(TypeFinal)?(Portrait|Landscape)|skinCarpet_(night|gold|TypeFinal))$/;
/**
 * Cup stands before Grand, which decides the result for a name that contains both.
 */
const SPECIAL = `<specialTablesSkins>
  <Cup><tableSkin skinTable_move="skinTable_gold"/><carpetSkin skinTable="skinCarpet_gold"/></Cup>
  <Grand><tableSkin alwaysFinal="true"/></Grand>
</specialTablesSkins>`;

function skinsFor(details: Parameters<typeof TableSkinController.update>[1], table = 'skinTable_{theme}') {
  const records = { tableSkin_skinTable: table, tableSkin_skinCarpet: 'skinCarpet_night' };
  vi.spyOn(SkinsManager, 'hasSource').mockImplementation((_theme, skin) => SKINS.test(skin));
  // Only the skin prefix yields settings, so no plain format settings take part.
  vi.spyOn(AppSettings, 'getRecords').mockImplementation(start => (start === 'tableSkin_' ? records : {}));
  vi.spyOn(Resolution, 'orientation', 'get').mockReturnValue('Portrait');
  vi.spyOn(AppSettings, 'boolean').mockReturnValue(true);
  vi.spyOn(AppSettings, 'node').mockImplementation(path =>
    path === 'specialTablesSkins' ? XPath.XMLStringToJSON(SPECIAL) : null,
  );
  // The value "before" reveals an element whose skin was never set. The map keeps its order, so
  // the felt comes first in the result.
  const elements = new Map(['skinTable', 'skinCarpet'].map(name => [name, { skin: 'before' }]));
  TableSkinController.update('move#poker', details, elements, 'skinTable');
  return [...elements.values()].map(({ skin }) => skin).join(' ');
}

afterEach(() => vi.restoreAllMocks());

describe('skins of a table', () => {
  // USD falls back to the plain felt, as its variant does not exist. "Grand Cup" takes the first
  // matching entry, Cup, and so is not treated as a final table. "Grand Prix" matches Grand, whose
  // alwaysFinal gives the final look without any tournament status.
  it.each([
    [{ mode: 'USD' }, 'skinTable_move skinCarpet_night'],
    [{ mode: 'EUR' }, 'skinTable_moveModeEUR skinCarpet_night'],
    [{ tiStatus: { finalTable: true } }, 'skinTable_moveTypeFinal skinCarpet_TypeFinal'],
    [{ tournamentName: 'Grand Cup' }, 'skinTable_gold skinCarpet_gold'],
    [
      { tournamentName: 'Cup', tiStatus: { finalTable: true } },
      'skinTable_goldTypeFinal skinCarpet_TypeFinal',
    ],
    [{ tournamentName: 'Grand Prix' }, 'skinTable_moveTypeFinal skinCarpet_TypeFinal'],
  ])('for %j: %s', (details, skins) => expect(skinsFor(details)).toBe(skins));

  it('do not change if the selected one is missing', () => {
    const error = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
    // The missing felt is skipped with one logged error, while the loop still goes on to the
    // carpet.
    expect(skinsFor({}, 'skinTable_gone')).toBe('before skinCarpet_night');
    expect(error).toHaveBeenCalledOnce();
  });
});

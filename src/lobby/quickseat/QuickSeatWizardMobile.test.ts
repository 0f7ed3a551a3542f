// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { Button } from '../../controls/buttons/Button';
import { Slider } from '../../controls/sliders/Slider';
import { tap, useControls } from '../../controls/testControls';
import { MultiSelectionButtonsBar } from '../../controls/selectors/MultiSelectionButtonsBar';
import { XPath } from '../../core/xml/XPath';
import { DataService } from '../../data/DataService';
import { openSession } from '../../format/testSession';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { getQuickSeatWizard } from '../../net/parsers/lobby/LobbyDataParser.answers';
import { QuickSeatParser } from '../../net/parsers/lobby/QuickSeatParser';
import { QuickSeatMobile } from './QuickSeatMobile';
import { QuickSeatWizardMobile } from './QuickSeatWizardMobile';

const scene = useControls('<control class="SliderRail"><thumbSize width="20" height="20"/></control>');
beforeEach(() => openSession());

// Each row goes the whole way from an XML answer to the "complete" event. The last column is the
// field in which the stake is reported: a buy-in also arrives as "stakes", and only point scores
// have a field of their own.
it.each([
  ['STAKES', 'SingleTables', 'highStake', 'stakes'],
  ['STAKES', 'SingleTables', 'pointScore', 'pointScore'],
  ['TOURNAMENT_BUY_IN_COST', 'Tournaments', 'buyIn', 'stakes'],
])('choosing by %s among %s with a %s, the seats depend on the stake', (choice, list, stake, field) => {
  // "1 6" becomes an item with the stake 1 and 6 seats. So the stake 1 has tables for 2 and 6
  // players, and the stake 5 has tables for 3 and 4.
  const items = ['1 2', '1 6', '5 3', '5 4'].map(each => {
    const [amount, seats] = each.split(' ');
    return `<Item ${stake}="${amount}" maxPlayers="${seats}"/>`;
  });
  const answer = XPath.XMLStringToJSON(
    `<QuickSeatWizardData id="q" walletType="USD" choose="${choice}|SEATS"><${list}>${items.join('')}</${list}></QuickSeatWizardData>`,
    true,
  );
  const wizard = Object.assign(new QuickSeatWizardMobile(), { theme: 'com' });
  const slider = wizard.addChild(Object.assign(new Slider(), { name: 'buyInSelector' }));
  // The wizard finds its parts by name, and the action decides that a tap raises "complete"
  // instead of counting as a changed choice.
  const find = wizard.addChild(Object.assign(new Button(), { name: 'buttonFind', action: 'findTables' }));
  wizard.addChild(Object.assign(new MultiSelectionButtonsBar(), { name: 'seatsSelector' }));
  const sent: unknown[] = [];
  wizard.addEvent('complete', (_type, _wizard, values) => sent.push(values));
  scene.show(wizard).data = QuickSeatParser.parseQuickSeatWizardConfig(getQuickSeatWizard(answer));
  // Nothing was touched yet, so this sends the defaults: the lowest stake and the preferred 6
  // seats.
  tap(find);
  // The stake 5 has no group with 6 seats, so the wizard must move the selection to the nearest
  // one, "3|4".
  slider.value = 5;
  slider.callEvent('change');
  tap(find);
  expect(sent).toEqual([
    { id: 'q', [field]: '1', seats: '6' },
    { id: 'q', [field]: '5', seats: '3|4' },
  ]);
});

it('ignores a late answer for the previous tile', () => {
  // Nothing is built, so the panel has no header, wizard or lists and must manage without them.
  vi.spyOn(ObjectBuilder, 'build').mockReturnValue();
  const panel = scene.show(new QuickSeatMobile(), { theme: 'com' });
  panel.setDataRoot('lobby');
  const opened: string[] = [];
  panel.addEvent('open', (_type, _panel, { id }) => opened.push(id));
  // The second call replaces the stored block, so the first id no longer matches when its answer
  // arrives.
  for (const id of ['given up', 'wanted']) panel.show({ id, type: 'WIZARD' }, {});
  for (const id of ['given up', 'wanted']) DataService.setData('lobby.quickSeatWizard', { id, options: {} });
  expect(opened).toEqual(['wanted']);
});

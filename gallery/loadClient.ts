import { ResourceManager } from '../src/assets/packs/ResourceManager';
import { Lang, type LocaleTable } from '../src/assets/locale/Lang';
import type { INode } from '../src/core/xml/INode';
import { XPath } from '../src/core/xml/XPath';
import { ControlsConfigurator } from '../src/display/style/ControlsConfigurator';
import { VarService } from '../src/display/style/VarService';
import { ClientCurrency } from '../src/format/ClientCurrency';
import { ComplexFormatLocale } from '../src/format/ComplexFormatLocale';
import { FormatsCore } from '../src/format/FormatsCore';
import { FormatService } from '../src/format/FormatService';
import { FormatsPoker } from '../src/format/texts/FormatsPoker';
import { ObjectBuilder } from '../src/framework/builder/ObjectBuilder';
import { componentClasses } from '../src/framework/components/register';
import { groupClasses } from '../src/framework/groups/register';
import { infoClasses } from '../src/framework/info/register';
import { TreeLayout } from '../src/framework/layout/TreeLayout';
import { FormatModuleHtml } from '../src/text/markup/FormatModuleHtml';
import { QVTextField } from '../src/text/field/QVTextField';
import { BuiltPanel } from './BuiltPanel';
import { PlainScroller } from './PlainScroller';
import { loadStyles } from './loadStyles';

const CLASSES = {
  ...componentClasses,
  ...groupClasses,
  ...infoClasses,
  QVTextField,
  BuiltPanel,
  // Stand in for the scrollers among the controls.
  Scroller: PlainScroller,
  ScrollerMobile: PlainScroller,
};

let loaded: Promise<void> | undefined;

/** What start-up gives the client before it builds its first screen: texts, formats, classes, styles and layouts. */
export function loadClient(): Promise<void> {
  loaded ??= load();
  return loaded;
}

/** Takes a configuration, of the packs or of the gallery, as that of a theme. */
export function takeConfig(theme: string, config: INode): void {
  for (const node of XPath.list(config, 'constants/const')) VarService.writeConfigConstant(theme, node);
  TreeLayout.init(theme, XPath.list(config, 'layout'), XPath.node(config, 'tablelayout'));
  ObjectBuilder.initConfigs(theme, XPath.list(config, 'build'));
  ControlsConfigurator.initialize(theme, XPath.node(config, 'styles') ?? {}, {});
}

async function load(): Promise<void> {
  await loadStyles();
  Lang.tables.fill(id => ResourceManager.getJson<LocaleTable>('com', id));
  Lang.init([{ $: { id: 'en' } }]);
  ComplexFormatLocale.construct();
  FormatsCore.html.fill(() => new FormatModuleHtml());
  openSession();
  for (const side of ['Top', 'Bottom', 'Left', 'Right']) VarService.instance.setVar(`Screen${side}`, '0');
  for (const formatter of [...FormatsCore.links(), ...FormatsPoker.links(), ...FormatsCore.external()]) {
    FormatService.register(formatter);
  }
  ObjectBuilder.initComponents(CLASSES, XPath.firstChildNode(ResourceManager.getJson('com', 'components')));
  for (const theme of ['com', 'nova']) {
    takeConfig(theme, XPath.firstChildNode(ResourceManager.getJson(theme, 'config'))!);
  }
}

/** A player with dollars and euros. */
function openSession(): void {
  const dollar = { symbol: '$', name: 'US dollar', shortName: 'USD', symbolPrecedesAmount: true };
  const euro = { symbol: '€', name: 'Euro', shortName: 'EUR', spaceRequired: true };
  ClientCurrency.instance.parseSessionWallets(
    {
      current: 'USD',
      wallets: [
        { protocolName: 'USD', currencyCode: 'USD' },
        { protocolName: 'EUR', currencyCode: 'EUR' },
      ],
    },
    { USD: { CASH: dollar }, EUR: { CASH: euro } },
    { patterns: { K: 3, M: 6, B: 9 }, groupingRules: [3], decimalSeparator: '.', groupingSeparator: ',' },
    { rates: [{ code: 'EUR', sell: 1.2, buy: 1.25 }] },
  );
}

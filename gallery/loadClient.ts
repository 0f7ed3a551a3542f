/*
 * Prepares the client once for gallery pages that show real screens, and lets such a page register
 * its own theme. The first call of loadClient starts the work, and later calls get the same
 * promise. takeConfig reads the mock-ups from the loaded 'com' pack, so it has to wait for that
 * promise, as showScreen does.
 */
import { classes } from '../src/app/classes';
import { ConfigInitializer } from '../src/app/ConfigInitializer';
import { registerFormatters, wire } from '../src/app/wiring';
import { Lang } from '../src/format/locale/Lang';
import type { INode } from '../src/core/xml/INode';
import { XPath } from '../src/core/xml/XPath';
import { ResourceManager } from '../src/assets/packs/ResourceManager';
import { VarService } from '../src/display/style/VarService';
import { ClientCurrency } from '../src/format/money/ClientCurrency';
import { ComplexFormatLocale } from '../src/format/ComplexFormatLocale';
import { FormatsCore } from '../src/format/FormatsCore';
import { BuiltPanel } from './BuiltPanel';
import { loadPacks } from './loadPacks';
import { StateLabel } from './StateLabel';
import { StatePicture } from './StatePicture';

/**
 * The client's classes are spread last, so they win if a name occurs twice.
 */
const CLASSES = {
  BuiltPanel,
  StateLabel,
  StatePicture,
  ...classes,
};

let loaded: Promise<void> | undefined;

/**
 * Loads everything that the client needs before its first screen: texts, formats, classes, styles and
 * layouts. "?locale=es" in the address selects the language.
 */
export function loadClient(): Promise<void> {
  loaded ??= load();
  return loaded;
}

/**
 * Uses a configuration for a theme, together with the mock-ups in gallery/packs. Its own ids have priority.
 */
export function takeConfig(theme: string, config: INode): void {
  const mockups = XPath.firstChildNode(ResourceManager.getJson('com', 'mockups'));
  // Takes the nodes of the configuration first and adds just those mock-ups whose id it lacks.
  // With a and b in the configuration and b and c in the mock-ups, the result is the
  // configuration's a and b, then c.
  const joined = (name: string) => {
    const own = XPath.list(config, name);
    const ids = new Set(own.map(node => XPath.string(node, '@id')));
    return [...own, ...XPath.list(mockups, name).filter(node => !ids.has(XPath.string(node, '@id')))];
  };
  // The nested arrays rebuild the paths that were read above, such as constants/const. Styles and
  // table layouts come from the configuration alone.
  const whole = {
    constants: [{ const: joined('constants/const') }],
    formats: [{ style: joined('formats/style') }],
    layout: joined('layout'),
    build: joined('build'),
    styles: XPath.list(config, 'styles'),
    tablelayout: XPath.list(config, 'tablelayout'),
  };
  ConfigInitializer.takeTheme(theme, whole as INode);
}

async function load(): Promise<void> {
  wire();
  await loadPacks();
  ConfigInitializer.process('gallery', CLASSES);
  Lang.locale = new URLSearchParams(location.search).get('locale') ?? Lang.defaultLocale;
  ComplexFormatLocale.construct();
  openSession();
  for (const side of ['Top', 'Bottom', 'Left', 'Right']) VarService.instance.setVar(`Screen${side}`, '0');
  registerFormatters(FormatsCore.external);
}

/** Starts a session with wallets in dollars and euros. */
function openSession(): void {
  const dollar = { symbol: '$', name: 'US dollar', shortName: 'USD', symbolPrecedesAmount: true };
  const euro = { symbol: '€', name: 'Euro', shortName: 'EUR', spaceRequired: true };
  // The currency codes tie the arguments together: the code of a wallet is also its key in the
  // table of symbols, and a rate refers to the same code.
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

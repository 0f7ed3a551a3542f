import { classes } from '../src/app/classes';
import { ConfigInitializer } from '../src/app/ConfigInitializer';
import { wire } from '../src/app/wiring';
import { Lang } from '../src/format/locale/Lang';
import type { INode } from '../src/core/xml/INode';
import { VarService } from '../src/display/style/VarService';
import { ClientCurrency } from '../src/format/money/ClientCurrency';
import { ComplexFormatLocale } from '../src/format/ComplexFormatLocale';
import { FormatsCore } from '../src/format/FormatsCore';
import { FormatService } from '../src/format/FormatService';
import { BuiltPanel } from './BuiltPanel';
import { CardPicture } from './CardPicture';
import { ChipColumn } from './ChipColumn';
import { loadPacks } from './loadPacks';
import { PlainScroller } from './PlainScroller';
import { StateLabel } from './StateLabel';
import { StatePicture } from './StatePicture';
import { TurnRing } from './TurnRing';

const CLASSES = {
  ...classes,
  BuiltPanel,
  CardPicture,
  ChipColumn,
  StateLabel,
  StatePicture,
  TurnRing,
  // Stand in for the scrollers among the controls.
  Scroller: PlainScroller,
  ScrollerMobile: PlainScroller,
};

let loaded: Promise<void> | undefined;

/**
 * What start-up gives the client before it builds its first screen: texts, formats, classes, styles and layouts.
 * "?locale=es" in the address chooses the language.
 */
export function loadClient(): Promise<void> {
  loaded ??= load();
  return loaded;
}

/** Takes a configuration, of the packs or of the gallery, as that of a theme. */
export const takeConfig = (theme: string, config: INode): void => ConfigInitializer.takeTheme(theme, config);

async function load(): Promise<void> {
  wire();
  await loadPacks();
  ConfigInitializer.process('gallery', CLASSES);
  Lang.locale = new URLSearchParams(location.search).get('locale') ?? Lang.defaultLocale;
  ComplexFormatLocale.construct();
  openSession();
  for (const side of ['Top', 'Bottom', 'Left', 'Right']) VarService.instance.setVar(`Screen${side}`, '0');
  for (const formatter of FormatsCore.external()) FormatService.register(formatter);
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

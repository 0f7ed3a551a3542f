/*
 * Builds three panels from a sample config and lets taps change what their contents depend on:
 * wallet settings, the data root and the permission flags. The config, the data and the first
 * permissions are put in place before a panel is added. These states live in shared services and
 * not in the scene, so the returned function has to undo them.
 */
import { Interfaces } from '../../src/core/events/Interfaces';
import { ResourceManager } from '../../src/assets/packs/ResourceManager';
import { SimpleCall } from '../../src/core/events/SimpleCall';
import { AppSettings } from '../../src/core/settings/AppSettings';
import { XPath } from '../../src/core/xml/XPath';
import { MouseCall } from '../../src/display/objects/MouseCall';
import { ClientCurrency } from '../../src/format/money/ClientCurrency';
import { FormatService } from '../../src/format/FormatService';
import { ObjectBuilder } from '../../src/framework/builder/ObjectBuilder';
import { ClientPermissions } from '../../src/data/ClientPermissions';
import { DataService } from '../../src/data/DataService';
import type { QVTextField } from '../../src/text/field/QVTextField';
import { BuiltPanel } from '../BuiltPanel';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient, takeConfig } from '../loadClient';
import session from '../samples/session.xml?raw';

const { SETTING_DISPLAY_MONEY_IN_WALLET: WALLET, SETTING_DISPLAY_MONEY_ONE_WALLET: ONE_WALLET } =
  ClientCurrency;
/**
 * The keys serve both as data paths and as data roots of the panels. The first one ends up as
 * galleryTable1.status with currentHand 1234.
 */
const HANDS = { galleryTable1: 1234, galleryTable2: 77 };
const POT = 'global.galleryPot';
const LIST = '<ul><li>A<ul><li>B</li></ul></li></ul><br>tail';

/** Texts and controls that depend on the wallet, the table or the session. A tap changes the state. */
export default {
  group: 'screens',
  title: 'Session and data',
  async show({ root }) {
    await loadClient();
    const config = XPath.XMLStringToJSON(session, true)!;
    takeConfig('gallery', config);
    const shipped = XPath.firstChildNode(ResourceManager.getJson('com', 'config'));
    // The shipped builds come first and the sample's own builds after them, all registered under
    // one theme in a single call.
    const common = [...XPath.list(shipped, 'build'), ...XPath.list(config, 'common/build')];
    ObjectBuilder.initConfigs('com', common);

    const flags = new Set(['BUDDIES_ENABLED']);
    // Set.delete returns true only if the flag was there, so this line switches a flag:
    // BUDDIES_ENABLED is set at the start, so the first call removes it and the second adds it
    // again. The whole list is parsed again each time.
    const renewSession = (flag: string) => {
      if (!flags.delete(flag)) flags.add(flag);
      ClientPermissions.instance.parse({ webFeatures: [...flags] });
    };
    ClientPermissions.instance.parse({ webFeatures: [...flags] });
    DataService.setData(POT, 50);
    for (const [table, currentHand] of Object.entries(HANDS)) {
      DataService.setData(`${table}.status`, { currentHand });
    }

    const add = (build: string, y: number, width: number, height: number, more: Partial<BuiltPanel> = {}) => {
      // Values in more are assigned last and win over the defaults, which is how the dialog
      // replaces the theme com with nova.
      const panel = Object.assign(new BuiltPanel(), { name: build, build, theme: 'com' }, more);
      panel.setDataRoot('galleryTable1');
      root.addChild(panel);
      panel.setPosition(20, y);
      panel.setSize(width, height);
      return panel;
    };
    // Call this only after add has returned, since it reads the panel's elements at once. A name
    // that is not in the build fails here and not at the tap.
    const onTap = (panel: BuiltPanel, name: string, act: () => void) =>
      Interfaces.cast(panel.elements.get(name), 'IEventCaller')!.addEvent(MouseCall.CLICK, act);

    const texts = add('SessionTexts', 20, 400, 400);
    const list = texts.elements.get('list') as unknown as QVTextField;
    list.label = FormatService.format('html', LIST);
    onTap(texts, 'amount', () => {
      AppSettings.setRecord(ONE_WALLET, true);
      // A value other than EUR becomes EUR, so repeated taps alternate between the two currencies.
      AppSettings.setRecord(WALLET, AppSettings.string(WALLET) === 'EUR' ? 'USD' : 'EUR');
    });
    // Kept in a constant because removeEvent below needs the same function object that was added.
    const rebuild = () => texts.invalidateComplexLabel();
    AppSettings.status.addEvent(SimpleCall.REFRESH, rebuild);
    onTap(texts, 'hand', () => {
      // The first tap moves the panel to the second table, whose hand is 77. Later taps clear that
      // table's data while the panel still points at it.
      if (texts.getDataRoot() === 'galleryTable1') texts.setDataRoot('galleryTable2');
      else DataService.clearData('galleryTable2');
    });

    const row = add('SessionRow', 440, 300, 80);
    onTap(row, 'lobby', () => renewSession('BUDDIES_ENABLED'));

    const open = () => {
      const more = { theme: 'nova', layoutId: 'Dialog' };
      const dialog = add('SessionDeposit', 540, 600, 320, more);
      onTap(dialog, 'back', () => {
        // The flag changes before the next dialog is built, so each new dialog is created under
        // the new permissions. The first tap adds the flag, because the starting set lacks it.
        renewSession('PLAY_MONEY_ONLY');
        dialog.destructor();
        dialog.removeFromParent();
        open();
      });
    };
    open();

    return () => {
      // The listener goes first, so that removing the setting records cannot ask the closed panel
      // to rebuild its label.
      AppSettings.status.removeEvent(SimpleCall.REFRESH, rebuild);
      for (const name of [ONE_WALLET, WALLET]) AppSettings.removeRecord(name);
      for (const path of [POT, ...Object.keys(HANDS)]) DataService.clearData(path);
      ClientPermissions.instance.parse({});
    };
  },
} satisfies GalleryEntry;

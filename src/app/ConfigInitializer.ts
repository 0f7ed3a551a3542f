/*
 * Turns the loaded JSON of the packs into the state that the rest of the client reads. The entry
 * point first sets up settings, style sheets and component classes from the common theme, then
 * hands the config of each theme to the registries for constants, layouts, builds and styles, and
 * finally picks the locale. The order matters: the locale is chosen from settings that the first
 * step has loaded. Nothing is kept here; the results live in the static services that are called.
 */
import { Lang } from '../format/locale/Lang';
import { ResourceManager } from '../assets/packs/ResourceManager';
import { AppConfig } from '../core/settings/AppConfig';
import { AppSettings } from '../core/settings/AppSettings';
import { AppInfo } from '../core/environment/AppInfo';
import { CookieEditor } from '../core/settings/CookieEditor';
import { InGameSettings } from '../core/settings/InGameSettings';
import type { INode } from '../core/xml/INode';
import { XPath } from '../core/xml/XPath';
import { ControlsConfigurator } from '../display/style/ControlsConfigurator';
import { QVStyleSheet } from '../display/style/QVStyleSheet';
import { Themes } from '../display/style/Themes';
import { VarService } from '../display/style/VarService';
import { DataService } from '../data/DataService';
import type { BuilderClass } from '../framework/builder/BuilderLibraryShell';
import { ObjectBuilder } from '../framework/builder/ObjectBuilder';
import { TreeLayout } from '../framework/layout/TreeLayout';
import { DataKeyCore } from '../net/vocabulary/keys/DataKeyCore';

/** Applies the configuration of the launcher packs: settings, styles, classes, layouts and language. */
export class ConfigInitializer {
  static readonly USER_LANGUAGE = InGameSettings.USER_LANGUAGE;
  static readonly CLIENT_LOCALE = InGameSettings.CLIENT_LOCALE;

  static process(clientVersion: string, classes: Readonly<Record<string, BuilderClass>>): void {
    AppSettings.initConfig(ResourceManager.getJson(Themes.COMMON, 'settingi'), clientVersion);
    QVStyleSheet.initializeStyles(common('styles')!);
    ObjectBuilder.initComponents(classes, common('components'));
    // The common theme comes first, because all other themes fall back to its constants.
    const taken = new Set<unknown>();
    // The common theme may turn up again in the list of themes, and two themes may yield the same
    // object. The set compares sources by identity, so a shared source is applied once, under the
    // first theme that has it.
    for (const theme of [Themes.COMMON, ...ResourceManager.getThemes()]) {
      const source = ResourceManager.getJson<INode>(theme, 'config');
      if (!source || taken.has(source)) continue;
      taken.add(source);
      ConfigInitializer.takeTheme(theme, XPath.firstChildNode(source)!);
    }
    // Looks at the common config alone, so builds in other themes do not satisfy it.
    if (!XPath.exists(common('config'), 'build')) throw new Error('The configuration builds nothing');
    ConfigInitializer.chooseLocale();
  }

  /** Registers the constants, layouts, builds, text formats and control styles of a theme. */
  static takeTheme(theme: string, config: INode): void {
    for (const node of XPath.list(config, 'constants/*')) VarService.writeConfigConstant(theme, node);
    TreeLayout.init(theme, XPath.list(config, 'layout'), XPath.node(config, 'tablelayout'));
    ObjectBuilder.initConfigs(theme, XPath.list(config, 'build'));
    const configs = XPath.node(config, 'configs');
    if (configs) AppConfig.init(theme, configs);
    const formats = XPath.node(config, 'formats');
    if (formats) QVStyleSheet.initialize(theme, formats);
    const styles = XPath.node(config, 'styles');
    if (styles) ControlsConfigurator.initialize(theme, styles, ResourceManager.getColors(theme));
  }

  /**
   * Picks the locale by priority: the URL parameter customLocale in a debug launch, then the
   * cookie, then the value already in the settings, and last the entry marked as selected in the
   * locale list.
   */
  private static chooseLocale(): void {
    const shared = CookieEditor.getCookie(ConfigInitializer.USER_LANGUAGE)?.toLowerCase();
    const chosen = (AppInfo.debugLaunch && AppInfo.getUrlParams()['customLocale']) || shared;
    // Written only if there is a choice, so that an absent cookie does not overwrite the
    // configured locale.
    if (chosen) AppSettings.setRecord(ConfigInitializer.CLIENT_LOCALE, String(chosen));
    Lang.init(AppSettings.list('localeList/item'));
    // An empty setting counts as missing here, because of the "||".
    Lang.locale =
      AppSettings.string(ConfigInitializer.CLIENT_LOCALE) || AppSettings.string('localeList/@selected');
    DataService.setData(DataKeyCore.LOCALE, Lang.locale);
  }
}

/**
 * Reads a part of the common theme by its id. As a constant, it exists only once this module has
 * been evaluated, so process must not run during the import.
 */
const common = (id: string): INode | null => XPath.firstChildNode(ResourceManager.getJson(Themes.COMMON, id));

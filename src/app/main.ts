import { SkinsResources } from '../assets/atlas/SkinsResources';
import { BitmapFonts } from '../assets/fonts/BitmapFonts';
import { Lang } from '../format/locale/Lang';
import { AnalyticsManager } from '../core/analytics/AnalyticsManager';
import { GATracker } from '../core/analytics/GATracker';
import { UrlNavigator } from '../core/addresses/UrlNavigator';
import { AppInfo } from '../core/environment/AppInfo';
import { ClientVersion } from '../core/environment/ClientVersion';
import { CoreClientType } from '../core/environment/CoreClientType';
import { SimpleCall } from '../core/events/SimpleCall';
import { QVLog } from '../core/log/QVLog';
import { AppSettings } from '../core/settings/AppSettings';
import { DebugSettings } from '../core/settings/DebugSettings';
import { StringUtils } from '../core/utils/StringUtils';
import { CanvasStage } from '../display/stage/CanvasStage';
import { Frame } from '../display/stage/Frame';
import { Resolution } from '../display/stage/Resolution';
import { ResolutionCall } from '../display/stage/ResolutionCall';
import { StageLayerMobile } from '../display/stage/StageLayerMobile';
import { VarService } from '../display/style/VarService';
import { ComplexFormatLocale } from '../format/ComplexFormatLocale';
import { FormatsCore } from '../format/FormatsCore';
import { DataService } from '../data/DataService';
import { DataKeyCore } from '../net/vocabulary/keys/DataKeyCore';
import { classes } from './classes';
import { ConfigInitializer } from './ConfigInitializer';
import { LauncherScreen } from './LauncherScreen';
import { loadPacks } from './loadPacks';
import { PageOpener } from './PageOpener';
import { registerFormatters, wire } from './wiring';

const TAG = '[application]';
const SCENE = { width: 1200, height: 720 };

/** Glyphs are drawn once and kept, so texts must wait for their fonts; one that can't be had keeps nobody out. */
const loadFonts = () => Promise.allSettled(Array.from(document.fonts, font => font.load()));

/** Bitmap fonts are loaded for the pixels of the screen; the emoticons stand in texts of every kind. */
function chooseBitmapFonts(sizes: readonly number[]): void {
  const scale = Math.min(
    Math.max(innerWidth, innerHeight) / SCENE.width,
    Math.min(innerWidth, innerHeight) / SCENE.height,
  );
  BitmapFonts.registerDefaultSizes(sizes, [34], scale * devicePixelRatio);
}

function fail(message: string): void {
  document.getElementById('launcher')?.remove();
  const place = document.getElementById('errorMessage');
  if (place) place.textContent = message;
}

/** What everything else relies on: where the client runs, its settings, its links, and the slots of lower folders. */
function setUpCore(): void {
  const { siteId, appName } = globalThis.BuildData;
  AppInfo.construct(CoreClientType.MOBILE, siteId, appName);
  AppInfo.setUserAgentPrefix(`${siteId} ${ClientVersion.version}; `);
  AppSettings.status.storageId = `${siteId}/${CoreClientType.MOBILE}/`;
  UrlNavigator.setNavigateController(new PageOpener());
  wire();
  chooseBitmapFonts([20, 22, 25, 27, 30, 50]);
}

async function openStage(): Promise<boolean> {
  const color = Number.parseInt(globalThis.BuildData.backgroundColor.slice(1), 16);
  const stage = await CanvasStage.create(color, Object.values(StageLayerMobile));
  if (!stage.valid) return false;
  Resolution.scaleType = Resolution.SCALE_TYPE_BOX;
  Resolution.defaultWidth = SCENE.width;
  Resolution.defaultHeight = SCENE.height;
  Resolution.construct(stage);
  const followSettings = () => (stage.showStats = AppSettings.boolean(DebugSettings.SHOW_STATS));
  followSettings();
  AppSettings.status.addEvent(SimpleCall.REFRESH, followSettings);
  for (const side of ['Top', 'Bottom', 'Left', 'Right']) VarService.instance.setVar(`Screen${side}`, '0');
  return true;
}

function openLauncher(): LauncherScreen {
  const launcher = new LauncherScreen();
  const resize = () => launcher.setSize(Resolution.width, Resolution.height);
  const tellOrientation = () => DataService.setData(DataKeyCore.ORIENTATION, Resolution.orientation);
  tellOrientation();
  launcher.status = 'STR_LOADING_PLEASE_WAIT';
  Resolution.stage.addElement(launcher);
  resize();
  Resolution.stage.addEvent(ResolutionCall.RESIZE_STOP, resize);
  Resolution.stage.addEvent(ResolutionCall.ORIENTATION, () => {
    tellOrientation();
    launcher.turn();
  });
  return launcher;
}

function trackVisits(): void {
  if (!globalThis.BuildData.gtag) return;
  GATracker.created = true;
  GATracker.setCampaignParams(location.href);
  QVLog.info(`${TAG} Gtag active « ${AnalyticsManager.version} »`, 'main');
}

async function start(): Promise<void> {
  const { launchResources, gameResources } = globalThis.BuildData;
  setUpCore();
  await Promise.all([loadPacks(launchResources), loadFonts()]);
  ConfigInitializer.process(ClientVersion.version, classes);
  // No text is drawn with bitmap fonts then: load none.
  if (!AppSettings.boolean('useBitmapRenderStrategy')) chooseBitmapFonts([]);
  if (!(await openStage())) return fail(Lang.lang('STR_BROWSER_CAN_NOT_DRAW'));
  const launcher = openLauncher();
  trackVisits();
  await Frame.stop(5);
  document.getElementById('launcher')?.remove();
  document.getElementById('errorContainer')?.remove();
  try {
    await loadPacks(gameResources, part => (launcher.progress = part));
  } catch (error) {
    QVLog.fatal(`${TAG} Resources loading failed! ${String(error)}`, 'main');
    launcher.status = 'STR_LOADING_FAILED_TRY_LATER';
    return;
  }
  ComplexFormatLocale.construct();
  SkinsResources.registerBitmapFonts(AppSettings.list('fontList/item'));
  registerFormatters(FormatsCore.external);
  QVLog.info(`${TAG} Everything is loaded`, 'main');
  launcher.progress = 1;
  launcher.status = 'STR_LOADING_COMPLETE';
}

function failStart(error: unknown): void {
  QVLog.fatal(`${TAG} Application initialization failed! ${StringUtils.extractError(error)}`, 'main');
  fail('Application initialization fail!');
}

// The page traced what came before this log; its later lines come here.
if (globalThis.preloadLog) QVLog.putLog(globalThis.preloadLog);
globalThis.preloadTrace = message => QVLog.info(`[main][preload] ${message}`, 'Preload');
globalThis.launchApp = () => void start().catch(failStart);

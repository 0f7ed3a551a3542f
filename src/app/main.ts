import { SkinsResources } from '../assets/atlas/SkinsResources';
import { BitmapFonts } from '../assets/fonts/BitmapFonts';
import type { LoadingProgress } from '../assets/packs/QueueLoader';
import { ResourceManager } from '../assets/packs/ResourceManager';
import { UrlNavigator } from '../core/addresses/UrlNavigator';
import { AppInfo } from '../core/environment/AppInfo';
import { ClientVersion } from '../core/environment/ClientVersion';
import { CoreClientType } from '../core/environment/CoreClientType';
import { SimpleCall } from '../core/events/SimpleCall';
import { QVLog } from '../core/log/QVLog';
import { AppSettings } from '../core/settings/AppSettings';
import { CanvasStage } from '../display/stage/CanvasStage';
import { Frame } from '../display/stage/Frame';
import { Resolution } from '../display/stage/Resolution';
import { ResolutionCall } from '../display/stage/ResolutionCall';
import { StageLayerMobile } from '../display/stage/StageLayerMobile';
import { VarService } from '../display/style/VarService';
import { ComplexFormatLocale } from '../format/ComplexFormatLocale';
import { FormatsCore } from '../format/FormatsCore';
import { FormatService } from '../format/FormatService';
import { classes } from './classes';
import { ConfigInitializer } from './ConfigInitializer';
import { LauncherScreen } from './LauncherScreen';
import { PageOpener } from './PageOpener';
import { wire } from './wiring';

const TAG = '[application]';
const SCENE = { width: 1200, height: 720 };

/** Loads packs; tells how much of them is there, from 0 to 1. */
function loadPacks(addresses: readonly string[], tell?: (part: number) => void): Promise<void> {
  const { loader } = ResourceManager;
  return new Promise((resolve, reject) => {
    const listeners: Record<string, (type: string, target: unknown, data: any) => void> = {
      [SimpleCall.PROGRESS]: (_type, _loader, { loadedBytes, totalBytes }: LoadingProgress) =>
        tell?.(totalBytes ? loadedBytes / totalBytes : 0),
      [SimpleCall.COMPLETE]: () => end(resolve),
      [SimpleCall.ERROR]: (_type, _loader, message: string) => end(() => reject(new Error(message))),
    };
    const end = (settle: () => void) => {
      for (const [type, listener] of Object.entries(listeners)) loader.removeEvent(type, listener);
      settle();
    };
    for (const [type, listener] of Object.entries(listeners)) loader.addEvent(type, listener);
    loader.load(addresses);
  });
}

/** Glyphs are drawn once and kept, so texts must wait for their fonts. */
const loadFonts = () =>
  Promise.all(['', 'bold '].map(style => document.fonts.load(`${style}20px "Roboto Condensed"`)));

function fail(message: string): void {
  document.getElementById('launcher')?.remove();
  const place = document.getElementById('errorMessage');
  if (place) place.textContent = message;
}

async function openStage(): Promise<boolean> {
  const color = Number.parseInt(globalThis.BuildData.backgroundColor.slice(1), 16);
  const stage = await CanvasStage.create(color, Object.values(StageLayerMobile));
  if (!stage.valid) return false;
  Resolution.scaleType = Resolution.SCALE_TYPE_BOX;
  Resolution.defaultWidth = SCENE.width;
  Resolution.defaultHeight = SCENE.height;
  Resolution.construct(stage);
  return true;
}

function openLauncher(): LauncherScreen {
  const launcher = new LauncherScreen();
  const resize = () => launcher.setSize(Resolution.width, Resolution.height);
  launcher.status = 'STR_LOADING_PLEASE_WAIT';
  Resolution.stage.addElement(launcher);
  resize();
  Resolution.stage.addEvent(ResolutionCall.RESIZE_STOP, resize);
  Resolution.stage.addEvent(ResolutionCall.ORIENTATION, () => launcher.turn());
  return launcher;
}

async function start(): Promise<void> {
  const { siteId, appName, launchResources, gameResources } = globalThis.BuildData;
  AppInfo.construct(CoreClientType.MOBILE, siteId, appName);
  AppSettings.status.storageId = `${siteId}/${CoreClientType.MOBILE}/`;
  UrlNavigator.setNavigateController(new PageOpener());
  wire();
  const scale = Math.min(
    Math.max(innerWidth, innerHeight) / SCENE.width,
    Math.min(innerWidth, innerHeight) / SCENE.height,
  );
  BitmapFonts.registerDefaultSizes([20, 22, 25, 27, 30, 50], [34], scale * devicePixelRatio);
  try {
    await Promise.all([loadPacks(launchResources), loadFonts()]);
  } catch (error) {
    QVLog.fatal(`${TAG} Application initialization failed! ${String(error)}`, 'main');
    return fail('Application initialization fail!');
  }
  ConfigInitializer.process(ClientVersion.version, classes);
  // No text is drawn with bitmap fonts then: load none.
  if (!AppSettings.boolean('useBitmapRenderStrategy')) BitmapFonts.registerDefaultSizes([], []);
  if (!(await openStage())) return fail('This browser can not draw the game: it has no WebGL.');
  for (const side of ['Top', 'Bottom', 'Left', 'Right']) VarService.instance.setVar(`Screen${side}`, '0');

  const launcher = openLauncher();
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
  for (const formatter of FormatsCore.external()) FormatService.register(formatter);
  launcher.progress = 1;
  launcher.status = 'STR_LOADING_COMPLETE';
}

globalThis.launchApp = () => void start();

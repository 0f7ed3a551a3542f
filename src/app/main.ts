import { UrlNavigator } from '../core/addresses/UrlNavigator';
import { AppInfo } from '../core/environment/AppInfo';
import { CoreClientType } from '../core/environment/CoreClientType';
import { CanvasStage } from '../display/stage/CanvasStage';
import { Resolution } from '../display/stage/Resolution';
import { StageLayerMobile } from '../display/stage/StageLayerMobile';
import { PageOpener } from './PageOpener';

async function start(): Promise<void> {
  const { siteId, appName, backgroundColor } = globalThis.BuildData;
  AppInfo.construct(CoreClientType.MOBILE, siteId, appName);
  UrlNavigator.setNavigateController(new PageOpener());
  const stage = await CanvasStage.create(
    Number.parseInt(backgroundColor.slice(1), 16),
    Object.values(StageLayerMobile),
  );
  document.getElementById('launcher')?.remove();
  if (!stage.valid) {
    const message = document.getElementById('errorMessage');
    if (message) message.textContent = 'This browser can not draw the game: it has no WebGL.';
    return;
  }
  document.getElementById('errorContainer')?.remove();
  Resolution.scaleType = Resolution.SCALE_TYPE_BOX;
  Resolution.defaultWidth = 1200;
  Resolution.defaultHeight = 720;
  Resolution.construct(stage);
}

globalThis.launchApp = () => void start();

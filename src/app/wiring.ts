/*
 * Connects the layers of the program. `wire` fills slots that lower-level classes declare with
 * functions, classes or objects from higher levels, so that the lower ones need no import of them,
 * then installs the clips and registers the formatters with two services. Some slots get the thing
 * itself, others a function that fetches or builds it on demand. A slot has to be filled before
 * the code that reads it runs, so `wire` belongs ahead of the first use.
 */
import { installClips } from '../assets/clips/installClips';
import { ServerAsset } from '../assets/download/ServerAsset';
import { ServerAssets } from '../assets/download/ServerAssets';
import { ImageResizer } from '../assets/images/ImageResizer';
import { AvatarsSelector } from '../controls/selectors/AvatarsSelector';
import { EmojiSupport } from '../controls/symbols/EmojiSupport';
import { Lang, type LocaleTable } from '../format/locale/Lang';
import { ResourceManager } from '../assets/packs/ResourceManager';
import { SkinsManager } from '../assets/skins/SkinsManager';
import { Hotkeys } from '../display/input/Hotkeys';
import { classRegistry } from '../display/objects/classRegistry';
import { Await } from '../display/stage/Await';
import { Frame } from '../display/stage/Frame';
import { Themes } from '../display/style/Themes';
import { FormatsCore } from '../format/FormatsCore';
import { ConvertService } from '../composite/params/ConvertService';
import type { Formatter } from '../format/Formatter';
import { FormatService } from '../format/FormatService';
import { FormatUnitHotkey } from '../format/FormatUnitHotkey';
import { FormatsPoker } from '../wording/FormatsPoker';
import { ObjectBuilder } from '../framework/builder/ObjectBuilder';
import { DataQueue } from '../net/connection/DataQueue';
import { LobbyServices } from '../net/parsers/LobbyServices';
import { NetworkServices } from '../services/NetworkServices';
import { AvatarLoader } from '../services/players/AvatarLoader';
import { AvatarPicker } from '../services/players/AvatarPicker';
import { ClientAppearanceManager } from '../sessions/games/ClientAppearanceManager';
import { CriticalErrors } from '../sessions/hub/CriticalErrors';
import { ChineseProtocolHandler } from '../sessions/ofc/ChineseProtocolHandler';
import { TableNetwork } from '../sessions/table/TableNetwork';
import { ScreenshotUtils } from '../shell/tools/ScreenshotUtils';
import { checkEmoji, shareScreenshot, tableSkins } from '../table/game/facilities';
import { PokerGame } from '../table/game/poker/PokerGame';
import { BoostAnimation } from '../table/tournament/BoostAnimation';
import { TableSkinController } from '../table/widgets/TableSkinController';
import { FormatModuleHtml } from '../text/markup/FormatModuleHtml';

/** Gives lower layers the functions that they need from higher ones, and registers formatters. */
export function wire(): void {
  // The table is fetched by id when it is asked for, not while `wire` runs.
  Lang.tables.fill(id => ResourceManager.getJson<LocaleTable>(Themes.COMMON, id));
  FormatsCore.html.fill(() => new FormatModuleHtml());
  FormatUnitHotkey.hotkeys.fill(Hotkeys);
  classRegistry.fill(ObjectBuilder);
  // `Frame.wait` and the other methods below are passed without a call and apart from their
  // classes, so they can't rely on an ordinary `this` to find the class.
  DataQueue.frames.fill(Frame.wait);
  TableNetwork.settled.fill(Await.wait);
  TableNetwork.openFaceHandler.fill(ChineseProtocolHandler);
  LobbyServices.images.fill(SkinsManager);
  CriticalErrors.settledFrame.fill(Await.stop);
  AvatarPicker.loader.fill(AvatarLoader.instance);
  // One `size` limits both sides, so the result fits a square of that size.
  AvatarPicker.resize.fill((picture, size) =>
    ImageResizer.resizeImage(picture, { maxWidth: size, maxHeight: size }),
  );
  ClientAppearanceManager.skins.fill({
    registerServerSkin: SkinsManager.registerServerSkin,
    removeServerSkin: SkinsManager.removeServerSkin,
    // `void` drops the promise: this starts the download, and nobody waits for it here.
    preload: key => void ServerAssets.receive(ServerAsset.IMAGE, SkinsManager.getServerAssetUrl(key)),
  });
  PokerGame.swapAnimation.fill(game => new BoostAnimation(game));
  tableSkins.fill(TableSkinController.update);
  shareScreenshot.fill(ScreenshotUtils.shareScreenshot);
  checkEmoji.fill(EmojiSupport.checkEmoji);
  // The arrow function reads `avatars` at the moment of use. Passing the value would freeze
  // whatever it held while `wire` ran.
  AvatarsSelector.service.fill(() => NetworkServices.avatars);
  installClips();
  registerFormatters(() => [...FormatsCore.links(), ...FormatsPoker.links()]);
}

/** Label templates and the converters of descriptions each get formatters of their own. */
export function registerFormatters(make: () => readonly Formatter[]): void {
  // `make` runs once for each service. Looping over one array twice would register the same
  // objects with both, so `make` has to return new formatters on every call.
  for (const formatter of make()) FormatService.register(formatter);
  for (const formatter of make()) ConvertService.register(formatter);
}

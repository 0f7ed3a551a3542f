import type { DotLottie } from '@lottiefiles/dotlottie-web';
import wasmUrl from '@lottiefiles/dotlottie-web/dotlottie-player.wasm?url';

let player: Promise<typeof DotLottie> | undefined;

/**
 * Loads the player for vector animations when the first one plays. Its WebAssembly file is part of the
 * client.
 */
export function loadLottiePlayer(): Promise<typeof DotLottie> {
  player ??= load().catch((error: unknown) => {
    player = undefined;
    throw error;
  });
  return player;
}

async function load(): Promise<typeof DotLottie> {
  const { DotLottie } = await import('@lottiefiles/dotlottie-web');
  DotLottie.setWasmUrl(wasmUrl);
  return DotLottie;
}

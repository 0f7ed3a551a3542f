import type { BrowserContext, Page } from 'playwright-core';

declare global {
  /** Whether draw calls reach the page's canvases. */
  var drawing: boolean | undefined;
}

/**
 * Drawing in software fills the processors, so pages draw only while somebody looks. What is drawn into textures is
 * kept for later frames, and goes on.
 */
function holdDrawing(): void {
  const offscreen = new WeakSet<WebGL2RenderingContext>();
  const gl = WebGL2RenderingContext.prototype;
  const { bindFramebuffer, clear } = gl;
  /** A canvas that was cleared meanwhile must not go on showing its last picture. */
  const cleared = new Set<WebGL2RenderingContext>();
  let isOn = false;
  Object.defineProperty(globalThis, 'drawing', {
    get: () => isOn,
    set(on: boolean) {
      isOn = on;
      for (const context of cleared)
        if (!offscreen.has(context)) clear.call(context, context.COLOR_BUFFER_BIT);
      cleared.clear();
    },
  });
  gl.bindFramebuffer = function (target, buffer) {
    if (target !== this.READ_FRAMEBUFFER) offscreen[buffer ? 'add' : 'delete'](this);
    bindFramebuffer.call(this, target, buffer);
  };
  for (const name of ['clear', 'drawArrays', 'drawElements', 'drawElementsInstanced'] as const) {
    const call = gl[name];
    gl[name] = function (this: WebGL2RenderingContext, ...values: number[]) {
      if (isOn || offscreen.has(this)) Reflect.apply(call, this, values);
      else if (call === clear) cleared.add(this);
    };
  }
}

/** Runs a function in every page of a context before the page's own scripts. */
export async function runFirst(context: BrowserContext, script: () => void): Promise<void> {
  // Some compilers wrap each function in a call that gives it its name.
  await context.addInitScript(`globalThis.__name ??= made => made; (${String(script)})()`);
}

export const switchDrawingOff = (context: BrowserContext): Promise<void> => runFirst(context, holdDrawing);

export const setDrawing = (page: Page, on: boolean): Promise<void> =>
  page.evaluate(on => void (globalThis.drawing = on), on);

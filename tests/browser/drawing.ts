import type { BrowserContext, Page } from 'playwright-core';

declare global {
  /** True if draw calls reach the page's canvases. */
  var drawing: boolean | undefined;
}

/**
 * Drawing without a graphics card needs much processor time, so pages only draw when a test takes a picture.
 * Drawing into textures always works, because later frames use them.
 */
function holdDrawing(): void {
  const offscreen = new WeakSet<WebGL2RenderingContext>();
  const gl = WebGL2RenderingContext.prototype;
  const { bindFramebuffer, clear, texImage2D, texSubImage2D } = gl;
  /** Canvases that the page has cleared since then. They must not continue to show their last picture. */
  const cleared = new Set<WebGL2RenderingContext>();
  /** Pictures that textures still need. Copying large ones is slow, so this waits for a draw call. */
  const waiting = new Map<WebGLTexture, { context: WebGL2RenderingContext; copy: () => void }>();
  const boundTo = (context: WebGL2RenderingContext): WebGLTexture =>
    context.getParameter(context.TEXTURE_BINDING_2D);
  function fillTextures(context: WebGL2RenderingContext): void {
    const bound = boundTo(context);
    for (const [texture, picture] of waiting) {
      if (picture.context !== context) continue;
      waiting.delete(texture);
      if (!context.isTexture(texture)) continue;
      context.bindTexture(context.TEXTURE_2D, texture);
      picture.copy();
    }
    context.bindTexture(context.TEXTURE_2D, bound);
  }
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
      if (isOn || offscreen.has(this)) {
        if (waiting.size > 0 && call !== clear) fillTextures(this);
        Reflect.apply(call, this, values);
      } else if (call === clear) cleared.add(this);
    };
  }
  gl.texImage2D = function (this: WebGL2RenderingContext, ...values: unknown[]) {
    const [target, level, , width, height, , format, type] = values;
    const picture = values[8];
    const isHeld = !isOn && picture instanceof ImageBitmap;
    waiting.delete(boundTo(this));
    Reflect.apply(texImage2D, this, isHeld ? values.with(8, null) : values);
    if (!isHeld) return;
    const copy = (width: unknown, height: unknown) =>
      Reflect.apply(texSubImage2D, this, [target, level, 0, 0, width, height, format, type, picture]);
    // Fails immediately if the picture must not be copied.
    copy(1, 1);
    // The client may close the picture before it is copied.
    picture.close = () => {};
    waiting.set(boundTo(this), { context: this, copy: () => copy(width, height) });
  } as typeof texImage2D;
  for (const name of ['texSubImage2D', 'generateMipmap'] as const) {
    const call = gl[name];
    gl[name] = function (this: WebGL2RenderingContext, ...values: unknown[]) {
      if (waiting.has(boundTo(this))) fillTextures(this);
      Reflect.apply(call, this, values);
    };
  }
}

/** Runs a function in every page of a context before the page's own scripts. */
export async function runFirst(context: BrowserContext, script: () => void): Promise<void> {
  // Some compilers wrap functions in a call of `__name`.
  await context.addInitScript(`globalThis.__name ??= made => made; (${String(script)})()`);
}

export const switchDrawingOff = (context: BrowserContext): Promise<void> => runFirst(context, holdDrawing);

export const setDrawing = (page: Page, on: boolean): Promise<void> =>
  page.evaluate(on => void (globalThis.drawing = on), on);

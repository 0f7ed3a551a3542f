// Runs in the page before the scripts of the built client. It can import only types.

export interface Frame {
  /**
   * The time of all scripts since the previous frame, in milliseconds: timers, messages, touches and the
   * frame itself.
   */
  script: number;
  draws: number;
}

export interface Meters {
  frames: Frame[];
  textures: Set<WebGLTexture>;
  /** The sent messages, with the number of frames since the last finger was lifted. */
  sent: { text: string; frames: number }[];
  /** The last message of each kind, with its socket. */
  received: Map<string, { text: string; socket: WebSocket }>;
}

declare global {
  var meters: Meters;
}

export function installMeters(): void {
  type Work = (this: unknown, ...values: any[]) => unknown;
  const meters: Meters = (globalThis.meters = {
    frames: [],
    textures: new Set(),
    sent: [],
    received: new Map(),
  });
  let frame: Frame = { script: 0, draws: 0 };
  let sinceTouch = 0;
  let depth = 0;
  const request = requestAnimationFrame;
  const nextFrame = () => {
    meters.frames.push(frame);
    frame = { script: 0, draws: 0 };
    sinceTouch++;
    request(nextFrame);
  };
  request(nextFrame);
  addEventListener('touchend', () => (sinceTouch = 0), true);

  const timed = new WeakMap<Work, Work>();
  function time(work: Work): Work {
    if (typeof work !== 'function') return work;
    if (!timed.has(work)) {
      timed.set(work, function (...values) {
        const start = performance.now();
        // Also include the promise callbacks that follow.
        const end = () => --depth || (frame.script += performance.now() - start);
        try {
          depth++;
          return work.apply(this, values);
        } finally {
          if (depth > 1) depth--;
          else queueMicrotask(end);
        }
      });
    }
    return timed.get(work)!;
  }
  function wrap(
    owner: object,
    name: string,
    around: (call: Work, self: any, values: any[]) => unknown,
  ): void {
    const call = Reflect.get(owner, name) as Work;
    Reflect.set(owner, name, function (this: unknown, ...values: unknown[]) {
      return around(call, this, values);
    });
  }

  for (const name of ['requestAnimationFrame', 'setTimeout', 'setInterval'])
    wrap(globalThis, name, (call, _self, [work, ...rest]) => call.call(globalThis, time(work), ...rest));
  for (const name of ['addEventListener', 'removeEventListener'])
    wrap(EventTarget.prototype, name, (call, self, [type, work, ...rest]) =>
      call.call(self ?? globalThis, type, time(work), ...rest),
    );
  function keep(this: WebSocket, { data }: MessageEvent<string>): void {
    meters.received.set(/\w+/.exec(data)![0], { text: data, socket: this });
  }
  wrap(WebSocket.prototype, 'send', (call, socket: WebSocket, [text]) => {
    if (text.startsWith('<Call')) meters.sent.push({ text, frames: sinceTouch });
    socket.addEventListener('message', keep);
    return call.call(socket, text);
  });

  const gl = WebGL2RenderingContext.prototype;
  for (const name of ['drawArrays', 'drawElements', 'drawElementsInstanced'])
    wrap(gl, name, (call, self, values) => (frame.draws++, call.apply(self, values)));
  wrap(gl, 'createTexture', (call, self) => {
    const texture = call.call(self) as WebGLTexture;
    meters.textures.add(texture);
    return texture;
  });
  wrap(
    gl,
    'deleteTexture',
    (call, self, [texture]) => (meters.textures.delete(texture), call.call(self, texture)),
  );
  // Turn off the log, as in a release. The tests turn it on, which takes time.
  for (const name of ['log', 'warn']) Object.defineProperty(console, name, { get: () => () => {}, set() {} });
}

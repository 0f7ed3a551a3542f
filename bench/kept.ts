/*
 * Asks a page through the DevTools protocol what it still holds, and runs code on the live objects
 * of a class. Both functions find objects by their prototype, with Runtime.queryObjects. They name
 * a group for the remote handles, because a handle keeps its object alive until the group is
 * released.
 */
import type { CDPSession } from 'playwright-core';

export type Kept = Record<'heap' | 'listeners', number>;

/** Counts the records of event listeners, in the client's own objects and in those of the renderer. */
function countRecords(this: object[]): number {
  return this.filter(
    record =>
      Object.hasOwn(record, 'context') && (Object.hasOwn(record, 'callback') || Object.hasOwn(record, 'fn')),
  ).length;
}

/** Returns the objects and memory that a page keeps. */
export async function kept(devTools: CDPSession): Promise<Kept> {
  await devTools.send('HeapProfiler.collectGarbage');
  // Read before the query below, whose array of all objects would itself take memory.
  const { usedSize } = await devTools.send('Runtime.getHeapUsage');
  const { jsEventListeners } = await devTools.send('Memory.getDOMCounters');
  const objectGroup = 'counting';
  const prototype = await devTools.send('Runtime.evaluate', { expression: 'Object.prototype', objectGroup });
  const { objects } = await devTools.send('Runtime.queryObjects', {
    prototypeObjectId: prototype.result.objectId!,
    objectGroup,
  });
  // The function travels as text and runs in the page with the array as `this`, so it can use
  // nothing from this module.
  const { result } = await devTools.send('Runtime.callFunctionOn', {
    objectId: objects.objectId!,
    functionDeclaration: String(countRecords),
  });
  await devTools.send('Runtime.releaseObjectGroup', { objectGroup });
  return { heap: usedSize / 1e6, listeners: jsEventListeners + result.value };
}

/** Calls a function in the page. It receives a class of the built client and all objects of this class. */
export async function withClass(
  devTools: CDPSession,
  name: string,
  use: (made: any, objects: any[]) => unknown,
): Promise<void> {
  const objectGroup = 'classes';
  // Runs the body with `this` as the array of all objects that have the given prototype, and
  // returns a handle to the result.
  const call = async (prototypeObjectId: string, body: string) => {
    const { objects } = await devTools.send('Runtime.queryObjects', { prototypeObjectId, objectGroup });
    const functionDeclaration = `function () { return ${body}; }`;
    const called = await devTools.send('Runtime.callFunctionOn', {
      objectId: objects.objectId!,
      functionDeclaration,
      objectGroup,
    });
    // An error in the page does not reject the call. It arrives as exceptionDetails.
    if (called.exceptionDetails) throw new Error(called.result.description);
    return called.result.objectId!;
  };
  const { result } = await devTools.send('Runtime.evaluate', {
    expression: 'Function.prototype',
    objectGroup,
  });
  // Reads the descriptor, so that a static getter called `name` does not run.
  const named = `this.find(made => Object.getOwnPropertyDescriptor(made, 'name')?.value === '${name}')`;
  const prototype = await call(result.objectId!, `(globalThis.sought = ${named}).prototype`);
  await call(prototype, `void (${String(use)})(sought, this)`);
  await devTools.send('Runtime.releaseObjectGroup', { objectGroup });
}

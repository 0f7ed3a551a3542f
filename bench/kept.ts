import type { CDPSession } from 'playwright-core';

export type Kept = Record<'heap' | 'listeners', number>;

/** The records in which our objects and the renderer's keep their listeners. */
function countRecords(this: object[]): number {
  return this.filter(
    record =>
      Object.hasOwn(record, 'context') && (Object.hasOwn(record, 'callback') || Object.hasOwn(record, 'fn')),
  ).length;
}

/** What a page holds on to. */
export async function kept(devTools: CDPSession): Promise<Kept> {
  await devTools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devTools.send('Runtime.getHeapUsage');
  const { jsEventListeners } = await devTools.send('Memory.getDOMCounters');
  const objectGroup = 'counting';
  const prototype = await devTools.send('Runtime.evaluate', { expression: 'Object.prototype', objectGroup });
  const { objects } = await devTools.send('Runtime.queryObjects', {
    prototypeObjectId: prototype.result.objectId!,
    objectGroup,
  });
  const { result } = await devTools.send('Runtime.callFunctionOn', {
    objectId: objects.objectId!,
    functionDeclaration: String(countRecords),
  });
  await devTools.send('Runtime.releaseObjectGroup', { objectGroup });
  return { heap: usedSize / 1e6, listeners: jsEventListeners + result.value };
}

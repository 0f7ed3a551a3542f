/** What runs out at a time, and may be told so by others than its own timer. */
export interface Alarm {
  readonly due: number;
  ring(): void;
}

const PULSE = 'setInterval(() => postMessage(0), 1000)';

const alarms = new Set<Alarm>();
let worker: Worker | undefined;
let address: string | undefined;

export function setAlarm(alarm: Alarm): void {
  alarms.add(alarm);
}

export function dropAlarm(alarm: Alarm): void {
  alarms.delete(alarm);
}

export function ringAlarms(): void {
  const now = performance.now();
  const due = [...alarms].filter(alarm => alarm.due <= now).toSorted((a, b) => a.due - b.due);
  // Another one may have started it anew.
  for (const alarm of due) if (alarms.has(alarm) && alarm.due <= now) alarm.ring();
}

/**
 * Where a page is hidden for long, and silent, browsers run its timers once a minute: a turn would be over before the table
 * has shown what came before it. Those of a worker go on.
 */
export function keepRinging(hidden: boolean): void {
  worker?.terminate();
  worker = undefined;
  if (!hidden || typeof Worker === 'undefined') return;
  address ??= URL.createObjectURL(new Blob([PULSE], { type: 'text/javascript' }));
  worker = new Worker(address);
  worker.addEventListener('message', ringAlarms);
}

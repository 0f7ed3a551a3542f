/** Timer that can also be triggered from outside when its time is over. */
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
  // Another alarm may have stopped or restarted this one.
  for (const alarm of due) if (alarms.has(alarm) && alarm.due <= now) alarm.ring();
}

/**
 * Triggers the alarms from a worker while the page is hidden. Browsers run the timers of a hidden, silent
 * page only once a minute. The player's turn would be over before the table has shown the changes before it.
 * Timers of a worker keep running.
 */
export function keepRinging(hidden: boolean): void {
  worker?.terminate();
  worker = undefined;
  if (!hidden || typeof Worker === 'undefined') return;
  address ??= URL.createObjectURL(new Blob([PULSE], { type: 'text/javascript' }));
  worker = new Worker(address);
  worker.addEventListener('message', ringAlarms);
}

export const EVENT_LOCAL_CONFIG = 'LocalConfig';

/** Tells the windows of the client which records have changed. */
export class LocalConfigEvent extends Event {
  constructor(readonly changes: readonly string[]) {
    super(EVENT_LOCAL_CONFIG);
  }
}

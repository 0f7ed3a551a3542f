import { QVLog } from '../../core/log/QVLog';
import { ComponentsPool } from './ComponentsPool';

/** Used by the destructors of pooled objects. Returns the object to the pool and logs an error. */
export function keepPooled(object: object): void {
  QVLog.error('This component should not be destroyed, use ComponentsPool', object);
  ComponentsPool.store(object);
}

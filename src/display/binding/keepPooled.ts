import { QVLog } from '../../core/log/QVLog';
import { ComponentsPool } from './ComponentsPool';

/** What the destructors of the pooled binding objects do instead of destroying. */
export function keepPooled(object: object): void {
  QVLog.error('This component should not be destroyed, use ComponentsPool', object);
  ComponentsPool.store(object);
}

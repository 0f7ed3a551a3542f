/*
 * Binds component ids to functions that build the screens through ObjectBuilder, passing on the
 * caller's data or a new empty object. The screen's type is merely declared beside its id, so both
 * must be changed together.
 */
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import type { SafariFSScreen } from '../web/SafariFSScreen';
import type { WebOverlayScreen } from '../web/WebOverlayScreen';
import type { WaitingScreen } from './WaitingScreen';

const maker =
  <T>(id: string) =>
  (data: Record<string, unknown> = {}): T =>
    ObjectBuilder.createComponent(id, data);

/** Creates the screens on the stage's upper layers from their descriptions. */
export const Composite = {
  SafariFSScreen: maker<SafariFSScreen>('SafariFSScreen'),
  WebOverlayScreen: maker<WebOverlayScreen>('WebOverlayScreen'),
  WaitingScreen: maker<WaitingScreen>('WaitingScreen'),
};

import { vi } from 'vitest';
import { QVLog } from '../core/log/QVLog';
import { XPath } from '../core/xml/XPath';
import { BackList } from '../display/input/BackList';
import { FocusList } from '../display/input/FocusList';
import type { ClickData } from '../display/objects/ClickData';
import { Resolution } from '../display/stage/Resolution';
import type { BuilderClass } from '../framework/builder/BuilderLibraryShell';
import { ObjectBuilder } from '../framework/builder/ObjectBuilder';
import { useTestStage } from '../framework/components/testStage';
import type { CompositeComponent } from './component/CompositeComponent';
import { compositeClasses } from './register';

/** Component with the properties from its description. */
export type Described<T = CompositeComponent> = T & Record<string, any>;

/** Adds component descriptions to the builder. */
export function describeComponents(xml: string, classes: Record<string, BuilderClass> = {}): void {
  ObjectBuilder.initComponents(
    { ...compositeClasses, ...classes },
    XPath.XMLStringToJSON(`<all>${xml}</all>`, true),
  );
}

export const make = <T = CompositeComponent>(id: string, data: Record<string, unknown> = {}): Described<T> =>
  ObjectBuilder.createComponent(id, data);

export const part = (owner: CompositeComponent, name: string) => owner.elements.get(name) as Described;

/**
 * Creates a stage with lists for the back gesture and the focus, and collects logged errors. Must be called
 * before each test.
 */
export function useScene() {
  const stage = useTestStage();
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(new BackList());
  vi.spyOn(Resolution, 'focus', 'get').mockReturnValue(new FocusList(stage));
  vi.spyOn(Resolution, 'registerAnimation').mockReturnValue();
  vi.spyOn(QVLog, 'info').mockReturnValue();
  const errors: string[] = [];
  vi.spyOn(QVLog, 'error').mockImplementation(message => void errors.push(String(message)));
  return { stage, errors };
}

/** Creates the data of a pointer event. The last of the objects is the target. */
export const pointer = (subTargets: object[], more: Partial<ClickData> = {}) =>
  ({ button: 0, subTargets, currentTarget: subTargets.at(-1), stopPropagation() {}, ...more }) as ClickData;

/** Waits until all pending actions have arrived. */
export const settle = () => new Promise(resolve => setImmediate(resolve));

/** Collects the data of an object's events. */
export function heard(
  source: CompositeComponent | { addEvent: CompositeComponent['addEvent'] },
  type: string,
): any[] {
  const all: unknown[] = [];
  source.addEvent(type, (_type, _target, data) => all.push(data));
  return all;
}

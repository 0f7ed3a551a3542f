import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import type { Constructor } from '../../display/binding/SimpleDataRootMixin';
import type { RootContainer } from '../../display/objects/RootContainer';
import { SimpleStateMixin } from './SimpleStateMixin';

/** A state that is pushed down into every element that has one. */
export function ComplexStateMixin<T extends Constructor<RootContainer>>(Base: T) {
  return class StateMixin extends SimpleStateMixin(Base) {
    /** Components keep the states of their own elements to themselves. */
    applyState(element: Container, state: string): void {
      for (const child of element.children) {
        const stateful = Interfaces.cast(child, 'IStateElement');
        if (stateful) stateful.state = state;
        else if (!Interfaces.cast(child, 'IComplexElement')?.lockChildren) this.applyState(child, state);
      }
    }

    protected override passState(): void {
      this.applyState(this, this.state);
    }
  };
}

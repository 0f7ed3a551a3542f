import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import type { Constructor } from '../../display/binding/SimpleDataRootMixin';
import type { RootContainer } from '../../display/objects/RootContainer';
import { SimpleStateMixin } from './SimpleStateMixin';

/** Mixin for a state that is passed on to all elements that support it. */
export function ComplexStateMixin<T extends Constructor<RootContainer>>(Base: T) {
  return class StateMixin extends SimpleStateMixin(Base) {
    /** Doesn't change the elements inside other components. */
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

/*
 * Adds pointer states, a click action and an optional animated container to a composite component.
 * The animation is set up once the component is configured, and a click first runs the inherited
 * handling and then raises the action event.
 */
import { AnimationStateSwitcher } from '../../controls/states/AnimationStateSwitcher';
import type { INode } from '../../core/xml/INode';
import type { ClickData } from '../../display/objects/ClickData';
import { CompositeComponent } from '../component/CompositeComponent';
import { ActionMixin } from '../mixins/ActionMixin';
import { MouseStateMixin } from '../mixins/MouseStateMixin';

/** Composite button with pointer states, an action, and a press effect on the container "animated". */
export class CompositeButton extends MouseStateMixin(ActionMixin(CompositeComponent)) {
  static readonly STYLE_SWITCHER = 'switcher';
  static readonly CONTAINER_ANIMATED = 'animated';

  override configurate(): void {
    super.configurate();
    const config = this.getStyle<INode>(CompositeButton.STYLE_SWITCHER);
    const container = this.containers.get(CompositeButton.CONTAINER_ANIMATED);
    // The effect needs both the style and the container; if either is absent, the button works
    // without it.
    if (!config || !container) return;
    const switcher = AnimationStateSwitcher.getByXML(config);
    switcher.setContainer(container);
    this.addComponent(switcher, CompositeButton.STYLE_SWITCHER);
  }

  override async processMouseClick(data: ClickData): Promise<void> {
    await super.processMouseClick(data);
    // Checked after the wait, so an action that was set or cleared meanwhile counts.
    if (this.action) await this.processClickAction();
  }

  async processClickAction(): Promise<void> {
    await this.generateActionEvent();
  }
}

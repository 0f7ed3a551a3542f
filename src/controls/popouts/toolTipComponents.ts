/*
 * Turns the description of a tooltip row into a component that already has its look. The type of
 * the row selects a creating function from a table, and that function takes theme, style, skin and
 * label formats from the look it is given. Text rows are set to fit their content, while
 * separators, empty rows and rows of a given class get a key for looking up their height in the
 * style.
 */
import { Interfaces } from '../../core/events/Interfaces';
import type { RootContainer } from '../../display/objects/RootContainer';
import type { ToolTipItem } from '../../display/popout/ToolTipItem';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { Label } from '../labels/Label';
import { ValueLabelH } from '../labels/ValueLabelH';
import { ToolTipEmpty } from './ToolTipEmpty';
import { ToolTipSeparator } from './ToolTipSeparator';

/** Settings for the look of tooltip rows. */
export interface ToolTipLook {
  readonly theme: string;
  readonly style: string;
  readonly skin: string;
  getLabelFormat(textStyle: unknown): string;
}

type Class = new () => RootContainer;

/**
 * The automatic size matters later, when the column limits the width of such rows instead of
 * setting it.
 */
function text(field: RootContainer, item: ToolTipItem, look: ToolTipLook): RootContainer {
  return Object.assign(field, {
    theme: look.theme,
    isAutoSize: true,
    format: look.getLabelFormat(item['textStyle']),
  });
}

/**
 * Accepts either a class name, which the builder resolves, or a constructor.
 */
function anyClass({ create }: ToolTipItem, { theme, style, skin }: ToolTipLook): RootContainer {
  const component: RootContainer =
    typeof create === 'string' ? ObjectBuilder.createClass(create) : new (create as Class)();
  const name = component.toClassName();
  // The class is not known here, so style, theme and skin are set only where the component is
  // marked as supporting them.
  if (Interfaces.check(component, 'IStyled')) component.style = style;
  if (Interfaces.check(component, 'IQVThemeComponent')) component.theme = theme;
  // With the skin "tip", a class named "Button" gets the skin "tipButton".
  if (Interfaces.check(component, 'ISkinned')) component.skin = skin + name;
  return component;
}

/** Functions that create the component for each type of row. */
export const TOOL_TIP_COMPONENTS: Partial<
  Record<string, (item: ToolTipItem, look: ToolTipLook) => RootContainer>
> = {
  text: (item, look) => text(new Label(), item, look),
  balance: (item, look) => text(new Label(), item, look),
  // Needs a constructor in "create", since a class name is not resolved here.
  emotionText: (item, look) => text(new (item['create'] as Class)(), item, look),
  valueLabel: (item, look) =>
    Object.assign(new ValueLabelH(), {
      theme: look.theme,
      style: look.style,
      isAutoSize: true,
      valueFormat: look.getLabelFormat(item['valueStyle']),
      labelFormat: look.getLabelFormat(item['labelStyle']),
    }),
  separator: (_item, { skin, theme }) =>
    Object.assign(new ToolTipSeparator(), { skin: `${skin}Separator`, theme }),
  empty: () => new ToolTipEmpty(),
  class: anyClass,
};

/** Returns the suffix of the style key "height…" for rows that don't fit their content. */
export function heightId({ type }: ToolTipItem, component: RootContainer): string | undefined {
  if (type === 'class') return component.toClassName();
  if (type === 'separator') return 'Separator';
  // Undefined tells the caller that the row has no height key, as for texts.
  return type === 'empty' ? 'Empty' : undefined;
}

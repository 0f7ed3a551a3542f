// @vitest-environment happy-dom
// The framework's panels and controllers know controls only by name. These tests use them with real controls.
import { beforeEach, expect, test } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { XPath } from '../../core/xml/XPath';
import { classRegistry } from '../../display/objects/classRegistry';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { groupClasses } from '../../framework/groups/register';
import { ComplexInfo } from '../../framework/info/ComplexInfo';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { CheckBox } from '../buttons/CheckBox';
import { TButton } from '../buttons/TButton';
import { Label } from '../labels/Label';
import type { IScroller } from '../contracts/scrollMarkers';
import { scrollingClasses } from '../scrolling/register';
import { tap, trace, useControls } from '../testControls';
import { AnimatedResizableContent } from './AnimatedResizableContent';

const kit = useControls('<control class="Scroller"><VScrollbar width="10"><padding/></VScrollbar></control>');
const xml = (text: string) => XPath.XMLStringToJSON(text, true);

beforeEach(() => {
  // The panels below name their controllers, scroller and controls as text, so the builder must
  // know these classes before a test creates a panel.
  ObjectBuilder.initComponents({ ...groupClasses, ...scrollingClasses, CheckBox, Label, TButton }, null);
  classRegistry.fill(ObjectBuilder);
});

test('a trigger opens a collapsible panel, and disappears if the panel has nothing to hide', () => {
  const group = (role: string) => `GCAnimatedResizableContent(${role})`;
  const button = (y: number, height: number) =>
    Object.assign(new TButton(), { skin: 'b', y, width: 100, height });
  // The title ends at 30 and the details end at 230, which are the two heights that the panel
  // switches between.
  const [title, details, trigger] = [button(0, 30), button(30, 200), button(300, 20)];
  const panel = Object.assign(new AnimatedResizableContent(), { initialState: 'closed', width: 100 });
  panel.addChild(title, details);
  kit.show(panel, { groupControllers: group('main') });
  kit.show(trigger, { action: 'more', groupControllers: group('trigger') });
  title.groupControllers = group('visibleWhenMinimized');
  panel.innerBounds.setSize(100, 230);
  // The panel starts closed, at the lower edge of the title. As 200 pixels are hidden, the trigger
  // is needed.
  expect([panel.height, trigger.visible]).toEqual([30, true]);
  tap(trigger);
  // The children stay disabled while the panel is moving, and are enabled again at the end.
  expect(details.enabled).toBe(false);
  kit.wait(1100);
  expect([panel.height, details.enabled]).toEqual([230, true]);
  details.visible = false;
  panel.innerBounds.setSize(100, 30);
  // Without the details the content is 30 high, just like the closed panel. Nothing is left to
  // open, so the trigger goes and the panel counts as always open.
  expect([panel.height, trigger.visible, panel.alwaysOpen]).toEqual([30, false, true]);
  details.visible = true;
  panel.innerBounds.setSize(100, 230);
  expect([trigger.visible, panel.alwaysOpen]).toEqual([true, false]);
  details.visible = false;
  // No new size is given here. After a refresh of the bounds the trigger must still disappear.
  panel.innerBounds.refresh();
  expect(trigger.visible).toBe(false);
});

/**
 * The names link three things: the items of the configuration, the targets of the layout and the
 * lookup in `panel.elements`.
 */
const ROWS = ['agree', 'go', 'pot'];
const PANEL = `<panel><items>
  <item name="agree" new="CheckBox" skin="b" icon="box"/>
  <item name="go" new="TButton" skin="b" action="go"/>
  <item name="pot" new="Label" format="own.text" params="pot" complexLabelFormat="Pot %0"/>
  <item name="rules" new="EnableSwitcher"><config><enabler target="agree" items="go"/></config></item>
</items></panel>`;

test.each([
  ['touch', true, 300],
  ['desktop', false, 290],
])(
  'an information panel of a %s client scrolls its controls, which follow data and each other',
  (_, mobile, width) => {
    // The kind of client decides about the width in the table above: with a scroll bar of 10, 290
    // of 300 pixels are left for the rows on a desktop.
    Object.assign(AppInfo, { mobile, desktop: !mobile });
    const nodes = ROWS.map(name => `<n target="#${name}" align="h" height="60"/>`).join('');
    TreeLayout.init('com', [xml(`<layout id="rows" type="v" box="cs" align="h">${nodes}</layout>`)!]);
    const settings = {
      layoutId: 'rows',
      scrollerSkin: 'scroll',
      config: xml(PANEL),
      width: 300,
      height: 100,
    };
    const panel = kit.show(new ComplexInfo(), settings);
    const [agree, go, pot] = ROWS.map(name => panel.elements.get(name)) as unknown as [
      CheckBox,
      TButton,
      Label,
    ];
    const scroller = panel.children[0] as unknown as IScroller;
    const actions = trace(panel, 'action');
    panel.setSource('pot', 12);
    kit.wait(1000);
    // The second row starts at 60, below the first. "go" is disabled because the check box that
    // enables it isn't selected yet.
    expect([pot.realLabel, go.y, go.width, go.enabled]).toEqual(['Pot 12', 60, width, false]);
    // The first tap meets a disabled button and has no effect. The tap on "agree" enables it, so
    // only the last tap raises the action.
    for (const control of [go, agree, go]) tap(control);
    expect(actions).toEqual(['action:go']);
    scroller.vPosition = -500;
    // Three rows of 60 are 180 high and the view is 100, so the position can't go beyond -80.
    expect(scroller.vPosition).toBe(-80);
    panel.destructor();
    // Destroying the panel must also destroy the controls inside the scroller.
    expect([agree.destroyed, go.destroyed, pot.destroyed]).toEqual([true, true, true]);
  },
);

/*
 * Turns the configured settings into check boxes or tiles and keeps them in step with the table's
 * state. The constructor picks the items that suit the kind of table and adds each control,
 * hidden, to one of two contents. draw() then writes the current states into the controls, while
 * mood() sums up the same states for the menu button. A click travels the other way, as an action
 * raised through the owner.
 */
import { CheckBox } from '../../../controls/buttons/CheckBox';
import type { LabelButton } from '../../../controls/buttons/LabelButton';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { QVLog } from '../../../core/log/QVLog';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import type { Content } from '../../../framework/components/Content';
import { ActionsConstants as C } from '../../../sessions/table/state/ActionsConstants';
import type { ActionsStates } from '../../contracts/tableInfo';
import { createTile } from './MenuEntries';
import type { MenuOwner } from './MenuOwner';

const flag = (item: INode, name: string) => XPath.string(item, `@${name}`) === 'true';
const idOf = (item: INode) => XPath.string(item, '@id');

/** On/off settings of the table's menu, as listed in its configuration. */
export class SettingBoxes {
  /** Check boxes by the id of the setting. */
  readonly boxes: Record<string, CheckBox | LabelButton> = {};

  constructor(
    private readonly _owner: MenuOwner,
    private readonly _items: readonly INode[],
    lines: Content,
    tiles: Content,
  ) {
    const { isTournament, isOpenFace } = _owner.details;
    for (const item of _items) {
      // A tournament table drops items marked table="true", other tables drop those marked
      // tournament="true". An item with neither mark appears on both.
      if (flag(item, isTournament ? 'table' : 'tournament')) continue;
      // Only the literal "false" excludes an item from open-face tables; a missing attribute keeps
      // it.
      if (isOpenFace && XPath.string(item, '@chinese') === 'false') continue;
      const isTile = flag(item, 'labelButton');
      this.boxes[idOf(item)] = (isTile ? tiles : lines).addChild(this.create(item, isTile));
    }
  }

  /** Returns the state of the menu button for the current settings. */
  mood(states: ActionsStates): 'Attention' | 'Active' | 'Normal' {
    const stateOf = (item: INode) => states.getGameSetting(idOf(item));
    // A state above 1 on one item outranks everything else. Otherwise an item marked active counts
    // even when switched off: state 0 gives 'Active', state -1 doesn't.
    if (this._items.some(item => stateOf(item) > 1)) return 'Attention';
    return this._items.some(item => flag(item, 'active') && stateOf(item) > -1) ? 'Active' : 'Normal';
  }

  draw(states: ActionsStates): void {
    const { dealMakingReadyPlayers, dealEngagedPlayers } = this._owner.details;
    for (const item of this._items) {
      const id = idOf(item);
      const box = this.boxes[id];
      // Items that the constructor skipped have no control.
      if (!box) continue;
      const state = states.getGameSetting(id);
      if (id === C.GS_DEAL_MAKING) box.labelParams = [dealMakingReadyPlayers ?? 0, dealEngagedPlayers ?? 0];
      if (id === C.GS_AUTO_MUCK) box.enabled = !states.isForcedShowdown;
      // An empty format from the states keeps the one that the control already has.
      box.labelFormat = states.getLabelFormat(id) || box.labelFormat;
      box.selected = state > 0;
      // State -1 hides the control, 0 shows it unselected, 1 shows it selected. In a history view
      // the item must also be marked history="true".
      box.visible = state > -1 && (!states.isHistory || flag(item, 'history'));
    }
  }

  private create(item: INode, isTile: boolean): CheckBox | LabelButton {
    const owner = this._owner;
    const { skin } = owner;
    const id = idOf(item);
    const look = { skin: `${skin}CheckboxMain`, icon: `${skin}CheckboxIcon`, format: `${skin}CheckboxText` };
    const box = isTile ? createTile(owner, id) : Object.assign(new CheckBox(), look);
    Object.assign(box, {
      name: id,
      action: id,
      style: `${owner.style}Local`,
      labelParams: [0, 0],
      labelFormat: XPath.string(item, '@labelFormat'),
      visible: false,
    });
    box.addEvent(SimpleCall.ACTION, () => {
      // A tile is flipped here, before the log and the raised action read its selection.
      if (isTile) box.selected = !box.selected;
      QVLog.info(`[table][action] Select Game Settings: « ${id} : ${box.selected} »\n`, owner);
      owner.raise({ action: id, selected: box.selected });
    });
    return box;
  }
}

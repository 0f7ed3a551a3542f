/*
 * Turns a fixed list of rows into the buttons of the table's menu and keeps them in step with the
 * table. The constructor creates a button for each permitted row and stores it in `tiles` by name.
 * draw() later goes through the same rows and sets text, visibility and enabled state from the
 * action states. The sound button stands apart: it reads and writes a setting itself, while the
 * others hand their action to the owner.
 */
import { LabelButton } from '../../../controls/buttons/LabelButton';
import { capitalized } from '../../../controls/popouts/popoutSides';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import type { ActionData } from '../../../display/objects/ActionSupport';
import type { Content } from '../../../framework/components/Content';
import { PokerActions as A } from '../../../net/vocabulary/views/PokerActions';
import { ActionsConstants as C } from '../../../sessions/table/state/ActionsConstants';
import type { ActionsStates } from '../../contracts/tableInfo';
import type { MenuOwner } from './MenuOwner';

interface Row {
  readonly id: string;
  readonly label: string;
  readonly action: string;
  /** When the item is visible: if the table offers the action, during a live game, or always. */
  readonly shown: 'offered' | 'live' | 'always';
  /**
   * Checked once, in the constructor. If it returns false, the row gets no button, and draw()
   * skips it.
   */
  readonly allowed?: () => boolean;
  readonly dataVisible?: string;
}

const { VOLUME_MUTE } = PokerSettings;
const SOUND = `setting#${VOLUME_MUTE}`;

/**
 * The order here is the order in which the buttons are added to the container.
 */
const MENU: readonly Row[] = [
  {
    id: C.MB_LAST_HAND,
    label: 'STR_CTRL_TABLECONTROL_BTN_LAST_HAND',
    action: A.HA_SHOW_LAST_HAND,
    shown: 'live',
  },
  {
    id: C.MB_ADDTABLE,
    label: 'STR_CTRL_TABLECONTROL_BTN_ADDTABLE',
    action: A.MB_ADD_TABLE,
    shown: 'offered',
    allowed: () => ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_CLIENT_TABLE_GROUP_VIEW),
  },
  {
    id: C.MB_ADDENTRY,
    label: 'STR_CTRL_TABLECONTROL_BTN_ADDENTRY',
    action: A.MB_ADD_ENTRY,
    shown: 'offered',
  },
  {
    id: C.MB_MANAGE_TABLE,
    label: 'STR_CTRL_TABLECONTROL_MANAGE_TABLE',
    action: A.MB_MANAGE_TABLE,
    shown: 'offered',
  },
  { id: C.MB_TO_TLOBBY, label: 'STR_CTRL_TABLECONTROL_BTN_LOBBY', action: A.MB_TO_TLOBBY, shown: 'offered' },
  { id: VOLUME_MUTE, label: 'STR_DLG_OPTIONS_SOUND', action: A.MB_SOUND_OPTIONS, shown: 'always' },
  {
    id: C.MB_RAKE,
    label: 'STR_TABLE_RAKE',
    action: A.AB_RAKE_STRUCTURE,
    shown: 'always',
    allowed: () => !ClientPermissions.checkPermission(Permissions.HIDE_RAKE_ON_TABLE),
    dataVisible: '!$$details.isTournament',
  },
];

export const createTile = ({ skin }: MenuOwner, id: string): LabelButton =>
  Object.assign(new LabelButton(), { skin: `${skin}MenuSmall`, icon: `${skin}Icon${capitalized(id)}` });

/** Row of buttons in the table's menu. All except the sound button close the menu. */
export class MenuEntries {
  /** Buttons by element name. */
  readonly tiles: Record<string, LabelButton> = {};

  constructor(owner: MenuOwner, content: Content) {
    for (const { id, label, action, shown, allowed, dataVisible } of MENU) {
      if (allowed?.() === false) continue;
      const name = id === VOLUME_MUTE ? SOUND : `menu#${id}`;
      const tile = Object.assign(createTile(owner, id), {
        name,
        action,
        style: `${owner.style}Menu`,
        labelFormat: `{locale|${label}}`,
        visible: shown !== 'offered',
        ...(dataVisible && { dataVisible }),
      });
      // The sound record is the opposite of `selected`: a press that selects the button stores
      // "false", and drawSound() reads that back as selected.
      tile.addEvent(SimpleCall.ACTION, (_type, _tile, data: ActionData) => {
        if (name === SOUND) {
          tile.selected = !tile.selected;
          AppSettings.setRecord(VOLUME_MUTE, String(!tile.selected));
        } else {
          owner.hide();
          owner.raise(data);
        }
      });
      this.tiles[name] = content.addChild(tile);
    }
    this.drawSound();
  }

  drawSound(): void {
    // The `!` relies on the sound row having no `allowed`. With a condition there, the button
    // could be missing and this line would throw.
    this.tiles[SOUND]!.selected = !AppSettings.boolean(VOLUME_MUTE);
  }

  draw(states: ActionsStates): void {
    for (const { id, shown } of MENU) {
      const tile = this.tiles[`menu#${id}`];
      // The sound row is stored under its own name, so this lookup finds no button for it.
      if (!tile || shown === 'always') continue;
      const state = states.getMenuButton(id);
      // For an offered row, -1 hides the button, 0 shows it disabled and 1 shows it enabled. A
      // live row ignores -1 for visibility and depends on isHistory.
      tile.enabled = state > 0;
      tile.labelFormat = states.getLabelFormat(id) || tile.labelFormat;
      tile.visible = shown === 'live' ? !states.isHistory : state > -1;
    }
  }
}

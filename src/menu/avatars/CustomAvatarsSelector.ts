/*
 * Puts a status badge on the first picture and answers a tap with a short list of options instead
 * of selecting at once. The tap stores the touched icon and opens the combo box over it. The
 * chosen option then either resumes the base class's click on that icon or is raised as an action
 * for the owner to carry out. A first item with the id ID_LOCAL counts as having no picture.
 */
import { ComboBox } from '../../controls/popouts/ComboBox';
import { AvatarsSelector } from '../../controls/selectors/AvatarsSelector';
import { VariableIcon } from '../../controls/states/VariableIcon';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { MouseCall } from '../../display/objects/MouseCall';
import { RootContainer } from '../../display/objects/RootContainer';
import { AvatarData } from '../../net/vocabulary/players/AvatarData';
import { AvatarStatus } from '../../net/vocabulary/players/AvatarStatus';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { AvatarsManager } from '../../services/players/AvatarsManager';

const SELECT = 'select';
/**
 * Each row holds the action, the ending of the icon's skin name and the label. The rows appear in
 * this order.
 */
const OPTIONS = [
  [SELECT, 'IconApply', '{format|{locale|STR_SELECT_AVATAR}|selected}'],
  [PokerActions.UPLOAD, 'IconGallery', '{locale|STR_BUTTON_AVATAR_CHOOSE_FILE}'],
  [PokerActions.TAKE_PHOTO, 'IconPhoto', '{locale|STR_BUTTON_AVATAR_TAKE_PHOTO}'],
] as const;

/**
 * The player's own pictures, with the moderators' decision about the first one. A tap offers to use a picture
 * or to upload another.
 */
export class CustomAvatarsSelector extends AvatarsSelector {
  /** Skin of the list that a tap opens. It is read when the selector is configured. */
  listSkin = '';

  /**
   * Serves only as the list. It takes no taps itself, because the icons receive them and open it.
   */
  private readonly _comboBox = Object.assign(new ComboBox(), {
    selectable: false,
    hideLabel: true,
    clickable: false,
  });
  private readonly _status = Object.assign(new VariableIcon(), {
    name: 'status',
    statesMap: 'AWAITING|REJECTED|APPROVED|CHANGED',
    clickable: false,
    visible: false,
  });
  /**
   * The icon whose tap opened the list. The selection arrives later and doesn't tell which icon
   * was meant.
   */
  private _touched: RootContainer | undefined;

  override configurate(): void {
    const { skin, style, listSkin } = this;
    Object.assign(this._comboBox, {
      skin: `${skin}Combobox`,
      style,
      listSkin,
      listCellSkin: `${listSkin}CellEmpty`,
    });
    this._comboBox.addEvent(SimpleCall.SELECT, this.eventListenerComboBox, this);
    this._status.skin = `${this.defaultSkin}States`;
    super.configurate();
    this.addChild(this._comboBox);
    // Added last, so the badge is drawn above the combo box.
    this.addChild(this._status);
  }

  override drawLayout(): void {
    super.drawLayout();
    const [icon] = this._icons;
    const status = this.first?.status;
    const badge = this._status;
    // Set before the return below, so that the badge disappears when the first picture or its
    // status is gone.
    badge.visible = !!icon && !!status && status !== AvatarStatus.STATUS_CHANGED;
    if (!icon || !status) return;
    badge.state = status;
    badge.setSize(...this.sizeOf('iconStatusSize'));
    // The horizontal position follows the edge of a round icon at 45 degrees, moved left by 15.
    // For an icon of width 100 at x = 0 that is 50 * 1.707 - 15, rounded to 70.
    badge.setPosition(
      Math.round(icon.x + (icon.width / 2) * (1 + Math.SQRT1_2) - 15),
      Math.round(icon.y + 10),
    );
  }

  protected override eventListenerAvatarChanged(type: string, service: unknown, avatar: AvatarData): void {
    super.eventListenerAvatarChanged(type, service, avatar);
    // The badge depends on the status of the first picture, which is read again only during a
    // layout.
    this.drawLayout();
  }

  protected override eventListenerClick(_type: string, icon: RootContainer): void {
    const box = this._comboBox;
    const hasPicture = this.first?.id !== AvatarsManager.ID_LOCAL;
    // Without a picture there is nothing to select, and outside Android and iOS the list is
    // skipped in favour of the upload. On a phone the list still opens, with the upload and the
    // camera.
    if (!hasPicture && !AppInfo.os('android') && !AppInfo.os('ios')) return this.raise(PokerActions.UPLOAD);
    if (box.opened) return;
    const options = OPTIONS.filter(([action]) => hasPicture || action !== SELECT);
    box.dataProvider = new ArrayCollection(
      options.map(([action, picture, labelFormat]) => ({ action, labelFormat, icon: box.skin + picture })),
    );
    // The box takes the place of the touched icon, so the list opens there and not at a fixed
    // spot.
    box.setPosition(icon.x, icon.y);
    box.setSize(icon.width, icon.height);
    this._touched = icon;
    void box.showPopout();
  }

  private get first(): AvatarData | undefined {
    return this.dataProvider?.toArray()[0];
  }

  private eventListenerComboBox(): void {
    const { action } = this._comboBox.selectedItem as { action: string };
    if (action !== SELECT) this.raise(action);
    else if (this._touched) super.eventListenerClick(MouseCall.CLICK, this._touched);
  }

  private raise(action: string): void {
    this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(action));
  }
}

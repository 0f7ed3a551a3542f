/*
 * Extends a counting button with a bonus badge and an animated message. Lobby events and the
 * stored badge data end up in two shared counters, from which the badge takes its figure and
 * skins. A new bonus starts the message clip and empties the badge; when the clip completes, it
 * goes over to its idle animation, the figure returns and a delay hides the clip. The flag
 * _receiving ties these steps together, so that badge data arriving during a message doesn't draw
 * over it.
 */
import { SpineClip } from '../../../assets/clips/SpineClip';
import { SkinsManager } from '../../../assets/skins/SkinsManager';
import { CountButton } from '../../../controls/buttons/CountButton';
import { Label } from '../../../controls/labels/Label';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { Subscriptions } from '../../../core/events/Subscriptions';
import { Direction } from '../../../core/geometry/Direction';
import { Delay } from '../../../core/time/Delay';
import { DataService } from '../../../data/DataService';
import { ActionSupport } from '../../../display/objects/ActionSupport';
import { DataKeyGlobal } from '../../../net/vocabulary/keys/DataKeyGlobal';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import { SystemSubScreens } from '../../../net/vocabulary/views/SystemSubScreens';
import { NetworkServices } from '../../../services/NetworkServices';
import { LobbyNetworkCall } from '../../../sessions/lobby/LobbyNetworkCall';

interface BonusEvent {
  readonly type?: string | undefined;
  readonly globalState?: string | undefined;
  readonly maximum?: number | undefined;
  readonly value?: number | undefined;
}

interface Badge {
  readonly counter?: number;
  readonly randomPrizesNum?: number;
  readonly animation?: BonusEvent;
}

const RECEIVE = 'receive';
const IDLE = 'idle';
const MIX_TIME = 0.15;
/**
 * Time that the clip stays visible in its idle animation after the message has been received.
 */
const LINGER_MS = 3000;

const LOCALES_MAP: Readonly<Record<string, string>> = {
  CONTEST_INSTANT_CASH_DROP: 'STR_BONUS_MESSAGE_CASHDROP',
  CONTEST_FINAL: 'STR_BONUS_MESSAGE_FINAL_PRIZE',
  CONTEST_INSTANT_MB: 'STR_BONUS_MESSAGE_INSTANT_PRIZE_MB',
  CONTEST_INSTANT_SCL: 'STR_BONUS_MESSAGE_INSTANT_PRIZE_SCL',
};

function messageOf({ type, globalState, maximum, value }: BonusEvent): string | undefined {
  // hasOwn keeps inherited names such as "toString" from being taken for entries. A type without
  // an entry, such as GAME_BONUS_RELEASED, gets the general message.
  if (type) return Object.hasOwn(LOCALES_MAP, type) ? LOCALES_MAP[type] : 'STR_BONUS_MESSAGE_OTHER';
  if (globalState === 'random') return 'STR_BONUS_MESSAGE_RANDOM';
  // Without a type or the random state, only a full amount is worth a message: value 50 of maximum
  // 50 gives one, 20 of 50 or 0 of 0 gives none.
  return maximum && maximum === value ? 'STR_BONUS_MESSAGE_LOCKED_BONUS' : undefined;
}

/**
 * Button that opens the side menu from a table. The badge shows the number of unseen bonuses, or otherwise of
 * unopened prizes. Bonuses are opened in the lobby.
 */
export class TableMenuButton extends CountButton {
  protected override _hideLabel = true;
  private readonly _listening = new Subscriptions(this);
  private readonly _message = new Label();
  private _coreSkin = '';
  private _unseen = 0;
  private _random = 0;
  /**
   * True from the start of a message until hideHighlight() ends it.
   */
  private _receiving = false;
  /** Created for the first message. */
  private _clip: SpineClip | undefined;
  /**
   * Pending hiding of the clip. A new message must cancel it.
   */
  private _linger: Delay | undefined;

  /** Prefix of all skins. */
  override get skin(): string {
    return super.skin;
  }

  override set skin(value: string) {
    // The plain prefix is kept because the badge and the clip build their skin names from it. With
    // the prefix "menu", the button gets "menuButton" and "menuIconSystem".
    this._coreSkin = value;
    super.skin = `${value}Button`;
    this.icon = `${value}IconSystem`;
    this.setBadgeSkins();
  }

  override configurate(): void {
    this.action = PokerActions.CLIENT_MENU;
    super.configurate();
    const { lobby } = NetworkServices.networks;
    this._listening.on(lobby, {
      [LobbyNetworkCall.BONUS_RELEASED]: () => this.showPopout({ type: 'GAME_BONUS_RELEASED' }),
      [LobbyNetworkCall.RECEIVE_BONUS_BADGE]: (_type, _lobby, badge: Badge) => this.parseBonusData(badge),
      [LobbyNetworkCall.RECEIVE_UNSEEN_PROMO_USAGES]: () => {
        // Cleared before the badge is drawn, so that it falls back to the unopened prizes. With 2
        // unseen and 3 unopened, it changes from 2 to 3 and takes the other skins.
        this._unseen = 0;
        this.hideHighlight();
        this.drawCounter();
      },
    });
    const badge: Badge | undefined = lobby && DataService.getData(DataKeyGlobal.BONUS_BADGE);
    // Data that was stored before this button existed fills the badge at once, without playing its
    // animation.
    if (badge) this.parseBonusData(badge, true);
  }

  override destructor(): void {
    if (this.destroyed) return;
    this._listening.clear();
    // The delay ends before the clip is destructed, because its callback would still use the clip.
    this._linger?.destructor();
    SkinsManager.destructSkin(this._clip);
    this._message.destructor();
    super.destructor();
  }

  override eventListenerActionClick(): void {
    if (!this.responsive) return;
    // Unopened prizes lead straight to the bonus screen, but only if there are no unseen bonuses.
    // The screen is appended to the action after a "|".
    const waits = !this._unseen && this._random > 0;
    const action = waits ? `${this.action}|${SystemSubScreens.BONUSES}` : this.action;
    this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(action));
  }

  override drawLayout(): void {
    super.drawLayout();
    this._clip?.setPosition(Math.round(this.width / 2), Math.round(this.height / 2));
  }

  private parseBonusData({ counter = 0, randomPrizesNum = 0, animation }: Badge, instantly = false): void {
    // The defaults above only replace undefined; this also turns null into 0.
    this._unseen = counter || 0;
    this._random = randomPrizesNum || 0;
    // Must come before the check of _receiving, which it sets if a message really starts. The
    // figure then waits for the end of the animation; without a message or clip it is drawn right
    // away.
    if (animation && !instantly) this.showPopout(animation);
    if (!this._receiving) this.drawCounter(instantly);
  }

  private drawCounter(instantly = false): void {
    // Unseen bonuses win: 2 unseen and 5 unopened show 2. At 0 the skins stay as they are, since
    // no figure needs them.
    const figure = this._unseen || this._random;
    if (figure) this.setBadgeSkins();
    this.refreshCounter(instantly, figure);
  }

  private setBadgeSkins(): void {
    const skin = this._coreSkin + (this._unseen > 0 ? 'CountUnseen' : 'CountRandom');
    this.skinCountFon = `${skin}Fon`;
    this.skinCountNum = `${skin}Num`;
  }

  private showPopout(event: BonusEvent): void {
    const message = messageOf(event);
    // An event without a message creates no clip. If creating the clip fails, the next message
    // tries again.
    const clip = message && (this._clip ??= this.createClip());
    if (!clip) return;
    // Otherwise the delay of the previous message could hide the clip in the middle of this one.
    this._linger?.destructor();
    this._receiving = true;
    this._message.labelFormat = `{locale|${message}}`;
    this._message.redraw();
    clip.reset(IDLE);
    clip.play(RECEIVE);
    clip.visible = true;
    // Empties the badge at once while the message plays.
    this.refreshCounter(true, 0);
  }

  private hideHighlight(): void {
    const clip = this._clip;
    // Lets a message end just once. Further COMPLETE events find the flag cleared and start no
    // second delay.
    if (!this._receiving || !clip) return;
    this._receiving = false;
    clip.play(IDLE);
    this._linger = Delay.wait(LINGER_MS, () => {
      clip.visible = false;
      clip.stop();
    });
  }

  private createClip(): SpineClip | undefined {
    const clip = SkinsManager.getSkin(this.theme, `${this._coreSkin}Animation`);
    // A missing skin or one of another kind means no message, and the badge works without it.
    if (!(clip instanceof SpineClip)) return undefined;
    const format = `${this._coreSkin}.message`;
    const vAlign = Direction.CENTER;
    Object.assign(this._message, { theme: this.theme, format, vAlign, isAutoSize: true, clickable: false });
    clip.clickable = false;
    clip.setMix(RECEIVE, IDLE, MIX_TIME);
    this.addElement(clip);
    clip.injectElement('text', this._message);
    clip.setPosition(Math.round(this.width / 2), Math.round(this.height / 2));
    this._listening.on(clip, {
      [SimpleCall.COMPLETE]: () => {
        this.hideHighlight();
        this.drawCounter();
      },
    });
    return clip;
  }
}

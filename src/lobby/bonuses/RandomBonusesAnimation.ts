/*
 * Runs a card game whose progress is held in the name of the main clip's current animation.
 * Options go through `playAnimation` to `deal`, which plays `appear` and then loops `idle`. A
 * touch stores the chosen card and raises an event, and the server's answer comes back through
 * `playAnimation` to `showAnswer`, which plays `choose_N`, followed by `idleTake_N`. Collecting
 * plays `disappear_N`, whose event makes the background disappear, and the end of that finishes
 * the scene. `_chosenCard` links these steps, so an answer is accepted only after a pick.
 */
import { SpineClip } from '../../assets/clips/SpineClip';
import { AudioPlayer } from '../../assets/sound/AudioPlayer';
import { PokerSounds } from '../../assets/sound/PokerSounds';
import { TButton } from '../../controls/buttons/TButton';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import type { ClickData } from '../../display/objects/ClickData';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { MouseCall } from '../../display/objects/MouseCall';
import { DeviceOrientation } from '../../display/stage/DeviceOrientation';
import type { Parsed } from '../../net/parsers/fields';
import {
  parseRandomBonusOptions,
  parseUnsealedRandomBonus,
} from '../../net/parsers/lobby/PromotionsDataParser.bonuses';
import type { Prizes } from '../../net/parsers/lobby/PromotionsDataParser.prizes';
import { VIPLevels } from '../../net/vocabulary/players/VIPLevels';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { BonusScene, stateOf } from './BonusScene';
import { drawnText, pickedCard } from './prizeTexts';

/**
 * The indexes are also the suffixes of slots and animations, such as `bounds_4` and `choose_4`.
 */
const CARDS = [0, 1, 2, 3, 4, 5, 6, 7, 8];
/** Frames from which the dealt cards, and the button for the chosen card, accept touches. */
const DEALT_FRAME = 188;
const COLLECT_FRAME = 100;
const CARD_COLOR = '0x29DCA0FF';

const WAITING = PokerSounds.SOUND_ANIMATION_WAITING_FOR_SELECTION;
const WAITING_TO_COLLECT = PokerSounds.SOUND_ANIMATION_WAITING_FOR_SELECTION_PRESSING;
/** For each state: the sound that it starts, the delay in milliseconds, and the sound that it stops. */
const SOUNDS: Partial<Record<string, readonly [string, number, string?]>> = {
  appear: [PokerSounds.SOUND_ANIMATION_DEALING_CARDS, 2800],
  idle: [WAITING, 5000],
  choose: [PokerSounds.SOUND_CARD_SELECT, 250, WAITING],
  idleTake: [WAITING_TO_COLLECT, 5000],
  disappear: [PokerSounds.SOUND_ANIMATION_CLICKING_BUTTON, 500, WAITING_TO_COLLECT],
};

/**
 * Gives 0 to length - 1, and 0 for an empty list, where the caller then reads undefined.
 */
const anyIndex = ({ length }: readonly unknown[]) => Math.floor(Math.random() * length);

/**
 * Deals nine cards with the possible prizes of a random bonus. The player picks one, and it shows the prize
 * that the server has drawn.
 */
export class RandomBonusesAnimation extends BonusScene {
  /**
   * The rotation has its own track, so it runs beside the main animation instead of replacing it.
   */
  static readonly TRACK_ROTATION = 1;
  /**
   * Icon skin for each kind of card. `drawPrizes` also uses each name with `_gray` added.
   */
  static readonly SKINS_MAP: Readonly<Record<string, string>> = {
    [VIPLevels.PRIZE_OFFLINE]: 'card_offline_onlyIcon',
    [VIPLevels.PRIZE_MONEY]: 'card_rm_onlyIcon',
    [VIPLevels.PRIZE_TM]: 'card_tm_onlyIcon',
    [VIPLevels.PRIZE_TICKET]: 'card_ticket_onlyIcon',
    [VIPLevels.PRIZE_CP_LEVEL]: 'card_up_onlyIcon',
  };

  readonly action = 'bunus++';
  /** True if the drawn bonus can't be collected any more. */
  expired = false;
  protected readonly mainSkin = 'MainRandom';

  private readonly _buttonGet = new TButton();
  private _possiblePrizes: Prizes[] = [];
  /**
   * -1 means that no card has been picked in this deal.
   */
  private _chosenCard = -1;
  private _currentBonusId = '';
  /**
   * The sound that is still waiting to start. There is at most one.
   */
  private _delay: Delay | undefined;

  override configurate(): void {
    super.configurate();
    const { _main: main, skin, style } = this;
    const colour = this._configurator!.string('customCardColorRGBA');
    if (colour)
      for (const name of main.animations.filter(each => each.includes('_')))
        main.changeColorInAnimation(name, CARD_COLOR, colour);
    this.setMix(main, 'appear', 'idle', 0.2);
    // Both names carry the same card, because a card that was taken can only disappear as itself.
    for (const card of CARDS) this.setMix(main, `idleTake_${card}`, `disappear_${card}`, 0.4);
    this._buttonSkip.visible = AppInfo.mobile;
    // On other platforms the scene has no button of its own, and collecting starts with a call to
    // `playAnimationCollect`.
    if (!AppInfo.mobile) return;
    // The button isn't clickable itself. `eventListenerTouch` tests the slot `buttonBounds`
    // instead.
    this.addChild(
      Object.assign(this._buttonGet, {
        name: 'collectBonus',
        style,
        skin: `${skin}ButtonGet`,
        clickable: false,
      }),
    );
    main.injectElement('buttonBg', this._buttonGet);
  }

  /** Receives the options of a bonus, or the server's answer after the player has picked a card. */
  playAnimation(data: unknown, _runtimeOffset = 0): void {
    // Data without a `randomBonusOptions` key is itself taken as the options.
    const { unsealedRandomBonus, randomBonusOptions = data } = Object(data);
    if (unsealedRandomBonus) this.showAnswer(unsealedRandomBonus);
    else this.deal(randomBonusOptions);
  }

  playAnimationCollect(): void {
    const { _main: main } = this;
    const state = stateOf(main);
    // Collecting is possible while the card waits, or late in its choose animation: `choose_4` at
    // frame 99 is ignored, at frame 100 it is accepted.
    if (!state.includes('idleTake') && !(state.includes('choose') && main.getCurrentFrame() >= COLLECT_FRAME))
      return;
    // An expired bonus has nothing to collect, so the scene is completed without `disappear_N`.
    if (this.expired) return this.forceComplete(true);
    // The rotation loops on its own track, so playing another animation on the main track wouldn't
    // end it.
    main.stop(RandomBonusesAnimation.TRACK_ROTATION);
    main.play(this.path(`disappear_${this._chosenCard}`));
  }

  clearSounds(): void {
    // Cancels the waiting sound first, as stopping the players wouldn't keep it from starting
    // later.
    this._delay?.destructor();
    AudioPlayer.stop(PokerSounds.SOUND_BEFORE_DEALING_CARDS);
    for (const sound of Object.values(SOUNDS)) AudioPlayer.stop(sound![0]);
  }

  protected override finish(): void {
    super.finish();
    this.raise(PokerActions.RBA_COMPLETE);
  }

  protected placeClips(scale: number): void {
    this.fit(this._main, scale);
  }

  protected onClipEvent(_clip: SpineClip, name: string): void {
    if (name === 'startRotation' && AppInfo.mobile)
      this._main.play(this.path('rotation'), true, RandomBonusesAnimation.TRACK_ROTATION);
    else if (name === 'removeBg') this._background.play(this.path('disappear'));
    else if (name === 'showCollectButton') this.raise(PokerActions.RBA_SHOW_COLLECT_BUTTON);
  }

  protected onClipComplete(clip: SpineClip): void {
    // `choose_4` splits into `choose` and `4`, so the same card goes on to `idleTake_4`.
    const [state, card] = stateOf(clip).split('_');
    if (state === 'appear') clip.play(this.path('idle'), true);
    else if (state === 'choose') clip.play(this.path(`idleTake_${card}`), true);
    else if (state === 'disappear' && clip === this._background) this.finish();
  }

  private deal({ id, bonusSetting: settings = [] }: Parsed<typeof parseRandomBonusOptions>): void {
    QVLog.info('Play Random bonuses animation!', this);
    // Options that arrive during a running game are ignored, so the dealt cards and the bonus id
    // stay together.
    if (this.isAnimationNow) return;
    if (!settings.length) return QVLog.error('A random bonus came without prizes', this);
    // Settings after the ninth are dropped, and missing ones are filled with random repeats. With
    // 4 settings, cards 0 to 3 get one each and cards 4 to 8 get copies. This needs at least one
    // setting, hence the check above.
    this._possiblePrizes = CARDS.map(card => settings[card] ?? settings[anyIndex(settings)]!);
    this._chosenCard = -1;
    this._currentBonusId = id;
    QVLog.info(`Possible bonuses num:${this._possiblePrizes.length}`, this);
    this.begin(PokerActions.RBA_START);
    this._whileRunning.on(this, { [MouseCall.CLICK]: this.eventListenerTouch });
    // Subscribed before `appear` is played below, so that its start already triggers the sounds.
    this._whileRunning.on(this._main, { [SimpleCall.START]: this.eventListenerSpineStart });
    this._whileRunning.add(() => this.clearSounds());
    this.writeHeader('text', '{locale|STR_BONUS_RANDOM_CHOOSE}');
    this.writeHeader('textPrize', '');
    this._buttonGet.visible = false;
    this._background.play(this.path('appear'));
    this._main.play(this.path('appear'));
    // No card is chosen yet, so all nine cards take their prize from the list.
    this.drawPrizes();
  }

  private showAnswer({ chosenOption, bonus }: Parsed<typeof parseUnsealedRandomBonus>): void {
    if (this.isClosing) return;
    if (!this.isAnimationNow) return QVLog.error('Animation state is wrong, for choice animation', this);
    if (this._chosenCard < 0) return QVLog.error('No card were chosen but server answered like it was', this);
    QVLog.info('Play Random bonuses chosen card animation!', this);
    // Removes the drawn option, because the chosen card will show it. Eight prizes remain for the
    // eight other cards. Without an index the first one is removed.
    this._possiblePrizes.splice(chosenOption || 0, 1);
    this.drawPrizes(bonus);
    if (!bonus) return;
    this.expired = bonus.status === 'CANCELED';
    const greeting = this.expired ? '' : '{locale|STR_BONUS_SCREEN_GRATZ}\n';
    this.writeHeader('textPrize', greeting + drawnText(bonus));
    this._buttonGet.labelFormat = this.expired
      ? '{locale|STR_DLG_CASHIER_BUTTON_CLOSE}'
      : '{locale|STR_BONUS_RANDOM_BONUS_COLLECT}';
    this._buttonGet.visible = true;
    this._main.play(this.path(`choose_${this._chosenCard}`));
  }

  private writeHeader(slot: string, text: string): void {
    // Writes the slots of both orientations, so the text is already there when the device is
    // turned.
    for (const side of [DeviceOrientation.PORTRAIT, DeviceOrientation.LANDSCAPE])
      this.write(this._main, slot + side, AppInfo.mobile ? 'header' : 'headerBonuses', text);
  }

  /** Shows the prize on the chosen card, and the other prizes in random order on the other cards. */
  private drawPrizes(won?: Prizes): void {
    // Works on a copy, because dealing empties the pool while `showAnswer` still needs the full
    // list.
    const pool = [...this._possiblePrizes];
    for (const index of CARDS) {
      const chosen = index === this._chosenCard;
      // Each draw removes the prize from the pool, so no entry lands on two cards.
      const card = pickedCard(chosen ? won : pool.splice(anyIndex(pool), 1)[0]);
      // Written even without a prize, so that an old text doesn't stay on the card.
      this.write(this._main, `textCard_${index}`, chosen ? 'cardTextSelected' : 'cardText', card?.text ?? '');
      if (!card) continue;
      const icon = RandomBonusesAnimation.SKINS_MAP[card.kind]!;
      this._main.changeSkin(`Card_icon_${index}`, `${icon}_gray`);
      this._main.changeSkin(`Card_icon_shine_${index}`, icon);
    }
  }

  private eventListenerTouch(_type: string, _target: unknown, { stageX, stageY }: ClickData): void {
    const { _main: main } = this;
    // `checkHit` gets coordinates relative to the clip, so the clip's scaled position is
    // subtracted from the stage position.
    const origin = DisplayUtils.getScaledPosition(this, { x: main.x, y: main.y });
    const hits = (slot: string) => main.checkHit(stageX - origin.x, stageY - origin.y, slot);
    const state = stateOf(main);
    // Cards can be picked in `idle`, or in `appear` after the dealing: frame 188 is still too
    // early, 189 is enough. In other states a touch can only hit the collect button.
    if (state !== 'idle' && !(state === 'appear' && main.getCurrentFrame() > DEALT_FRAME)) {
      if (AppInfo.mobile && hits('buttonBounds')) this.playAnimationCollect();
    } else if (this._chosenCard < 0) {
      // A touch beside the cards gives -1, so the player can try again. After a hit, further
      // touches are ignored, and a deal raises one choice at most.
      this._chosenCard = CARDS.findIndex(card => hits(`bounds_${card}`));
      if (this._chosenCard >= 0)
        this.raise(PokerActions.RBA_CHOOSE, { id: this._currentBonusId, selected: this._chosenCard });
    }
  }

  private eventListenerSpineStart(_type: string, _clip: unknown, [name]: [string]): void {
    // A name of the form `prefix/choose_4` splits into three parts, and the second is the state.
    const state = name.split(/[/_]/)[1] ?? '';
    const [sound, delay = 0, ended] = SOUNDS[state] ?? [];
    // A restored scene starts only the waiting sounds, since the others belong to moments that
    // have passed. States without an entry, such as `rotation`, leave a waiting sound alone.
    if (!sound || (this._restoring && !state.startsWith('idle'))) return;
    if (state === 'appear') AudioPlayer.play(PokerSounds.SOUND_BEFORE_DEALING_CARDS);
    if (ended) AudioPlayer.stop(ended);
    // If a card is chosen within 5000 ms of `idle`, the waiting sound hasn't started yet and
    // `stop` can't prevent it. Dropping the delay does.
    this._delay?.destructor();
    this._delay = Delay.wait(delay, () => AudioPlayer.play(sound));
  }
}

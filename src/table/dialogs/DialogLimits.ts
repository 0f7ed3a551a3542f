/*
 * Shows the limits of a player's session and collects new ones: a duration, an amount and a break.
 * The record from the opening is kept in _data; update merges news into it, derives a state with
 * limitState and publishes the values for the layout through DataService. Changes of the controls
 * take another path, through eventListenerChange for the amount and the button and
 * updateSliderValue for the labels. Finally, getActionData reads the controls and adds the waiting
 * request. Controls are found by name and may be absent, as a layout can use selectors or sliders.
 */
import { TextInput } from '../../controls/inputs/TextInput';
import { Label } from '../../controls/labels/Label';
import { Slider } from '../../controls/sliders/Slider';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { DataService } from '../../data/DataService';
import { Dialog, type ActionScope } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { ComplexFormat } from '../../format/ComplexFormat';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { NetworkServices } from '../../services/NetworkServices';
import { DialogLimitState, endedLately, limitState, type LimitsRecord } from './limitState';

const MINUTE = 60_000;
/** Minutes for each position of the sliders. */
const DURATION_VALUES = [15, 30, 60, 120, 240, 480];
/**
 * The index is the position of the slider, so a value inserted in the middle moves those behind
 * it. The 0 is a real choice with its own label.
 */
const COOLDOWN_VALUES = [0, 15, 30, 60, 240, 1440, 10_080, 43_200];

/** An amount doesn't start with a zero. */
const AMOUNT = /^[1-9]\d*(\.\d{0,2})?/;
/** For example, 1.500 may mean 1500, a mistyped 1.50, or the start of 1.500.000. */
const UNCLEAR = /^[1-9]\d*\.\d{3}(\.\d{0,2})?$/;
/** Separators of thousands, as in 1.500.000. */
const GROUPING = /\.(?=\d{3}(?!\d))/g;

const TITLES: Readonly<Record<DialogLimitState, string>> = {
  SAFER_GAMBLING: 'STR_SAFER_GAMBLING',
  SESSION_CONFIGURATION: 'STR_SESSION_CONFIGURATION',
  SESSION_INFORMATION: 'STR_SESSION_INFORMATION',
  RESTRICT_FUTURE_SESSION: 'STR_COOLDOWN_PERIOD',
  INFORMATION: 'STR_MAINSCREEN_TXT_INFORMAION_HEADER',
};

interface LimitsRequest extends OpenRecord, LimitsRecord {
  /** The request that waits for the limits, and its seat or table. */
  limitRequest?: string;
  seatIndex?: number;
  tableId?: string;
  isBeforeBuyChips?: boolean;
}

/**
 * Shows the limits of a session and lets the player set new ones. Raises "ok", "startSession", "setLimits"
 * and "close".
 */
export class DialogLimits extends Dialog {
  /**
   * Holds the listeners from opening to closing.
   */
  private readonly _whileOpen = new Subscriptions(this);
  private _state: DialogLimitState = DialogLimitState.SESSION_CONFIGURATION;
  private _data: LimitsRequest = { id: InteractionIds.DIALOG_LIMITS };

  override get id(): string {
    return InteractionIds.DIALOG_LIMITS;
  }

  override prepareForOpen(record: LimitsRequest): void {
    super.prepareForOpen(record);
    const { amount, _whileOpen: whileOpen } = this;
    const duration = this.selector('durationSetting');
    // If the dialog is opened twice without a close, the old listeners would otherwise stay beside
    // the new ones.
    whileOpen.clear();
    // No duration is preselected. The button stays disabled until the player picks one.
    if (duration) duration.selectedIndex = -1;
    if (amount) amount.text = '';
    whileOpen.on(Interfaces.cast(duration, 'IEventCaller'), {
      [SimpleCall.ACTION]: this.eventListenerChange,
    });
    whileOpen.on(amount, {
      [SimpleCall.CHANGE]: this.eventListenerChange,
      [SimpleCall.COMPLETE]: this.pressMain,
    });
    this.prepareSlider('sliderDuration', DURATION_VALUES);
    this.prepareSlider('sliderCooldown', COOLDOWN_VALUES);
    // Both handlers run once by hand, so that the button and the labels fit the controls before
    // the player touches them.
    this.eventListenerChange();
    this.updateSliderValue();
    // Must come before update, which merges into _data. Otherwise a seat or table from the former
    // opening could survive in the new request.
    this._data = record;
    this.update(record);
  }

  override prepareForClose(): void {
    super.prepareForClose();
    this._whileOpen.clear();
  }

  /** Updates the limits, but keeps the request for which the dialog was opened. */
  override update(news: LimitsRequest): void {
    // Later fields win. News with only lossAmountLeft keeps limitRequest and seatIndex, but a key
    // that is present with the value undefined does overwrite the old one.
    const data = { ...this._data, ...news };
    // Prefers the time of the lobby's server and uses the local clock as long as there is none.
    const now = NetworkServices.networks?.lobby?.serverTime.time ?? Date.now();
    const state = (this._state = limitState(data, now));
    this._data = data;
    this.title = ComplexFormat.getLabel(`{locale|${TITLES[state]}}`);
    const { cooldownPeriodLeftMillis, lossAmountLeft, lossPeriodLeftMillis, playingTimeMillis, wallet } =
      data;
    // A key under a condition is left out if the condition fails, so its last published value
    // stays. toldAt is renewed only if the news itself brings lossPeriodLeftMillis: a new start
    // time with an old remainder would show too much time left.
    const shown = {
      ...(state === DialogLimitState.SESSION_INFORMATION && { isInGameInformation: !!data.externalState }),
      ...(state === DialogLimitState.INFORMATION && {
        messageToPlayer: data.messageToPlayer,
        limitExists: !!data.limitExists,
      }),
      state,
      // Start time for the remaining time.
      ...('lossPeriodLeftMillis' in news && { toldAt: Date.now() }),
      cooldownPeriodLeftMillis,
      // Caution: the value is the opposite of the name. Layouts depend on this.
      lastSessionIsMoreHourAgo: endedLately(data, now),
      lossAmountLeft,
      lossPeriodLeftMillis,
      playingTimeMillis,
      isBeforeBuyChips: !!data.isBeforeBuyChips,
      wallet,
    };
    for (const [key, value] of Object.entries(shown))
      DataService.setData(DataService.join(this.getDataRoot(), key), value);
    // The values above are published even while the dialog isn't open; only drawing needs an open
    // one.
    if (!this.opened) return;
    // The height depends on the state.
    this._layout?.redraw(true);
    this.centerPosition();
  }

  override getActionData(raised: ActionData): ActionData {
    const data = super.getActionData(raised);
    const { limitRequest, seatIndex, tableId, isBeforeBuyChips } = this._data;
    const waiting = { limitRequest, seatIndex, tableId };
    if (data.action === 'startSession') return { ...data, ...waiting, isBuyChipsLimits: isBeforeBuyChips };
    // The controls count only while limits are being configured. In other states, "ok" passes on
    // without them.
    if (data.action !== 'ok' || this._state !== DialogLimitState.SESSION_CONFIGURATION) return data;
    // Minutes go out as strings: a duration of 60 becomes '60', and a break without a selection
    // becomes '0'.
    return {
      ...data,
      ...waiting,
      lossPeriodMinutes: String(this.minutes('durationSetting', 'sliderDuration', DURATION_VALUES)),
      lossAmount: this.amount?.text,
      cooldownPeriodMinutes: String(
        this.minutes('futureSessionConfiguration', 'sliderCooldown', COOLDOWN_VALUES),
      ),
    };
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    // The waiting request travels along into the new opening, where only externalState differs.
    if (data.action === 'setLimits')
      this.open({ ...this._data, externalState: DialogLimitState.SESSION_CONFIGURATION } as LimitsRequest);
    return super.processActionData(data);
  }

  /**
   * Corrects the typed amount and decides on the button. Separators of thousands are removed
   * first, then the longest allowed beginning is kept: 1.500.000 becomes 1500000. Without the
   * first step, it would be cut to 1.50.
   */
  eventListenerChange(): void {
    const { amount } = this;
    const button = Interfaces.cast(this._elements.get('continue'), 'IButton');
    const typed = amount?.text ?? '';
    const unclear = UNCLEAR.test(typed);
    const [allowed = ''] = AMOUNT.exec(typed.replace(GROUPING, '')) ?? [];
    // An unclear text must stay as typed. If 1.500 became 1500 at once, the player could not go on
    // to 1.500.000.
    if (amount && !unclear && typed !== allowed) amount.text = allowed;
    // Without a selector the index counts as 0, because a slider has a position without any choice
    // by the player.
    if (button)
      button.enabled = !!allowed && !unclear && (this.selector('durationSetting')?.selectedIndex ?? 0) >= 0;
  }

  updateSliderValue(): void {
    // A label missing in the layout is skipped: the format then goes to an object that is thrown
    // away.
    const show = (name: string, labelFormat: string) =>
      Object.assign(this.element(name, Label) ?? {}, { labelFormat });
    const rest = this.minutes('', 'sliderCooldown', COOLDOWN_VALUES);
    show(
      'sliderDurationLabel',
      `${this.minutes('', 'sliderDuration', DURATION_VALUES)} {locale|STR_MINUTES}`,
    );
    show('sliderCooldownLabel', rest ? `{timeInterval|${rest * MINUTE + 1}}` : '{locale|STR_IMMEDIATE}');
  }

  private get amount(): TextInput | undefined {
    return this.element('limitAmount', TextInput);
  }

  private selector(name: string) {
    return Interfaces.cast(this._elements.get(name), 'IDataSelector');
  }

  /**
   * Gives the slider one position for each value: six durations make 0|1|2|3|4|5 with a maximum of
   * 5. The slider knows positions only, and the method minutes translates them back.
   */
  private prepareSlider(name: string, values: readonly number[]): void {
    const slider = this.element(name, Slider);
    if (!slider) return;
    Object.assign(slider, {
      snapInterval: [...values.keys()].join('|'),
      minimum: 0,
      maximum: values.length - 1,
    });
    this._whileOpen.on(slider, { [SimpleCall.CHANGE]: this.updateSliderValue });
  }

  /** Reads the minutes from a selector or a slider, depending on the layout. */
  private minutes(selectorName: string, sliderName: string, values: readonly number[]): number {
    const selector = this.selector(selectorName);
    // No selection, or a value that isn't a number, gives 0.
    if (selector) return Number((selector.selectedItem as { value?: unknown } | undefined)?.value) || 0;
    // Position 2 of the durations gives 60. A missing slider leads to index -1, which no array
    // has, and so to 0.
    return values[Math.round(this.element(sliderName, Slider)?.value ?? -1)] ?? 0;
  }
}

/*
 * Lets the player choose a stake, seats and a number of games, and reports the choice as one set
 * of values. New data fills the selectors in drawProperties(). After that, each change goes
 * through onChoice(), which first adapts the seats to the stake and then redraws the summary. The
 * selectors themselves hold the current choice, and chosen() reads it whenever it is needed. Parts
 * are looked up by name and may be missing, so a layout can leave some out.
 */
import { MultiSelectionButtonsBar } from '../../controls/selectors/MultiSelectionButtonsBar';
import { Slider } from '../../controls/sliders/Slider';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { BigMath } from '../../core/math/BigMath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { BuyInOption, SeatOption } from '../../net/parsers/lobby/QuickSeatParser';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { balanceText } from '../../table/dialogs/balanceText';
import { orientedLayout } from '../widgetParts';
import { QuickSeatWizard } from './QuickSeatWizard';
import { type WizardData, nearestGroup, representativeGame, withinLossLimit } from './wizardChoices';

/**
 * Each name is a key in the data's options and the start of the names of its parts, such as
 * "seatsSelector" and "seatsLabel". It is also the key in the reported values, except for buyIn.
 */
const OPTIONS = ['buyIn', 'seats', 'maxGames'] as const;
type Option = (typeof OPTIONS)[number];
/**
 * Stands in for the player's earlier choice when new data arrives, so the group nearest to 6 seats
 * is selected first.
 */
const PREFERRED_SEATS = '6';

/**
 * Selects stakes, seats and the number of games. Raises "complete" with them, and "refresh" to update the
 * balance.
 */
export class QuickSeatWizardMobile extends QuickSeatWizard {
  private readonly _balanceEvents = new Subscriptions(this);
  private _layoutId = '';
  private _orientation = '';
  /** Stakes on the slider. */
  private _stakes: readonly BuyInOption[] = [];
  /**
   * The groups now offered. refreshSeats() compares the collection itself, not its contents.
   */
  private _seatGroups: ArrayCollection<SeatOption> | undefined;

  override destructor(): void {
    this._balanceEvents.clear();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.createLayout();
    for (const name of [
      ...OPTIONS.map(option => `${option}Selector`),
      'buttonFind',
      'buttonRefreshBalance',
    ]) {
      const element = this.part(name);
      // The slider reports a move as "change", while the other parts report "action", so each
      // needs its own handler.
      if (element instanceof Slider) element.addEvent(SimpleCall.CHANGE, this.onChoice, this);
      else element?.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    }
    // The data may have been set before the parts had their listeners, so they are filled here.
    this.drawProperties();
  }

  get data(): WizardData | null {
    return this._data;
  }

  set data(value: WizardData | null) {
    if (value === this._data) return;
    this._data = value;
    // The previous balance must be let go first, or its changes would still redraw this wizard.
    this._balanceEvents.clear();
    this._balanceEvents.on(value?.balance, {
      [SimpleCall.CHANGE]: this.drawBalance,
      [SimpleCall.UPDATE]: this.prepareForHide,
    });
    this.invalidateProperties();
    this.invalidateSize();
  }

  get layoutId(): string {
    return this._layoutId;
  }

  set layoutId(value: string) {
    if (this._configured) throw new Error('Set layout id before configurate');
    this._layoutId = value;
  }

  setOrientation(orientation: string): void {
    this._orientation = orientation;
    if (this._configured) this.createLayout();
  }

  /**
   * Makes the refresh button usable again after eventListenerAction() disabled it. It runs when
   * the balance is updated and also when the panel closes, so the button doesn't stay disabled if
   * no update came.
   */
  prepareForHide(): void {
    this.set('buttonRefreshBalance', { enabled: true });
  }

  override invalidateComplexLabel(): void {
    super.invalidateComplexLabel();
    if (this._configured) this.drawSummary();
  }

  /**
   * The order matters: the seats depend on the chosen stake, and the summary reads all the
   * selections, so the stakes are filled first and the summary is drawn last.
   */
  override drawProperties(): void {
    const data = this._data;
    if (!data) return;
    for (const option of OPTIONS) {
      const visible = !!data.options[option];
      for (const postfix of ['Label', 'Selector']) this.set(option + postfix, { visible });
    }
    const { buyIn = [], maxGames = [] } = data.options;
    const slider = this.part('buyInSelector');
    if (slider instanceof Slider) {
      this._stakes = withinLossLimit(buyIn, data.lossAmountLeft);
      const amounts = this._stakes.map(({ amount }) => amount);
      const [minimum = 0] = amounts;
      // The slider stops only at offered amounts. Stakes of 1 and 5 give the stops "1|5", a range
      // from 1 to 5 and a start at 1. Without stakes, the range is 0 to 0.
      Object.assign(slider, {
        snapInterval: amounts.join('|'),
        minimum,
        maximum: amounts.at(-1) ?? 0,
        value: minimum,
        // Hide the slider if there is only one stake.
        visible: amounts.length > 1,
      });
    } else this.offer('buyIn', new ArrayCollection(buyIn));
    this.offer('maxGames', new ArrayCollection(maxGames));
    // Forgetting the old groups makes refreshSeats() fill the selector even if it finds the same
    // collection again.
    this._seatGroups = undefined;
    this.refreshSeats(PREFERRED_SEATS);
    this.drawSummary();
  }

  private part(name: string): InteractiveContainer | undefined {
    return this.children.find((child): child is InteractiveContainer => Reflect.get(child, 'name') === name);
  }

  private set(name: string, properties: object): void {
    Object.assign(this.part(name) ?? {}, properties);
  }

  private createLayout(): void {
    this.dropLayout();
    this._layout = orientedLayout(this, this._layoutId, this._orientation);
    if (this.width && this.height) this.drawLayout();
  }

  /**
   * A multi-selection bar takes a list of indices, which must be empty if there is nothing to
   * select. Other selectors take a single index.
   */
  private offer(option: Option, dataProvider: ArrayCollection, selectedIndex = 0): void {
    const selector = this.part(`${option}Selector`);
    const selection =
      selector instanceof MultiSelectionButtonsBar
        ? { selectedIndices: dataProvider.length ? [selectedIndex] : [] }
        : { selectedIndex };
    Object.assign(selector ?? {}, { dataProvider }, selection);
  }

  /** Returns the selected value. Several values are separated by "|". */
  private chosen(option: Option): string {
    const selector = this.part(`${option}Selector`);
    // The slider knows only the amount, so the option's value is looked up by it. An amount that
    // matches no stake gives an empty text.
    if (selector instanceof Slider)
      return String(this._stakes.find(({ amount }) => amount === selector.value)?.value ?? '');
    const items: unknown[] =
      selector instanceof MultiSelectionButtonsBar ? selector.selectedItems : [Object(selector).selectedItem];
    // Groups "2" and "6" selected together give "2|6". A missing selector or selection gives an
    // empty text, because join() writes undefined as nothing.
    return items.map(item => Object(item).value).join('|');
  }

  /** Keeps the player's choice of seats as long as the stake has the same groups. */
  private refreshSeats(previous: string): void {
    // Callers must make sure that there is data.
    const { seats } = this._data!.options;
    // Groups for the chosen stake come first, then the common ones under "SIMPLE". An empty list
    // counts as missing.
    const groups =
      [seats[parseFloat(this.chosen('buyIn'))], seats['SIMPLE']].find(list => list?.length) ??
      new ArrayCollection();
    if (groups === this._seatGroups) return;
    this._seatGroups = groups;
    this.offer('seats', groups, nearestGroup(groups.toArray(), previous));
  }

  private drawSummary(): void {
    const data = this._data;
    if (!data) return;
    const stake = parseFloat(this.chosen('buyIn')) || 0;
    const games = Number(this.chosen('maxGames')) || 1;
    const game = representativeGame(data, stake, this.chosen('seats'));
    // With a stake of 5, a multiplier of 2 and 3 games, the buy-in text shows "3 x" and the money
    // text for 10, while the button gets the total of 30.
    const buyIn = BigMath.multiply(stake, data.buyinMultiplier);
    const stakes = data.chinese ? this.getChineseStakesLabel(game) : this.getStakesLabel(game);
    this.set('stakesValueLabel', { visible: !!stakes, labelFormat: stakes });
    this.set('buyInValueLabel', { labelParams: [(games > 1 ? `${games} x ` : '') + this.money(buyIn)] });
    this.set('buttonFind', {
      // The seats are optional, so only the stake must be selected.
      enabled: !data.options.buyIn || !!this.chosen('buyIn'),
      labelParams: [String(BigMath.multiply(buyIn, games)), data.walletType],
    });
    this.drawBalance();
  }

  private drawBalance(): void {
    const balance = this._data?.balance;
    if (balance) this.set('balanceValue', { labelFormat: balanceText(balance) });
  }

  private onChoice(): void {
    if (!this._data) return;
    // The seats are read before the groups change, so that the nearest new group can be found from
    // them.
    this.refreshSeats(this.chosen('seats'));
    this.drawSummary();
  }

  private eventListenerAction(_type: string, _target: unknown, action: ActionData | null): void {
    const data = this._data;
    if (!data) return;
    if (action?.action === 'refreshBalance') {
      // Stays disabled until prepareForHide(), so that one request isn't followed by more taps.
      this.set('buttonRefreshBalance', { enabled: false });
      this.callEvent(SimpleCall.REFRESH, data.walletType);
    } else if (action?.action === PokerActions.LOBBY_QUICK_SEAT_WIZARD_FIND_TABLES) {
      const stakes = data.chinese ? 'pointScore' : 'stakes';
      // Reports only what the player could choose: the data must have the option and the layout
      // its selector. A result looks like { id: 'q', stakes: '5', seats: '3|4' }.
      const offered = OPTIONS.filter(option => data.options[option] && this.part(`${option}Selector`));
      const values = offered.map(option => [option === 'buyIn' ? stakes : option, this.chosen(option)]);
      this.callEvent(SimpleCall.COMPLETE, { id: data.id, ...Object.fromEntries(values) });
    } else this.onChoice();
  }
}

Interfaces.mark(QuickSeatWizardMobile, 'IDataElement', 'IOrientationDependent');

/*
 * Lets a manager choose a game and the options of a new table from templates. `prepareForOpen`
 * takes the templates and fills the selectors, and a change in a selector comes back through
 * `processActionData`, which saves the choices and fills the lists again if the game is another
 * one. On OK, `getActionData` turns the selected items, the name and the buy-in limits of the
 * template into the order. Choices are remembered by game as indexes, as long as the key of the
 * templates stays the same.
 */
import { TextInput } from '../../controls/inputs/TextInput';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Interfaces } from '../../core/events/Interfaces';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Dialog } from '../../dialogs/window/Dialog';
import type { ActionScope } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Lang } from '../../format/locale/Lang';
import { showElements } from '../../framework/components/showElements';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import type { TableTemplates } from '../../sessions/clan/ClanTableTemplate';
import { asTyped } from '../../sessions/clan/records';
import { setTexts, textOf } from '../parts';

/**
 * These names are the keys of the lists in a template and also of the order, except `limit`, which
 * is sent as `limitType`.
 */
type Choices = 'seats' | 'speed' | 'stakes' | 'ante' | 'expiration' | 'limit';

const GAME = 'selectorGame';

/** For each list of a template: the selector, and a function for the label of a value. */
const SELECTORS: Readonly<Record<Choices, readonly [name: string, label: (value: string) => string]>> = {
  seats: ['selectorSeats', value => value],
  speed: ['selectorSpeed', speedLabel],
  stakes: ['selectorStakes', value => `{currencyStacks|${value.split('/').map(Number).join('/')}|/|chips}`],
  ante: ['selectorAnte', value => `{currency|${value}|chips}`],
  expiration: ['selectorExpiration', value => `${value} {locale|STR_HOURS}`],
  limit: ['selectorLimit', value => `{locale|STR_${asTyped(value)}_SHORT}`],
};
/**
 * Saved choices are plain arrays of indexes in this order, so saving and filling must both go
 * through this list.
 */
const CHOICES = Object.keys(SELECTORS) as Choices[];

/** A speed without a name is shown in seconds. */
function speedLabel(speed: string): string {
  // Takes the part before the slash as seconds and looks for a text by milliseconds. For example,
  // `30/5` gives 30 and the key `STR_30000`. If that text doesn't exist, the label shows 30
  // seconds through the general text.
  const seconds = Number(speed.split('/')[0]);
  const key = `STR_${seconds * 1000}`;
  return Lang.exist(key) ? `{locale|${key}}` : `{locale|STR_CLANS_TABLE_SECONDS|${seconds}}`;
}

/** Dialog for a new clan table. It offers the templates of each game. "ok" contains a `TableOrder`. */
export class DialogCreateTable extends Dialog {
  private _templates: TableTemplates = {};
  /** Key of the set of templates. If it is the same at the next opening, the choices are kept. */
  private _key: string | undefined;
  private _game = '';
  /** The selected index of each list, by game. */
  private readonly _saved = new Map<string, number[]>();

  override get id(): string {
    return InteractionIds.DIALOG_CREATE_TABLE;
  }

  override configurateDialog(): void {
    super.configurateDialog();
    // Completing the name or the password works like pressing the main button.
    for (const name of ['inputName', 'inputPassword'])
      this.element(name, TextInput)?.addEvent(SimpleCall.COMPLETE, this.pressMain, this);
  }

  override prepareForOpen(record: OpenRecord & { templates?: TableTemplates; key?: string }): void {
    super.prepareForOpen(record);
    this._templates = record.templates ?? {};
    // The name and password start empty at each opening, even when the other choices are kept.
    setTexts(this, { inputName: '', inputPassword: '' });
    const games = Object.keys(this._templates);
    // Indexes saved for one set of templates would point to other values in another set, so they
    // are dropped.
    if (record.key !== this._key) {
      this._saved.clear();
      this._game = '';
    }
    this._key = record.key;
    // Another clan may use the same key, but not have this game.
    if (!games.includes(this._game)) this._game = games[0] ?? '';
    // If there are no games, the index is -1, and `offer` replaces it with 0.
    this.offer(GAME, games, game => `{locale|STR_${asTyped(game)}}`, games.indexOf(this._game));
    this.fillSelectors();
    this.refreshAccept();
  }

  override prepareForClose(): void {
    super.prepareForClose();
    // Releases the templates, while the saved choices and the key stay for the next opening.
    this._templates = {};
  }

  override getActionData(data: ActionData): ActionData {
    // Without a template for the game, OK goes on without the order data.
    const template = this._templates[this._game];
    if (data.action === InteractionIds.ACTION_OK && template) {
      // The password is included if the template allows one and the player typed one. An empty
      // value makes the spread argument falsy, and `Object.assign` skips it.
      const password = template.password && textOf(this, 'inputPassword');
      const { limit, ...chosen } = Object.fromEntries(CHOICES.map(list => [list, this.chosen(list)]));
      Object.assign(data, chosen, password && { password }, {
        name: textOf(this, 'inputName'),
        gameType: this._game,
        limitType: limit,
        minBuyIn: template.buyIn.min,
        maxBuyIn: template.buyIn.max,
      });
    }
    return super.getActionData(data);
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    // Matches `change` and names such as `change_seats`, but not `changed`. Other actions go to
    // the base dialog.
    if (!/^change(_|$)/.test(data.action)) return super.processActionData(data);
    // The choices are saved under the old game, before the new one is read. After the switch the
    // selectors are filled with the lists of the new game, and the old indexes would be lost.
    this._saved.set(
      this._game,
      CHOICES.map(list => this.selector(SELECTORS[list][0])?.selectedIndex ?? 0),
    );
    // If no game is selected, the current one stays.
    const game: string = this.itemOf(GAME)?.value.toString() ?? this._game;
    if (game !== this._game) {
      this._game = game;
      this.fillSelectors();
    }
    this.refreshAccept();
    // The change is handled inside the dialog.
    return 'internal';
  }

  private selector(name: string) {
    return Interfaces.cast(this._elements.get(name), 'IDataSelector');
  }

  private itemOf(name: string): { value: string | number } | undefined {
    return (this.selector(name)?.selectedItem as { value: string | number } | null) ?? undefined;
  }

  private chosen(list: Choices): string | number | undefined {
    return this.itemOf(SELECTORS[list][0])?.value;
  }

  private offer(
    name: string,
    values: readonly (string | number)[],
    label: (value: string) => string,
    index = 0,
  ): void {
    const selector = this.selector(name);
    if (!selector) return;
    // Each item keeps the original value next to its label, so the order contains the template's
    // value and not the shown text.
    selector.dataProvider = new ArrayCollection(
      values.map(value => ({ value, labelFormat: label(String(value)) })),
    );
    // Checks that the position exists in the array. With 3 values, index 2 is kept, but 3 or -1
    // becomes 0. This protects against a saved index from a longer list.
    selector.selectedIndex = index in values ? index : 0;
  }

  private fillSelectors(): void {
    const template = this._templates[this._game];
    const saved = this._saved.get(this._game);
    // A game without saved choices passes `undefined`, so the default index 0 applies. Without a
    // template the lists become empty.
    CHOICES.forEach((list, at) => {
      const [name, label] = SELECTORS[list];
      this.offer(name, template?.[list] ?? [], label, saved?.[at]);
    });
    showElements(this, { 'labelPassword|inputPassword': !!template?.password });
  }

  /**
   * A name, a speed and a stake are required. The other lists may be empty in a template without
   * blocking the button.
   */
  private refreshAccept(): void {
    if (this.buttonAccept)
      this.buttonAccept.enabled = !!(
        textOf(this, 'inputName') &&
        this.chosen('speed') &&
        this.chosen('stakes')
      );
  }
}

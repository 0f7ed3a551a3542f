/*
 * Creates a titled bar of options for each setting the table has, and shows the chosen one.
 * Conditions on the game details decide once, in the constructor, which bars exist; draw() then
 * takes visibility, choice and title from the action states. A pressed option goes to the owner as
 * "id|index". choicesOf() supplies the options to both the constructor and draw(), with the pin
 * set from the player's settings.
 */
import { Label } from '../../../controls/labels/Label';
import { ButtonsBar } from '../../../controls/selectors/ButtonsBar';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { QVLog } from '../../../core/log/QVLog';
import { AppSettings } from '../../../core/settings/AppSettings';
import { Background } from '../../../framework/components/Background';
import type { Content } from '../../../framework/components/Content';
import { TableTags } from '../../../net/vocabulary/tables/TableTags';
import { ActionsConstants as C, type SettingChoice } from '../../../sessions/table/state/ActionsConstants';
import type { ActionsStates, GameDetails } from '../../contracts/tableInfo';
import type { MenuOwner } from './MenuOwner';

/** For each setting, the condition for a table to have it. */
const BUTTON_BAR_SETTINGS: Readonly<Record<string, (details: GameDetails) => unknown>> = {
  [C.GS_AUTO_REBUY]: details => details.isTournament,
  [C.GS_AUTO_ADDON]: details => details.isTournament,
  [C.GS_ASK_STRADDLE]: details => details.straddle,
  [C.GS_ASK_MULTI_BOARD]: details => details.runItTwice || details.runItThreeTimes,
  [C.GS_ASK_ALL_IN_CASHOUT]: details => details.hasTag(TableTags.ALL_IN_CASHOUT),
};

export interface SettingBar {
  readonly background: Background;
  readonly title: Label;
  readonly bar: ButtonsBar;
  readonly choices: ArrayCollection<SettingChoice>;
}

/** Settings of the table's menu with several options. A pin marks the player's default answer. */
export class SettingBars {
  /** Bars by the id of the setting. */
  readonly bars: Record<string, SettingBar> = {};

  constructor(
    private readonly _owner: MenuOwner,
    content: Content,
  ) {
    const { skin, style, format, details } = _owner;
    for (const [id, isBuilt] of Object.entries(BUTTON_BAR_SETTINGS)) {
      if (!isBuilt(details)) continue;
      // No rebuy count is known yet, so the full list is used until the first draw().
      const choices = new ArrayCollection<SettingChoice>(this.choicesOf(id));
      const background = Object.assign(new Background(), { skin: `${skin}ButtonsBarBg` });
      const title = Object.assign(new Label(), {
        format: `${format}.title`,
        vAlign: 'center',
        wordWrap: true,
      });
      const bar = Object.assign(new ButtonsBar(), {
        name: id,
        action: id,
        selectable: true,
        skin: `${skin}ButtonsBar`,
        style: `${style}Bar`,
        dataProvider: choices,
      });
      bar.addEvent(SimpleCall.ACTION, () => {
        QVLog.info(`[table][action] Setting action call « ${id}, ${bar.selectedIndex} »`, _owner);
        // The index is the option's position: the third option is sent as 2. draw() uses the same
        // numbering for the state.
        _owner.raise({ action: `${id}|${bar.selectedIndex}` });
      });
      content.addChild(background, title, bar);
      this.bars[id] = { background, title, bar, choices };
    }
  }

  get anyShown(): boolean {
    // Depends on the last draw(), so it must be read after it.
    return Object.values(this.bars).some(({ bar }) => bar.visible);
  }

  draw(states: ActionsStates): void {
    for (const [id, { background, title, bar, choices }] of Object.entries(this.bars)) {
      const state = states.getGameSetting(id);
      const wanted = this.choicesOf(id, states.rebuysCount);
      // Only the pin and the length can change between two lists, so comparing icons by position
      // is enough. An equal list isn't assigned again.
      const differs = (choice: SettingChoice, index: number) => choice.icon !== wanted[index]?.icon;
      if (choices.length !== wanted.length || choices.toArray().some(differs)) choices.source = wanted;
      title.labelFormat = states.getLabelFormat(id) || title.labelFormat;
      background.visible = title.visible = bar.visible = state > -1;
      // Set after `choices`, so that the index refers to the current list.
      bar.selectedIndex = state;
    }
  }

  destructor(): void {
    // The collections aren't display objects in the container, so they are destroyed here.
    for (const { choices } of Object.values(this.bars)) choices.destructor();
  }

  private choicesOf(id: string, rebuysCount?: number): SettingChoice[] {
    const key = C.GS_GLOBAL_SETTINGS_MAP[id];
    const standing = key && AppSettings.string(key);
    const icon = `${this._owner.skin}ButtonsBarIcon`;
    // Copies the pinned row instead of changing it, because the rows in GS_PROVIDER_MAP are shared
    // with later calls, which would find old pins.
    const choices = (C.GS_PROVIDER_MAP[id] ?? []).map(row => (row.key === standing ? { ...row, icon } : row));
    // With a single rebuy left, there is no double rebuy.
    return id === C.GS_AUTO_REBUY && rebuysCount === 1 ? choices.slice(0, -1) : choices;
  }
}

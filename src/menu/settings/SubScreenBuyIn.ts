/*
 * Keeps the amounts for automatic buy-ins well formed, and draws the labels of the options to
 * match the selected radio buttons. An action of an input first cuts its text down to the start of
 * a number, and the base class then handles the action. The stricter `validateInputValue` runs on
 * a cancel, and on a settings update once the input has lost its focus. The labels are drawn again
 * after actions, because a choice or a switch may change them.
 */
import { TextInput } from '../../controls/inputs/TextInput';
import { Label } from '../../controls/labels/Label';
import { ContentSwitcher } from '../../controls/selectors/ContentSwitcher';
import { RadioGroup } from '../../controls/selectors/RadioGroup';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { BigMath } from '../../core/math/BigMath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { EnableSwitcher } from '../../framework/groups/EnableSwitcher';
import { SystemSubScreen } from '../SystemSubScreen';

const OPTION_FORMAT = 'buyInLabelsFormats.simple';

/** Settings for automatic buy-ins, for fixed limit and no limit. */
export class SubScreenBuyIn extends SystemSubScreen {
  static readonly RADIO_GROUPS = ['FIXED_LIMIT', 'NO_LIMIT'].flatMap(mode => [
    `setting_autoRebuyWhen_${mode}`,
    `setting_addChipsTo_${mode}`,
  ]);

  /** Returns a number as plain text. Tables use it as an amount, so any other text becomes empty. */
  static validateInputValue(text: string): string {
    // `Number` reads blank text as 0, so blank text is sorted out first. "2.50" becomes "2.5".
    return text.trim() && Number.isFinite(Number(text)) ? BigMath.big(Number(text)).toFixed() : '';
  }

  protected override prepareForShow(): void {
    const { elements } = this._screen!;
    const tabs = this.element('limitsSwitcher', ContentSwitcher);
    const enabler = this.element('enablerSwitcher', EnableSwitcher);
    tabs.setElements(elements);
    tabs.refresh();
    enabler.setElements(elements);
    this.refreshSimpleLabels();
  }

  /**
   * A radio group brings its own options, so its own provider is returned.
   */
  protected override getSettingProvider(key: string, name: string): ArrayCollection {
    return SubScreenBuyIn.RADIO_GROUPS.includes(name)
      ? this.element(name, RadioGroup).dataProvider
      : super.getSettingProvider(key, name);
  }

  protected override updateSettings(key: string): void {
    const element = this._settingsElements.get(key);
    // Don't change the text while the player types: "12." may become "12.5".
    if (element instanceof TextInput && element.focused) return;
    super.updateSettings(key);
    if (element instanceof TextInput) element.text = SubScreenBuyIn.validateInputValue(element.text);
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    if (element instanceof TextInput) {
      const { text } = element;
      // The expression keeps the numeric start of the text: "1.." becomes "1.", so typing "1..5"
      // ends as "1.5". It also matches an empty text, so the result is never null.
      if (data.action.endsWith('_cancel')) element.text = SubScreenBuyIn.validateInputValue(text) || '0';
      else element.text = text === '.' ? '0.' : /^\d*\.?\d*/.exec(text)![0];
    }
    super.eventListenerAction(type, element, data);
    if (this._active) this.refreshSimpleLabels();
  }

  private refreshSimpleLabels(): void {
    // Enabling a group also enables all its children, so apply their own rules again.
    this.element('enablerSwitcher', EnableSwitcher).redraw();
    for (const name of SubScreenBuyIn.RADIO_GROUPS) {
      const group = this.element(name, RadioGroup);
      for (const option of group.dataProvider.toArray()) {
        const label = this._screen!.elements.get(`label_${option.name}`);
        if (!(label instanceof Label)) continue;
        // In a disabled group no option counts as chosen, so none of its labels is drawn as
        // selected.
        const chosen = group.enabled && option === group.selectedItem;
        label.enableFormat = chosen ? '' : OPTION_FORMAT;
        label.disableFormat = chosen ? '' : `${OPTION_FORMAT}Disabled`;
        if (chosen) label.format = `${OPTION_FORMAT}Selected`;
      }
    }
  }
}

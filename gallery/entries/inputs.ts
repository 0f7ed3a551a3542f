/*
 * Stacks text inputs, two sliders and a text area in one column. A local helper configures each
 * control, gives it a size and a place, and moves the shared y position on, so the order of the
 * calls is the order on the screen.
 */
import { AutosizeTextArea } from '../../src/controls/inputs/AutosizeTextArea';
import { TextInput } from '../../src/controls/inputs/TextInput';
import { CurrencySlider } from '../../src/controls/sliders/CurrencySlider';
import { Slider } from '../../src/controls/sliders/Slider';
import type { DataSprite } from '../../src/display/binding/DataSprite';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

const INPUTS: Partial<TextInput>[] = [
  { name: 'login', emptyLabel: 'Nickname', searchIconSkin: 'inputUser', action: 'login', restrict: 'a-z0-9' },
  {
    name: 'free',
    text: '<b>no markup</b> &amp; 😀',
    clearIconSkin: 'inputClear',
    enterButtonSkin: 'inputEnter',
  },
  { name: 'password', text: 'secret12', password: true, error: true, searchIconSkin: 'inputLock' },
  {
    name: 'amount',
    emptyLabel: 'Amount',
    style: 'numeric',
    inputMode: 'decimal',
    searchIconSkin: 'inputChips',
  },
  {
    name: 'long',
    text: 'A text that is longer than its input scrolls to keep the caret in view',
    success: true,
  },
  { name: 'off', text: 'you_there', enabled: false },
];

/** Inputs in all states, a text area that grows, and sliders. */
export default {
  group: 'controls',
  title: 'Inputs and sliders',
  expects: [/no\|markup/],
  async show({ root }) {
    await loadClient();
    let y = 24;
    // Properties are set before the size, and the control joins the root last. The next position
    // comes from the height passed in, not from a measured one: the first input is at 24 and the
    // second at 24 + 96 + 16 = 136.
    const add = <T extends DataSprite>(control: T, height: number, more: Partial<T>) => {
      Object.assign(control, { theme: 'com' }, more);
      control.setSize(672, height);
      control.setPosition(24, y);
      root.addChild(control);
      y += height + 16;
      return control;
    };
    // The settings of an input are spread last, so one of them could replace the common skin.
    for (const more of INPUTS) add(new TextInput(), 96, { skin: 'input', ...more });
    const money = { skin: 'slider', indicators: 3, minimum: 40, maximum: 200, value: 120, snapInterval: '5' };
    add(new CurrencySlider(), 136, { name: 'money', ...money }).setMode('USD');
    add(new Slider(), 80, {
      name: 'plain',
      skin: 'slider',
      style: 'rail',
      inputs: false,
      maximum: 10,
      value: 3,
    });
    // The height passed is 0, so y hardly moves on for this control. It has to stay last, because
    // a control added after it would be covered when it grows.
    add(new AutosizeTextArea(), 0, {
      name: 'note',
      skin: 'input',
      format: 'inputAreaText',
      emptyLabel: 'A note of two to five lines',
      minLineCount: 2,
      maxLineCount: 5,
    });
  },
} satisfies GalleryEntry;

/*
 * Draws a chip from one or two skins, whose state is the position of the chip's value in the
 * configured list. A changed value or coin setting draws the skins again, and the old ones are
 * given back first. For reuse in a pool, storing gives up the skins and restoring forgets the
 * value; both are needed before the chip is used again.
 */
import { XPath } from '../../core/xml/XPath';
import type { SkinObject } from '../../display/skins/SkinObject';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { SkinnableQVComponent } from '../../framework/components/SkinnableQVComponent';

/** Chip with the skin for its value. */
export class MobileChip extends SkinnableQVComponent {
  static readonly SIZE = 'Normal';
  static readonly CS_VALUES = 'values';
  static readonly CS_SIZES = 'sizes';

  private _value: number | undefined;
  private _useCoin = false;
  private readonly skins: SkinObject[] = [];

  override configurate(): void {
    this.drawStyles();
  }

  override store(): void {
    while (this.skins.length) this.storeSkin(this.skins.pop());
  }

  /**
   * Without this, a reused chip that gets its former value again would see no change and stay
   * without skins. The coin setting is kept.
   */
  override restore(): void {
    this._value = undefined;
  }

  get value(): number | undefined {
    return this._value;
  }

  set value(value: number | undefined) {
    if (value === this._value) return;
    this._value = value;
    this.drawStyles();
  }

  get useCoin(): boolean {
    return this._useCoin;
  }

  set useCoin(value: boolean) {
    if (value === this._useCoin) return;
    this._useCoin = value;
    this.drawStyles();
  }

  override invalidateSize(): void {
    this.drawLayout();
  }

  override drawStyles(): void {
    // Without a value, or with 0, the current skins stay as they are.
    if (!this._value || !this._configured) return;
    const values = this.configurator.typedArray(MobileChip.CS_VALUES, [] as number[], Number);
    const names = this._useCoin ? ['chipFace', 'chipCoin'] : ['chipFace'];
    // With the values 1, 5 and 25, a chip of 5 gets the state '1'. A value that is not in the list
    // gets '-1'.
    this.showSkins(
      names.map(name => name + MobileChip.SIZE),
      String(values.indexOf(this._value)),
    );
  }

  /** Uses the size from the configuration. The size set by the layout only affects the position. */
  override drawLayout(): void {
    const size = this.configurator.node(`${MobileChip.CS_SIZES}/${this.sizeName}`);
    for (const skin of this.skins)
      skin.setSize(XPath.number(size, '@width', 0), XPath.number(size, '@height', 0));
  }

  /**
   * Name of the size entry in the configuration. Subclasses override it to get another size.
   */
  protected get sizeName(): string {
    return MobileChip.SIZE;
  }

  protected showSkins(names: readonly string[], state = ''): void {
    // Gives back the old skins, which would otherwise stay below the new ones.
    this.store();
    for (const name of names) {
      const skin = this.getSkin(name, state);
      if (skin) this.skins.push(this.addChild(skin));
    }
    this.drawLayout();
  }

  private get configurator(): ControlsConfigurator {
    return ControlsConfigurator.link('PokerChip', '', this.theme);
  }
}

// Shared functions for the elements of the clans' screens, dialogs and cells. They ignore elements that a
// build doesn't have.
import { SkinsManager } from '../assets/skins/SkinsManager';
import { TButton } from '../controls/buttons/TButton';
import { TextInput } from '../controls/inputs/TextInput';
import { SimpleSwitcher } from '../controls/selectors/SimpleSwitcher';
import { Interfaces } from '../core/events/Interfaces';
import { BuilderQVComponent } from '../framework/components/BuilderQVComponent';
import { PokerProtocol } from '../net/vocabulary/protocol/PokerProtocol';

const NO_LOGO = 'clanLogoNone';

/** Returns the skin for a logo's id, or a default one if this client doesn't have it. */
export const logoSkin = (theme: string, logoId: string | undefined): string =>
  logoId && SkinsManager.hasSource(theme, logoId) ? logoId : NO_LOGO;

/** Returns a label template. It is empty for an unknown role. */
export const roleLabel = (role: string | undefined): string =>
  roleRank(role) < 0 ? '' : `{locale|STR_CLANS_ROLE_${role}}`;

/** Returns a number from 0 for a member to 2 for a director, or -1 for an unknown role. */
export const roleRank = (role: string | undefined): number =>
  PokerProtocol.CLAN_STATUSES.findIndex(each => each === role);

/** Sets the only parameter in the templates of labels and buttons. */
export function fillLabels(
  owner: BuilderQVComponent,
  values: Readonly<Record<string, string | number>>,
): void {
  for (const [name, value] of Object.entries(values)) {
    const label = Interfaces.cast(owner.elements.get(name), 'IComplexLabel');
    if (label && label.labelParams?.[0] !== value) label.labelParams = [value];
  }
}

export function setTemplate(owner: BuilderQVComponent, name: string, template: string): void {
  const label = Interfaces.cast(owner.elements.get(name), 'IComplexLabel');
  if (label) label.labelFormat = template;
}

export const textOf = (owner: BuilderQVComponent, name: string): string =>
  owner.element(name, TextInput)?.text ?? '';

export function setTexts(owner: BuilderQVComponent, texts: Readonly<Record<string, string>>): void {
  for (const [name, text] of Object.entries(texts)) {
    const input = owner.element(name, TextInput);
    if (input) input.text = text;
  }
}

/** Creates tabs that are selected on press. The first one is selected at the start. */
export const createTabs = (owner: BuilderQVComponent, ...names: string[]): SimpleSwitcher =>
  new SimpleSwitcher(
    names.flatMap(name => owner.element(name, TButton) ?? []),
    0,
    true,
  );

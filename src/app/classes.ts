import { compositeClasses } from '../composite/register';
import { buttonClasses } from '../controls/buttons/register';
import { contentClasses } from '../controls/content/register';
import { progressClasses } from '../controls/progress/register';
import { selectorClasses } from '../controls/selectors/register';
import { stateClasses } from '../controls/states/register';
import { inputClasses } from '../controls/inputs/register';
import { labelClasses } from '../controls/labels/register';
import { listClasses } from '../controls/lists/register';
import { scrollingClasses } from '../controls/scrolling/register';
import { dialogClasses } from '../dialogs/register';
import { componentClasses } from '../framework/components/register';
import { groupClasses } from '../framework/groups/register';
import { infoClasses } from '../framework/info/register';
import { QVTextField } from '../text/field/QVTextField';

/** Everything that configurations make by name. */
export const classes = {
  ...componentClasses,
  ...groupClasses,
  ...infoClasses,
  ...buttonClasses,
  ...labelClasses,
  ...contentClasses,
  ...progressClasses,
  ...selectorClasses,
  ...stateClasses,
  ...listClasses,
  ...scrollingClasses,
  ...compositeClasses,
  ...dialogClasses,
  ...inputClasses,
  QVTextField,
};

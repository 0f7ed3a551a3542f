import { clanClasses } from '../clans/register';
import { compositeClasses } from '../composite/register';
import { backgroundClasses } from '../controls/backgrounds/register';
import { bonusClasses } from '../controls/bonus/register';
import { buttonClasses } from '../controls/buttons/register';
import { cardClasses } from '../controls/cards/register';
import { contentClasses } from '../controls/content/register';
import { progressClasses } from '../controls/progress/register';
import { selectorClasses } from '../controls/selectors/register';
import { stateClasses } from '../controls/states/register';
import { inputClasses } from '../controls/inputs/register';
import { labelClasses } from '../controls/labels/register';
import { imageClasses } from '../controls/images/register';
import { gridClasses } from '../controls/grid/register';
import { symbolClasses } from '../controls/symbols/register';
import { listClasses } from '../controls/lists/register';
import { popoutClasses } from '../controls/popouts/register';
import { scrollingClasses } from '../controls/scrolling/register';
import { sliderClasses } from '../controls/sliders/register';
import { DataSprite } from '../display/binding/DataSprite';
import { InteractiveContainer } from '../display/objects/InteractiveContainer';
import { SimpleShape } from '../display/objects/SimpleShape';
import { dialogClasses } from '../dialogs/register';
import { componentClasses } from '../framework/components/register';
import { groupClasses } from '../framework/groups/register';
import { infoClasses } from '../framework/info/register';
import { openFaceClasses } from '../ofc/register';
import { actionClasses } from '../table/actions/register';
import { chatClasses } from '../table/chat/register';
import { hudClasses } from '../table/hud/register';
import { tableDialogClasses } from '../table/dialogs/register';
import { animationClasses } from '../table/animations/register';
import { pieceClasses } from '../table/pieces/register';
import { sceneClasses } from '../table/scene/register';
import { seatClasses } from '../table/seats/register';
import { lobbyCellClasses } from '../lobby/cells/register';
import { lobbyBonusClasses } from '../lobby/bonuses/register';
import { jackpotClasses } from '../lobby/jackpots/register';
import { levelClasses } from '../lobby/levels/register';
import { newsClasses } from '../lobby/news/register';
import { quickSeatClasses } from '../lobby/quickseat/register';
import { mainLobbyClasses } from '../lobby/main/register';
import { tournamentClasses } from '../lobby/tournament/register';
import { pickerClasses } from '../table/widgets/pickers/register';
import { SekaAnimatedLogo } from '../table/widgets/SekaAnimatedLogo';
import { tournamentTableClasses } from '../table/tournament/register';
import { tableMenuClasses } from '../table/widgets/menu/register';
import { menuClasses } from '../menu/register';
import { shellClasses } from '../shell/register';
import { startupClasses } from './startup/register';
import { QVTextField } from '../text/field/QVTextField';

/** All classes that configurations create by name. */
export const classes = {
  ...componentClasses,
  ...groupClasses,
  ...infoClasses,
  ...backgroundClasses,
  ...buttonClasses,
  ...labelClasses,
  ...contentClasses,
  ...progressClasses,
  ...selectorClasses,
  ...stateClasses,
  ...listClasses,
  ...gridClasses,
  ...bonusClasses,
  ...symbolClasses,
  ...imageClasses,
  ...popoutClasses,
  ...scrollingClasses,
  ...compositeClasses,
  ...dialogClasses,
  ...inputClasses,
  ...sliderClasses,
  ...cardClasses,
  ...pieceClasses,
  ...seatClasses,
  ...sceneClasses,
  ...animationClasses,
  ...actionClasses,
  ...tableDialogClasses,
  ...tournamentTableClasses,
  ...tableMenuClasses,
  ...chatClasses,
  ...hudClasses,
  ...pickerClasses,
  ...openFaceClasses,
  ...shellClasses,
  ...menuClasses,
  ...mainLobbyClasses,
  ...quickSeatClasses,
  ...newsClasses,
  ...jackpotClasses,
  ...levelClasses,
  ...lobbyBonusClasses,
  ...lobbyCellClasses,
  ...tournamentClasses,
  ...clanClasses,
  ...startupClasses,
  DataSprite,
  InteractiveContainer,
  QVTextField,
  SekaAnimatedLogo,
  SimpleShape,
};

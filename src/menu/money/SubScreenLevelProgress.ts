/*
 * Draws the level, the bar, the points still missing and the list of prizes from one LevelProgress
 * object in DataService. It draws once on showing and again whenever that object changes. Prizes
 * just obtained are played as an animation on showing and then removed from the stored object, so
 * the next showing doesn't repeat them.
 */
import { Label } from '../../controls/labels/Label';
import { List } from '../../controls/lists/List';
import { ProgressBar } from '../../controls/progress/ProgressBar';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { BigMath } from '../../core/math/BigMath';
import { DataService } from '../../data/DataService';
import { LevelProgressAnimation } from '../../lobby/levels/LevelProgressAnimation';
import { DataKeyGlobal } from '../../net/vocabulary/keys/DataKeyGlobal';
import { VIPLevels } from '../../net/vocabulary/players/VIPLevels';
import type { LevelPrize } from '../../sessions/lobby/player/levelPrizes';
import type { LevelProgress } from '../../sessions/lobby/player/levelProgress';
import { SystemSubScreen } from '../SystemSubScreen';

/**
 * Money carries its amount inside the currency template. Tickets and other prizes get a count in
 * front instead, but only above one: 3 gives "3 x ", and 1 gives nothing.
 */
function prizeLabel({ type, name = '', amount }: LevelPrize): string {
  // Each type has its own text style, named by the type in lower case.
  const styled = (text: string) => `{format|${text}|levelProgressPrizesListText.${type.toLowerCase()}}`;
  const times = amount > 1 ? `${amount} x ` : '';
  switch (type) {
    case VIPLevels.PRIZE_MONEY:
      return styled(`{currency|${amount}|${name}}`);
    case VIPLevels.PRIZE_TM:
      return styled(`{currency|${amount}|${name}|pocket=TM}`);
    case VIPLevels.PRIZE_TICKET:
      return `${times}{locale|STR_TLOBBY_REPORT_PRIZEINFO_TXT_TICKET_TO|${styled(`'${name}'`)}}`;
    default:
      return times + styled(name);
  }
}

/** The player's level, the progress to the next one, and its prizes. New prizes are celebrated once. */
export class SubScreenLevelProgress extends SystemSubScreen {
  protected override prepareForShow(): void {
    const progress = DataService.getData(DataKeyGlobal.LEVEL_PROGRESS) as LevelProgress | undefined;
    const animation = this.element('levelProgressAnimation', LevelProgressAnimation);
    this.watch(DataKeyGlobal.LEVEL_PROGRESS);
    // Draws at once with the data at hand, without waiting for a change. The path is not used, so
    // an empty one will do.
    this.updateData('', progress);
    const obtained = progress?.obtainedPrizes ?? [];
    animation.visible = obtained.length > 0;
    if (!progress || !animation.visible) return;
    // Subscribes before play starts, so the end of the animation can't be missed.
    this._whileShown.on(animation, { [SimpleCall.COMPLETE]: () => void (animation.visible = false) });
    animation.play(obtained);
    // Stores a copy with the obtained prizes emptied and the other fields kept. The animation
    // already has its own reference to the list.
    DataService.setData(DataKeyGlobal.LEVEL_PROGRESS, { ...progress, obtainedPrizes: [] });
  }

  protected override updateData(_path: string, progress: LevelProgress | undefined): void {
    // Before any progress is known, the labels are left untouched.
    if (!progress) return;
    const { level, current, max, nextLevel, prizes = [] } = progress;
    // Rounds the missing points up, while the current ones are rounded down below, so the two fit
    // together: 40.5 of 100 shows 40 reached and 60 missing.
    const missing = `{format|{number|${Math.ceil(BigMath.sum(max, -current))}}|systemLabelsFormats.levelProgressToCurrent}`;
    this.element('levelValue', Label).labelParams = [level];
    this.element('progressText', Label).labelParams = [Math.floor(current), max];
    // Hidden at a level that has no next one. The wording depends on whether there are prizes to
    // reach.
    Object.assign(this.element('progressNextText', Label), {
      visible: !!nextLevel,
      labelFormat: `{locale|${prizes.length ? 'STR_POINTS_TO' : 'STR_POINTS_TO_NEXT_LEVEL'}|${missing}}`,
    });
    // Object.assign sets the properties in this order, so the maximum is in place before the
    // value.
    Object.assign(this.element('progressBar', ProgressBar), { maximum: max, value: current });
    this.element('prizesList', List).dataProvider = new ArrayCollection(
      prizes.map(prize => ({ icon: `iconPrize${prize.type}`, label: prizeLabel(prize) })),
    );
  }
}

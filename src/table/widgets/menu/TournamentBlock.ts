/*
 * Shows tournament data in a configurable info panel with a separator below it. follow() first
 * writes all current values and then passes on single changes of the details and the status. Both
 * paths go through setSource(), which also switches the visibility and feeds the progress bar. The
 * owner should call destructor() to end the subscriptions; the info and the separator are children
 * of the given content.
 */
import { SimpleCall } from '../../../core/events/SimpleCall';
import { Subscriptions } from '../../../core/events/Subscriptions';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { Resolution } from '../../../display/stage/Resolution';
import { Background } from '../../../framework/components/Background';
import type { Content } from '../../../framework/components/Content';
import { ComplexInfo } from '../../../framework/info/ComplexInfo';
import { TreeLayout } from '../../../framework/layout/TreeLayout';
import type { GameDetails, GameStatus } from '../../contracts/tableInfo';
import type { MenuOwner } from './MenuOwner';

/** Status of the tournament in the menu of its table. Only visible while the tournament is running. */
export class TournamentBlock {
  readonly info = new ComplexInfo();
  readonly separator = new Background();
  private readonly _following = new Subscriptions();

  constructor(
    { skin, style, format }: MenuOwner,
    private readonly _config: INode | null,
    content: Content,
  ) {
    this.separator.skin = `${skin}SeparatorHorizontal`;
    Object.assign(this.info, { style, format, theme: content.theme, config: _config });
    // Needs the theme and the configuration assigned above to find a layout.
    this.refreshOrientation();
    content.addChild(this.info, this.separator);
  }

  follow(details: GameDetails, status: GameStatus): void {
    const pass = (_type: string, source: object, key: string) => {
      this.setSource(key, Reflect.get(source, key));
      // Comes after setSource(), because an active tiStatus would show the block again on a closed
      // table.
      if (status.closed) this.show(false);
    };
    // Drops the objects of an earlier call, so that two tables can't write into the same panel.
    this._following.clear();
    for (const source of [details, status]) this._following.on(source, { [SimpleCall.CHANGE]: pass });
    // A closed table gets the empty value of each key, which removes what the previous table left
    // behind.
    for (const { key, empty } of details.keys('any'))
      this.setSource(key, status.closed ? empty : Reflect.get(details, key));
  }

  setSource(key: string, value: any): void {
    if (key === 'tiStatus') this.show(!!value?.active);
    const progress = key === 'tiLevelProgress' && this.info.elements.get('levelProgress');
    // Missing data gives 0 of 1, an empty bar. A duration of 600 with 150 elapsed fills a quarter.
    if (progress)
      Object.assign(progress, { minimum: 0, maximum: value?.duration ?? 1, value: value?.elapsed ?? 0 });
    this.info.setSource(key, value);
  }

  refreshOrientation(): void {
    const { info } = this;
    const id = XPath.string(this._config, '@layout');
    const turned = id + Resolution.orientation;
    // A layout for the current orientation is optional; without one in the theme, the plain id
    // serves both.
    info.layoutId = TreeLayout.hasIdInSource(turned, info.theme) ? turned : id;
    info.setSource('orientation', Resolution.orientation);
  }

  destructor(): void {
    this._following.clear();
  }

  private show(visible: boolean): void {
    this.info.visible = this.separator.visible = visible;
  }
}

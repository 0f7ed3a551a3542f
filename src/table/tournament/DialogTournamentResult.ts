/*
 * Presents one tournament result and fits the ranking into the free height. prepareForOpen stores
 * the record, fills the texts, resets the height limit, applies the ranking through update, draws
 * the layout and then calls fitGrid, which needs the drawn height. The limit reaches the layout
 * through a style variable, and each resize of the layout runs fitGrid again. Actions read the
 * stored record: one looks up the settings for another tournament, the other measures the area for
 * a screenshot.
 */
import { Rectangle } from 'pixi.js';
import { ServerImage } from '../../controls/images/ServerImage';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { AppSettings } from '../../core/settings/AppSettings';
import { XPath } from '../../core/xml/XPath';
import { type ActionScope, Dialog } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { VarService } from '../../display/style/VarService';
import { Content } from '../../framework/components/Content';
import type { TournamentResult } from '../../net/parsers/records/NetworkDataParser.results';
import type { RankedRecord } from '../../net/parsers/table/GameStateDataParser.tournament';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { phoneContainer } from '../../services/containers';

/**
 * Used for opening and for updates. In an update, a present playersRanked key replaces the ranking
 * even if its value is undefined.
 */
interface ResultRecord extends OpenRecord {
  message?: TournamentResult;
  rematchData?: RankedRecord;
  playersRanked?: object[];
  bountyJpIcon?: string;
  /** True if late registration is still open. */
  registersLate?: boolean;
}

/** Result of a tournament for the player: place, prizes, and buttons to share it and to play again. */
export class DialogTournamentResult extends Dialog {
  /**
   * Types that are not listed here get 'tournamentResultHeaderDefault' in showResult.
   */
  static readonly HEADER_DEFAULT_SKINS: Readonly<Record<string, string>> = {
    SITANDGO_TOURNAMENT: 'tournamentResultHeaderSNG',
    REMOTE_SITANDGO_TOURNAMENT: 'tournamentResultHeaderSNG',
    WINDFALL_TOURNAMENT: 'tournamentResultHeaderWindfall',
  };
  /** Layout variable with the maximum height of the ranking. */
  static readonly VAR_GRID_MAX_HEIGHT = 'WindfallGridMaxHeight';
  static readonly WINDFALL_GRID_MAX_HEIGHT_DEFAULT = 100;

  /**
   * The record of the current opening. Updates don't replace it, so update still finds the reentry
   * flag of the original result.
   */
  private _record: ResultRecord = {};
  /**
   * Numeric copy of the style variable. Change it only through setGridLimit, or fitGrid calculates
   * from a height that the layout doesn't use.
   */
  private _gridLimit = 0;

  override get id(): string {
    return InteractionIds.DIALOG_TOURNAMENT_RESULT;
  }

  override configurateDialog(): void {
    super.configurateDialog();
    this.setGridLimit(DialogTournamentResult.WINDFALL_GRID_MAX_HEIGHT_DEFAULT);
  }

  override configurateLayout(): void {
    super.configurateLayout();
    // fitGrid changes the limit and may thereby cause another resize. Its check for an unchanged
    // limit ends this cycle.
    this._layout?.addEvent(SimpleCall.RESIZE, this.fitGrid, this);
  }

  override prepareForOpen(record: ResultRecord): void {
    super.prepareForOpen(record);
    this._record = record;
    if (record.message) this.showResult(record.message, record.bountyJpIcon);
    // Without a phone container the button is shown. Inside one, its sharing manager decides.
    this.set('buttonShare', { visible: phoneContainer()?.socialSharingManager.isAvailable ?? true });
    // Covers windfallPlayers, windfallPlayersHead and windfallPlayersGround, so heading and
    // background disappear together with an empty ranking.
    for (const part of ['', 'Head', 'Ground'])
      this.set(`windfallPlayers${part}`, { visible: !!record.playersRanked?.length });
    // Starts again from the default, so the height fitted for a former result doesn't carry over.
    this.setGridLimit(DialogTournamentResult.WINDFALL_GRID_MAX_HEIGHT_DEFAULT);
    this.update(record);
    this.drawLayout();
    // Comes after drawLayout, because it compares the height of the filled dialog with that of the
    // parent.
    this.fitGrid();
  }

  override prepareForClose(): void {
    super.prepareForClose();
    this._record = {};
  }

  override update(data: ResultRecord): void {
    if ('playersRanked' in data)
      this.set('windfallPlayers', { dataProvider: new ArrayCollection(data.playersRanked ?? []) });
    // Any update enables sharing again, after processActionData has disabled it.
    this.set('buttonShare', { enabled: true });
    // Late registration only matters for a result with reentry. For others, the button keeps the
    // visibility that showResult gave it.
    if (data.registersLate === undefined || !this._record.message?.reentry) return;
    this.set('buttonPlayNext', { visible: data.registersLate });
  }

  override getActionData(raised: ActionData): ActionData {
    const data = super.getActionData(raised);
    const { rematchData: ranked, message } = this._record;
    if (data.action === PokerActions.FIND_TOURNAMENT_FOR_REMATCH) {
      // playSameWindfall takes precedence over playSameSng. If both are missing,
      // tournamentSettingsId is undefined.
      const { tournamentSettingsId } = ranked?.playSameWindfall ?? ranked?.playSameSng ?? {};
      return { ...data, isSameWindfall: !!ranked?.playSameWindfall, tournamentSettingsId };
    }
    if (data.action !== InteractionIds.ACTION_SHARE) return data;
    // The area draws nothing and therefore has no bounds. Calculate them from its corners.
    const area = this.element('screenshotArea', Content) ?? this;
    // Converts both corners, so the size includes the scale: an area 100 wide at double scale
    // gives end.x - x = 200.
    const { x, y } = area.toGlobal({ x: 0, y: 0 });
    const end = area.toGlobal({ x: area.width, y: area.height });
    // Extra height below the area, 0 if the layout doesn't define it. A measured height of 300.6
    // and a padding of 10 give 310 after rounding down.
    const more = this.layoutNumber('screenshotPadding/@bottom');
    return {
      ...data,
      screenshotRectangle: new Rectangle(
        Math.round(x),
        Math.round(y),
        Math.floor(end.x - x),
        Math.floor(end.y - y + more),
      ),
      screenshotName: `${AppSettings.string('session/appName') || AppInfo.appName} ${message?.timeOpen}.png`,
    };
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    // This tap only switches to full screen.
    if (data.subTargets && Resolution.stage.fullscreenAvailable && !Resolution.isFullScreen)
      return 'internal';
    // Blocks further taps while the picture is being shared. The next update releases the button.
    if (data.action === InteractionIds.ACTION_SHARE) this.set('buttonShare', { enabled: false });
    return super.processActionData(data);
  }

  private layoutNumber(path: string): number {
    // Without a layout or a value the result is 0. For the maximum height in fitGrid this means a
    // limit of 0.
    return XPath.number(this._layout?.getLayoutNode()?.data ?? null, path, 0);
  }

  private set(name: string, values: object): void {
    Object.assign(this._elements.get(name) ?? {}, values);
  }

  /** Sets the text of an element. Hides it if the text is empty. */
  private say(name: string, text: string | false | undefined): void {
    this.set(name, { labelFormat: text || '', visible: !!text });
  }

  private showResult(result: TournamentResult, jackpotIcon: string | undefined): void {
    const {
      placeFrom,
      placeTo,
      prizeCount = 0,
      prize,
      knockoutBounty,
      bountyJackpot,
      button,
      tagLogo,
    } = result;
    // The single prizes are listed only if there are several. With prizeCount 2, a prize and a
    // knockout bounty, both get a line above the total.
    const several = prizeCount > 1;
    // If the jackpot is the only prize, its own line is enough and the total is hidden.
    const onlyJackpot = !several && !!bountyJackpot;
    // True unless both places are positive. The negated form also covers missing values, since
    // comparing undefined with 0 gives false.
    const early = !(placeFrom > 0 && placeTo > 0);
    for (const name of ['timeStart', 'playersCount', 'nickname', 'tournamentName', 'placeMessage'] as const) {
      this.say(name, result[name]);
    }
    this.set('nickname', { align: early ? 'center' : 'left' });
    this.set('lateRegistrationMessage', { visible: early });
    // A condition that fails passes false or an empty value on to `say`, which hides the element.
    this.say('cashPrize', several && prize && '{locale|STR_ALERT_TOOK_PRIZE}: ');
    this.say('cashPrizeValue', several && prize);
    this.say('koPrize', several && knockoutBounty && '{locale|STR_ALERT_TOOK_KNOCKOUT}: ');
    this.say('koPrizeValue', several && knockoutBounty);
    this.say('bountyPrize', bountyJackpot && '{locale|STR_JACKPOT_INFORMATION}: ');
    this.say('bountyPrizeTitle', bountyJackpot);
    this.say('totalWinTitle', !onlyJackpot && result.totalPrizeMessage);
    this.say('totalWinValue', !onlyJackpot && result.totalPrizeValue);
    for (const name of ['prizesBackground', 'resultSeparator']) this.set(name, { visible: several });
    const address = (id: string | undefined) => (id ? SkinsManager.getServerAssetUrl(id) : '');
    this.set('bountyPrizeIcon', { visible: !!bountyJackpot, imageUrl: address(jackpotIcon) });
    // This is only the initial visibility. For a reentry, update can change it as soon as
    // registersLate is known.
    this.set('buttonPlayNext', {
      labelFormat: button.label,
      action: button.action,
      visible: result.reentry || result.sameTournament,
    });
    const header = this.element('tournamentResultHeader', ServerImage);
    if (!header) return;
    header.skin =
      DialogTournamentResult.HEADER_DEFAULT_SKINS[result.tournamentType ?? ''] ??
      'tournamentResultHeaderDefault';
    header.imageUrl = address(tagLogo);
  }

  /** Increases the height of the ranking until the dialog fills its parent. */
  private fitGrid(): void {
    const room = this.parent?.height ?? 0;
    const most = this.layoutNumber('windfallPlayersSize/@maxHeight');
    // Adds the free height to the present limit. With a limit of 100, a parent of 800, a dialog of
    // 600 and a maximum of 250, the sum 300 is cut to 250. A dialog 50 higher than its parent
    // reduces the limit to 50 instead.
    const limit = Math.max(0, Math.min(this._gridLimit + room - this.height, most));
    if (limit === this._gridLimit) return;
    this.setGridLimit(limit);
    // Reads the height again, because the new limit may have changed it, and centers the dialog
    // vertically.
    this.y = Math.round((room - this.height) / 2);
  }

  private setGridLimit(limit: number): void {
    this._gridLimit = limit;
    // The variable belongs to the shared VarService, not to this dialog, and takes text, hence the
    // conversion.
    VarService.instance.setVar(DialogTournamentResult.VAR_GRID_MAX_HEIGHT, String(limit));
  }
}

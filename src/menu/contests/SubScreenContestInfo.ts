/*
 * Shows the contest that the lobby currently holds and asks for newer details from time to time.
 * The work is done by draw, which runs on show, on a tab change and when details or registrations
 * change; it fills the head first, then missions, tabs and the visible tables. A new contest list
 * doesn't redraw but may request new details, whose arrival then leads to draw. The ticket filter
 * goes straight to its table, which redraws by itself.
 */
import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { Label } from '../../controls/labels/Label';
import { ContentSwitcher } from '../../controls/selectors/ContentSwitcher';
import { EmoticonTextField } from '../../controls/symbols/EmoticonTextField';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelSize } from '../../core/geometry/PixelSize';
import { QVLog } from '../../core/log/QVLog';
import { Screening } from '../../core/xml/Screening';
import type { ActionData } from '../../display/objects/ActionSupport';
import { MissionBasedContestsGroup } from '../../lobby/bonuses/MissionBasedContestsGroup';
import type { Mission } from '../../net/parsers/lobby/PromotionsDataParser.contests';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { SystemSubScreens } from '../../net/vocabulary/views/SystemSubScreens';
import { ContestInfo } from '../../sessions/lobby/promotions/ContestInfo';
import { QVTextField } from '../../text/field/QVTextField';
import { ContestLeaderboardList } from './ContestLeaderboardList';
import { cardsText, endLine, myPrizesLines, prizeLines } from './contestLines';
import { ContestsSubScreen } from './ContestsSubScreen';
import { firstTab, TABS, visibleTabs } from './contestTabs';

/**
 * The table ticketsList sits in a content with another name, so draw checks contestTicketContent
 * for its visibility.
 */
const TABLES = ['winnersContent', 'historyPayoutContent', 'winnersLotteryContent', 'ticketsList'];
/**
 * Shorter than the refresh interval of the list. If details are missing, the lobby requests the list, too.
 */
const FRESH_MS = 100_000;
const TAB_STYLE = 'contestTab';

/**
 * Details of one contest: its end, its prizes, the player's result, and tabs for rules, missions, tickets and
 * winners.
 */
export class SubScreenContestInfo extends ContestsSubScreen {
  /** Id and status of the last drawn contest. While they don't change, the same tab stays open. */
  private _drawn = '';
  /** Time of the last request for details. */
  private _asked = 0;

  protected override prepareForShow(): void {
    super.prepareForShow();
    // SubScreenContests opens this screen when details have just arrived, so a list update within
    // FRESH_MS needs no new request.
    this._asked = performance.now();
    this.contentSwitcher.setElements(this._screen!.elements);
    this.contentSwitcher.refresh();
    // A press changes the tab, also if it doesn't become a tap.
    this._whileShown.on(this.contentSwitcher, { [SimpleCall.SELECT]: this.draw });
    this.element('myCombination', EmoticonTextField).cardSize = new PixelSize('38', '25');
    this.draw();
  }

  /**
   * A new list means that the details are outdated, too, unless they were just requested. A lottery has no
   * places to update.
   */
  protected override updateData(path: string, value: unknown): void {
    if (!path.endsWith(`.${DataKeyLobby.CONTESTS}`)) return super.updateData(path, value);
    const info = this._lobby.contestInfo;
    const now = performance.now();
    // If the last request was at 5,000 ms, a list at 60,000 is ignored, while one at 120,000 leads
    // to a request, because 115,000 is not below FRESH_MS.
    if (!info || info.isLottery || now - this._asked < FRESH_MS) return;
    // Set before the answer arrives, so a slow or refused request isn't repeated until the
    // interval has passed again.
    this._asked = now;
    this._lobby.getContestDetails(info.contestId).catch(() => undefined);
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    super.eventListenerAction(type, element, data);
    const info = this._lobby.contestInfo;
    // Only the part before the first "|" selects the case.
    switch (data.action.split('|')[0]) {
      case PokerActions.SHOW_PREVIOUS_SCREEN:
        return this._owner?.show(SystemSubScreens.CONTESTS, true);
      case PokerActions.PROFILE_CONTEST_TAB:
        return this.draw();
      case PokerActions.CONTEST_REGISTER:
        if (info && this.canAsk()) this._lobby.registerInContest(info.contestId);
        return;
      case 'ticketInput_change':
        this.element('ticketsList', ContestLeaderboardList).inputText = this.element(
          'ticketInput',
          TextInput,
        ).text;
    }
  }

  protected override draw(): void {
    const info = this._lobby.contestInfo;
    // Runs without a contest, too, to empty and hide the texts of the head. The steps after it
    // need the info.
    this.drawHead(info);
    if (!info) return;
    const { runtimeOffset } = this._lobby.serverTime;
    this.element('contestDescription', Label).labelFormat =
      `{html|${Screening.convertRawString(info.contestDescription, true)}|ignoreImageSize}`;
    this.element('ticketPrefix', Label).labelFormat = Screening.convertRawString(info.lotteryPrefix);
    this.drawMissions('Active', info.activeMissions);
    this.drawMissions('Completed', info.completedMissions);
    // Must come before the loop, because it may select another tab, and the loop reads which
    // content is visible.
    this.drawTabs(info);
    // Each table may have a hundred rows, so fill it only while its tab is visible.
    for (const name of TABLES) {
      const shown = this._screen!.elements.get(
        name === 'ticketsList' ? 'contestTicketContent' : name,
      )?.visible;
      // The offset is assigned first, because setting data is what triggers the redraw. A table
      // that already has this info object ignores it.
      if (shown) Object.assign(this.element(name, ContestLeaderboardList), { runtimeOffset, data: info });
    }
  }

  private get contentSwitcher(): ContentSwitcher {
    return this.element('tabs', ContentSwitcher);
  }

  private drawHead(info: ContestInfo | undefined): void {
    // Fills a text, or hides it together with its captions if the template is empty. Without
    // myResults, for example, both myResultsValue and myResultsLabel disappear.
    const line = (template: string | undefined, name: string, ...captions: string[]) => {
      this.element(name, QVTextField).labelFormat = template ?? '';
      this.setVisible(!!template, name, ...captions);
    };
    const prizes = info && prizeLines(info);
    line(info?.name, 'formTitleContestInfoLabel');
    line(prizes?.pool, 'contestPrizePool');
    line(prizes?.paid, 'contestTotalPaid');
    line(info?.myResults, 'myResultsValue', 'myResultsLabel');
    line(cardsText(info?.myCombination?.hhbCards), 'myCombination');
    line(info && myPrizesLines(info.myPrizes), 'myPrizesValue', 'myPrizesLabel');
    this.element('contestEnds', Label).dataLabel = info
      ? endLine(info, this._lobby.serverTime.runtimeOffset)
      : '';
    this.setVisible(!!info?.registrationAvailable, 'registrationButton');
  }

  private drawMissions(kind: 'Active' | 'Completed', missions: readonly Mission[] | undefined): void {
    const name = `missionBasedContests${kind}`;
    const group = this.element(name, MissionBasedContestsGroup);
    // Compared by identity, so the group gets its missions again only when the array is another
    // one.
    if (group.config !== missions) group.config = missions;
    this.setVisible(!!missions?.length, name, `header${kind}MissionsBg`, `header${kind}MissionsLabel`);
  }

  private drawTabs(info: ContestInfo): void {
    const shown = visibleTabs(info);
    const contest = `${info.contestId} ${info.status}`;
    // The index counts hidden tabs, too: tabWinners is 4 even if only the overview is shown beside
    // it.
    if (contest !== this._drawn) this.contentSwitcher.selectedIndex = TABS.indexOf(firstTab(info));
    this._drawn = contest;
    this.element('tabWinners', TButton).labelFormat =
      info.isCashdrop || info.isCashdropV2
        ? '{locale|STR_LEADERBOARDS_WINNERS}'
        : `{locale|STR_LEADERBOARDS_TOP_SHORT|${info.topListSize}}`;
    for (const tab of TABS) this.setVisible(shown.includes(tab), tab);
    shown.forEach((name, at) => {
      const tab = this.element(name, TButton);
      // Skips only this tab; the loop goes on with the next one.
      if (!tab.defaultSkin) return QVLog.warn(`Component ${tab.toString()} has no defaultSkin`, this);
      // Three tabs can get Left, no suffix and Right. A lone tab matches all three entries, and
      // find takes the first one with an existing skin, so Single comes before Left. The suffix is
      // added to defaultSkin and not to skin, so it doesn't pile up when the tabs are drawn again.
      const edges = { Single: shown.length === 1, Left: at === 0, Right: at === shown.length - 1 };
      const [edge = ''] =
        Object.entries(edges).find(([end, applies]) => applies && tab.hasSource(tab.defaultSkin + end)) ?? [];
      Object.assign(tab, { skin: tab.defaultSkin + edge, style: TAB_STYLE + edge });
    });
  }
}

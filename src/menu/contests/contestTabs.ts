// The tabs that the details of a contest have.
import { ContestRegStatus } from '../../net/vocabulary/lobby/ContestRegStatus';
import { ContestStatus } from '../../net/vocabulary/lobby/ContestStatus';
import { ContestInfo } from '../../sessions/lobby/promotions/ContestInfo';

/** Same order as the switcher's selectors. */
export const TABS = [
  'tabOverview',
  'tabHistoryPayout',
  'tabMissions',
  'tabMyTickets',
  'tabWinners',
  'tabLotteryWinners',
] as const;
export type Tab = (typeof TABS)[number];

export function visibleTabs(info: ContestInfo): Tab[] {
  const { registrationStatus, isLottery, hideLeaderboard } = info;
  const takesPart =
    registrationStatus === ContestRegStatus.REGISTERED ||
    registrationStatus === ContestRegStatus.REGISTRATION_NOT_REQUIRED;
  const shown: Record<Tab, unknown> = {
    tabOverview: true,
    tabHistoryPayout: info.isCashdropV2,
    tabMissions:
      info.isMissionBased && takesPart && (info.activeMissions?.length || info.completedMissions?.length),
    tabMyTickets: isLottery && takesPart && info.myTicketsList?.length,
    tabWinners: !isLottery && !hideLeaderboard,
    tabLotteryWinners: isLottery && !hideLeaderboard,
  };
  return TABS.filter(tab => shown[tab]);
}

/** Returns the first tab to open: the player's tickets for an active contest, otherwise the winners. */
export function firstTab(info: ContestInfo): Tab {
  const wanted: Tab[] =
    info.status === ContestStatus.ACTIVE ? ['tabMyTickets'] : ['tabWinners', 'tabLotteryWinners'];
  return visibleTabs(info).find(tab => wanted.includes(tab)) ?? 'tabOverview';
}

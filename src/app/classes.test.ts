// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { classes } from './classes';

/** Operators' configurations use these names, so no class may be renamed or removed. */
const NAMES = `
  ABallonCardsSortChinese ABoardCardsSortChinese ABurnCard ACardsInDealerSmooth ACardsInPlayerChinese
  ACardsInPlayerSmooth ACardsLayoutChineseMobile ACardsMoveChinese ACardsMovePlayerBallonChinese
  ACardsMovePlayerBoardChinese ACardsSwitchChinese AChangeInSmooth AChangeOutDown
  ADeterminateDealerChinese ADeterminateDealerSmooth AFoldMobile AHideBurnCard AHideFoldCardsMove
  AHideSelectCards AJPFeeIn AJPPotsWinMobile APotsIn APotsInShowdown APotsWin APotsWinOfc ARakeIn
  AShowBurnCard AShowFoldCardsMove AShowSelectCards ASplitBoards ActionLabel AnimatedContainer
  AnimatedResizableContent AutosizableContent AutosizeList AvatarIcon AvatarsSelector Background
  BoardCardStack BombingPotsDistributor BonusesListCell BountyDistributor Button ButtonRefresh
  ButtonTimer ButtonsBar CPExchangeCell CardCounter CardTracker CheckBox ChineseCardsControlBar
  ChineseCardsDistributor ChineseChipControl ChineseSeatMobile ChineseSortButton ChipStack ClampButton
  ClanTransferHistoryCell CollapseScroller ComboBox CompositeAutosizeCell CompositeButton
  CompositeButtonRefresh CompositeCell CompositeComboBox CompositeComponent CompositeContextBox
  CompositeCurrencySlider CompositeDialog CompositeDialogBuyChips CompositeDialogMessage CompositeInput
  CompositeList CompositePlayerLevel CompositePlayerLevelIcon CompositeProgressBar CompositeServerIcons
  CompositeSlider CompositeSliderRail CompositeStepSelector CompositeSwitchIcon CompositeTimer
  CompositeToggleButton Content ContentSwitcher ContestLeaderboardList ContestListCell CountButton
  CurrencySlider CustomAvatarsSelector DataGrid DataSprite DealerChip DealerChipControl DialogAnimation
  DialogAnimationFade DialogCaptcha DialogChat DialogClanRole DialogClanTransfers DialogCommand DialogConnection
  DialogCreateTable DialogCustomLoginUrl DialogDealMaking DialogDebug DialogEditClan DialogFind
  DialogJackpotInfo DialogJoinGroupWaitingList DialogLeaveTable DialogLimits DialogManageTable
  DialogNewRoundMobile DialogPassword DialogPlayerNote DialogRakeStructure DialogRebuyMobile
  DialogRegistrationMobile DialogRematch DialogTournamentResult DualFilterButton EmojisButton
  EmojisDistributor EmoticonTextField EnableSwitcher FadeJackpotIndicator FieldTimer
  GCAnimatedResizableContent GCVisibleOnSelectTab GameSettingsPanelMobile GroundLabel
  HijackScrollContainer HudPanelMobile IconLabel InstallButton InteractionNode InteractiveContainer
  JackpotIndicatorMobile JackpotPoolCell JackpotWinCell Label LabelButton LevelProgressAnimation
  LevelProgressBar LevelProgressPrizeCell LinkLabel List LobbyJackpotIndicatorMobile LocalizedBackground
  LogoNewsMobile Message MinimizableCountButton MinimizableTButton MissionBasedContestsGroup
  MobileBonusButton MobileGameCell MobileGameSlider MobileSimpleTablesCell MobileTableChat
  MobileWalletCell MultiFieldCell MultiSelectionButtonsBar NewsMobile OrientationBackground
  PokerCardsDistributor PokerChipsDistributor PokerLauncher PokerPotsBuilder PokerSeatMobile
  PokerSeatsBuilder PotChipStack ProgressBar ProgressMasked QuickActions QuickSeatHeader QuickSeatMobile
  QuickSeatWizardMobile RadioGroup RandomBonusesListCell RebuyCell RegisterCell SafariFSScreen
  ScrollableContent ScrollerMobile SekaAnimatedLogo ServerBackground ServerImage ServerTimer
  SettingsCardSelector ShiftLabel SimpleIconSelector SimpleShape Slider SmartList StepSelector
  StickyContent StickyScrollerMobile SwitchBox TButton TableChatCellMobile TableContent TableMenuButton
  TableThemeSelector TextArea TextInput ThrowButton ThrowableDistributor TimeBankMobile ToggleInfoButton
  TournamentRegistrationBar TournamentResultCell TournamentStatusLabel TourneyStatusIcon VariableIcon
  WaitingClip WaitingScreen WebOverlayScreen WelcomeNewsScreen WindfallStartScreen`;

// Importing the class table loads the register modules behind it, so this test also fails if one
// of them throws while loading. The check runs in one direction: a name in the list must have a
// class, but a class may be absent from the list, as QVTextField is, and the test still passes. A
// new class that configurations rely on is therefore guarded only after its name is added above.
test('configurations can create every class that they use', () => {
  // The list starts with a line break and indentation. Without the trim, the split would yield an
  // empty first name, which has no class and would fail the test.
  const names = NAMES.trim().split(/\s+/);
  // Keeps the names that fail, so a broken table shows them in the difference from the empty
  // array. Two things must hold for a name: the table has an entry under it, and the class there
  // bears the same name. A missing entry gives undefined, and a class renamed to "Button2" but
  // still stored under "Button" gives "Button2"; both differ from the expected name. If two of the
  // spread groups share a key, the later one wins, and this sees just that one.
  expect(names.filter(name => (classes as Record<string, { name: string }>)[name]?.name !== name)).toEqual(
    [],
  );
});

import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { UpdateTimer } from '../../../core/time/UpdateTimer';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import type { Parsed } from '../../../net/parsers/fields';
import type { QuickSeatBlocks, QuickSeatWizard } from '../../../net/parsers/lobby/LobbyDataParser.answers';
import { QuickSeatParser, type QuickSeatBlock } from '../../../net/parsers/lobby/QuickSeatParser';
import { NetworkDataParser } from '../../../net/parsers/records/NetworkDataParser';
import { DataKeyLobby } from '../../../net/vocabulary/keys/DataKeyLobby';
import { TargetBalanceType } from '../../../net/vocabulary/players/TargetBalanceType';
import { TableTypes } from '../../../net/vocabulary/tables/TableTypes';
import { NetworkServices } from '../../../services/NetworkServices';
import { lossLeft } from '../../balance/lossLeft';
import { discard, type Answers, type Lobby, type Subject } from '../Lobby';

export type PlayLimits = Parsed<typeof NetworkDataParser.parseLimits>;

const LIST_MS = 15_000;

/** The blocks of the home screen, with their wizards and lists of games. */
export class LobbyQuickSeats implements Subject {
  readonly answers: Answers = {
    QuickSeatBlocks: (answer: QuickSeatBlocks) => {
      QuickSeatParser.parseQuickSeatBlocks(answer, NetworkServices.connection.url, this._blocks);
      this._lobby.assignData(DataKeyLobby.QUICK_SEAT_BLOCKS_ACTIVE, this._blocks.length > 0);
    },
    QuickSeatWizardData: (wizard: QuickSeatWizard) =>
      this._lobby.assignData(DataKeyLobby.QUICK_SEAT_WIZARD, {
        ...QuickSeatParser.parseQuickSeatWizardConfig(wizard),
        balance: this._lobby.balance.requestTargetBalance(
          TargetBalanceType.QUICK_SEAT,
          wizard.walletType,
          wizard.walletType,
        ),
        lossAmountLeft: lossLeft(this.limits, wizard.walletType),
      }),
    QuickSeatGamesList: (answer: INode) => this.responseQuickSeatList(XPath.firstChildNode(answer)),
  };

  /** The player's loss limits. The wizard offers no higher amounts. */
  limits: PlayLimits | undefined;

  private readonly _blocks = new ArrayCollection<QuickSeatBlock>();
  private readonly _updater = new UpdateTimer(LIST_MS, 0, (id: string) =>
    this._lobby.requests.getQuickSeatGamesList(id),
  );

  constructor(private readonly _lobby: Lobby) {
    _lobby.assignData(DataKeyLobby.QUICK_SEAT_BLOCKS, this._blocks);
  }

  subscribe(id: string): void {
    this._updater.params = [id];
    this._updater.reset();
  }

  unsubscribe(): void {
    this._updater.stop();
  }

  destructor(): void {
    this._updater.destructor();
    discard(this._blocks);
  }

  private responseQuickSeatList(rows: INode | null): void {
    const list = new ArrayCollection();
    const first = XPath.firstChildNode(rows);
    if (rows) NetworkDataParser.tables(rows, list, '', this._lobby.serverTime.runtimeOffset);
    this._lobby.assignData(DataKeyLobby.QUICK_SEAT_LIST, {
      list,
      isSng: XPath.string(first, '@type') === TableTypes.SITANDGO_TOURNAMENT,
      isChinese: XPath.exists(first, '@pointScore'),
      isWindfall: XPath.nodeName(rows) === 'Windfalls',
      isTournaments: XPath.nodeName(rows) === 'Tournaments',
    });
  }
}

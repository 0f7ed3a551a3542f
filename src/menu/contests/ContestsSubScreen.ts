/*
 * Keeps a contest screen up to date while it is shown. Showing it starts the watching of three
 * data keys and the refreshing of contests, and hiding it stops that refreshing. A change reaches
 * updateData, which redraws through the subclass's draw.
 */
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { SystemSubScreen } from '../SystemSubScreen';

/**
 * Base class for the list of contests and the details of one. Both update with the list, the details and the
 * registrations.
 */
export abstract class ContestsSubScreen extends SystemSubScreen {
  protected override prepareForShow(): void {
    this.watch(
      DataKeyLobby.CONTESTS,
      DataKeyLobby.CONTEST_DETAILS,
      DataKeyLobby.CONTEST_REGISTERED_IN_CONTEST,
    );
    this._lobby.setContestsRefreshing(true);
  }

  protected override prepareForHide(): void {
    this._lobby.setContestsRefreshing(false);
  }

  protected override updateData(path: string, value: unknown): void {
    const isRegistration = path.endsWith(`.${DataKeyLobby.CONTEST_REGISTERED_IN_CONTEST}`);
    // Only an explicit false is a failure: cleared data or a value without this field shows no
    // message. The screen is redrawn in either case.
    if (isRegistration && (value as { registered?: boolean } | undefined)?.registered === false) {
      const text = '{locale|STR_CONTEST_REGISTRATION_FAILD}';
      this._application.notification.showNotification(
        PokerInteraction.QUESTION_ERROR,
        MessageState.ERROR,
        NaN,
        text,
        -2,
      );
    }
    this.draw();
  }

  protected abstract draw(): void;
}

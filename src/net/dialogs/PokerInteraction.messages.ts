/*
 * Creates the settings of message dialogs: warnings, errors, questions and the warning before a
 * player leaves. All of them end in `message`, which maps the arguments to fields and turns the
 * `modal` flag into a darkness. The functions in front of it fill in titles, levels and buttons.
 * Most texts are templates such as `{locale|STR_OK}`, which are not resolved here.
 */
import { Lang } from '../../format/locale/Lang';
import { DialogState } from '../vocabulary/views/DialogState';
import { InteractionIds as Ids } from '../vocabulary/views/InteractionIds';
import { dialog, type Dialog, type DialogButton, SHADE } from './Dialog';

/**
 * Dialogs with the default button share this array, hence the readonly type.
 */
const OK: readonly DialogButton[] = [{ labelFormat: '{locale|STR_OK}', action: Ids.ACTION_CLOSE }];
const MESSAGE = '{locale|STR_MESSAGE}';

export function message(
  question: string | undefined,
  text: string,
  title?: string,
  state?: string,
  buttons?: readonly DialogButton[],
  modal = false,
): Dialog {
  // Without `modal` the darkness is 0 and not undefined, so it survives the filter in `dialog` and
  // replaces the dialog's default.
  return dialog(Ids.DIALOG_MESSAGE, {
    question,
    message: text,
    title,
    level: state,
    buttons,
    modal: modal ? SHADE : 0,
  });
}

/**
 * An empty title or state counts as missing because of `||`, so callers can pass '' to reach a
 * later argument.
 */
export const warning = (
  text: string,
  title = '',
  state = '',
  buttons: readonly DialogButton[] = OK,
  modal = false,
): Dialog => message(undefined, text, title || MESSAGE, state || DialogState.WARNING, buttons, modal);

/**
 * Blocks with a shade unless told otherwise, unlike `warning`. An empty array of buttons is kept,
 * since the default only replaces undefined.
 */
export const error = (
  ofQuestion: string | undefined,
  text: string,
  title = '',
  buttons: readonly DialogButton[] = OK,
  modal = true,
): Dialog => message(ofQuestion, text, title || '{locale|STR_ERROR}', DialogState.ERROR, buttons, modal);

export function question(
  ofQuestion: string,
  text: string,
  yesLabel = '',
  noLabel = '',
  title = '',
  state = '',
  modal = false,
): Dialog {
  // Only the first button is positive, so the Enter key means yes.
  const buttons = [
    { labelFormat: yesLabel || '{locale|STR_YES}', action: Ids.ACTION_OK, positive: true },
    { labelFormat: noLabel || '{locale|STR_NO}', action: Ids.ACTION_CLOSE },
  ];
  return message(ofQuestion, text, title || MESSAGE, state || DialogState.QUESTION, buttons, modal);
}

/** The number of the player's games, and how many of them haven't started. */
export interface GameCounts {
  /**
   * The active counts include the registered games, which is why `exitWarning` subtracts those.
   */
  sngActive: number;
  windfallsActive: number;
  tablesActive: number;
  sngRegistered: number;
  windfallsRegistered: number;
}

/** Warns a player who leaves the client about their running games. */
export function exitWarning(games: GameCounts, type: 'LOGOUT' | 'EXIT' = 'LOGOUT'): Dialog {
  const { tablesActive } = games;
  const sngActive = games.sngActive - games.sngRegistered;
  const windfallsActive = games.windfallsActive - games.windfallsRegistered;
  const isLogout = type === 'LOGOUT';
  const registered = games.sngRegistered + games.windfallsRegistered;
  const action = isLogout ? Ids.ACTION_LOGOUT : Ids.ACTION_CLOSE_LOBBY;
  const kinds = [sngActive > 0 && 'SNG', windfallsActive > 0 && 'WINDFALL', tablesActive > 0 && 'TABLES'];
  const kind = kinds.filter(Boolean).join('_');
  // Tournaments of both sorts share one number, and zeros are dropped. With 2 running SNGs, 1
  // windfall and 3 tables, `kind` is `SNG_WINDFALL_TABLES` and the counts are [3, 3]; with tables
  // alone they are [3]. The clamp keeps a negative difference from reducing the other sort.
  const counts = [Math.max(sngActive, 0) + Math.max(windfallsActive, 0), tablesActive].filter(n => n > 0);

  const lines: string[] = [];
  // `kind` is empty exactly when `counts` is, so `counts[0]` exists here.
  if (kind) lines.push(`{locale|{numString|STR_WARNING_${kind}|${counts[0]}}|${counts.join('|')}}`);
  let buttons: DialogButton[];
  if (registered > 0) {
    lines.push(`{locale|STR_UNREG_AND_${type}${tablesActive > 0 ? '_TABLE' : ''}_WARNING}`);
    // `Lang.lang` looks up its label right now, so the language must be loaded before this call.
    buttons = [
      {
        labelFormat: `{locale|${isLogout ? 'STR_BTN_LOGOUT' : 'STR_LOBBY_MAINMENU_EXIT'}}`,
        action,
        positive: true,
      },
      {
        labelFormat: `{locale|STR_BTN_UNREG_AND_${type}|${registered}}`,
        action: isLogout ? Ids.ACTION_UNREG_AND_LOGOUT : Ids.ACTION_UNREG_AND_EXIT,
        negative: true,
      },
      { labelFormat: Lang.lang('STR_CANCEL'), action: Ids.ACTION_CLOSE },
    ];
  } else {
    lines.push(`{locale|STR_${type}_WARNING}`);
    buttons = [
      { labelFormat: Lang.lang('STR_YES'), action, positive: true },
      { labelFormat: Lang.lang('STR_NO'), action: Ids.ACTION_CLOSE },
    ];
  }
  return message(undefined, lines.join('\n'), MESSAGE, DialogState.WARNING, buttons, true);
}

// The buttons of message dialogs. The start-up also uses them.
import { raisedButton } from '../kit/controls.mjs';

export const messageButtons = {
  buttonDialog: raisedButton(['#43557f', '#2d3c60']),
  buttonDialogAccept: raisedButton(['#f9d272', '#dc9d2e']),
  buttonDialogRemove: raisedButton(['#ff8477', '#e8564b']),
};

/*
 * Opens dialogs and toasts in an InteractionNode that lies over a row of buttons. The keys of
 * SHOWS become the labels, and a tap runs the matching function with the layer. Answers come back
 * as actions of the layer, where one handler refreshes the captcha or hides the dialog. The toasts
 * also appear at the start, without a tap.
 */
import { Button } from '../../src/controls/buttons/Button';
import { SimpleCall } from '../../src/core/events/SimpleCall';
import { InteractionNode } from '../../src/dialogs/layer/InteractionNode';
import type { ActionData } from '../../src/display/objects/ActionSupport';
import { PokerInteraction } from '../../src/net/dialogs/PokerInteraction';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

function captcha(text: string, repeat = false) {
  const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 100 });
  const pen = canvas.getContext('2d')!;
  pen.fillStyle = '#fff';
  pen.fillRect(0, 0, 300, 100);
  pen.fillStyle = '#25334f';
  pen.font = 'italic 64px serif';
  // The turn applies to what is drawn later, so the text is tilted while the background stays
  // straight.
  pen.rotate(-0.08);
  pen.fillText(text, 40, 84);
  return { base64: canvas.toDataURL(), hash: text, repeat };
}

const CAPTCHA = 'DialogCaptcha';

const SHOWS: Record<string, (layer: InteractionNode) => void> = {
  Ask: layer => layer.showDialog(PokerInteraction.question('leave', 'Do you really want to leave the clan?')),
  Captcha: layer => layer.showDialog({ id: CAPTCHA, modal: 0.7, captcha: captcha('k7 pXe') }),
  Timed(layer) {
    const times = { time: 30_000, startTime: 1, currentTime: 1 };
    layer.showDialog({ id: CAPTCHA, modal: 0.7, captcha: captcha('4m Rz9', true), ...times });
  },
  Toasts(layer) {
    layer.showSimpleMessage('info', 'info', 'The tournament lobby is closed', 0, 'close');
    layer.showSimpleMessage('success', 'success', 'You are registered', 12_000, 'close');
    layer.showSimpleMessage('warning', 'warning', 'Waiting for players', -1, 'close');
    layer.showSimpleMessage(
      'error',
      'error',
      'A text that has no room in one line goes on in the next one, too',
      0,
      'close',
    );
    // This is a point on the clock of performance.now, not a duration: 252,000 milliseconds from
    // now, or 4 minutes and 12 seconds.
    const stop = performance.now() + 252_000;
    layer.showTimeMessage(
      'time',
      'time',
      'The break ends in <b>%time%</b>',
      'The break is over',
      stop,
      0,
      'close',
    );
  },
};

export default {
  group: 'controls',
  title: 'Dialogs and toasts',
  async show({ root, width, height }) {
    await loadClient();
    const layer = Object.assign(new InteractionNode(), { theme: 'com', name: 'interaction' });
    Object.entries(SHOWS).forEach(([label, show], index) => {
      const button = Object.assign(new Button(), {
        theme: 'com',
        skin: 'buttonNeutral',
        label,
        action: label,
      });
      button.setSize(156, 96);
      button.setPosition(24 + index * 172, 24);
      button.addEvent(SimpleCall.ACTION, () => show(layer));
      root.addChild(button);
    });
    // The layer must be added last: it then lies over the buttons, and resize finds it as the last
    // child.
    root.addChild(layer).setSize(width, height);
    // A refresh replaces the picture and keeps the dialog open; other actions hide the dialog
    // whose id they bring. The thanks depend on the answer alone, not on which of the two
    // happened.
    layer.addEvent(SimpleCall.ACTION, (_type, _layer, { action, answer, id }: ActionData) => {
      if (action === 'captchaRefresh') layer.updateDialog(CAPTCHA, captcha('b2 Tw5'));
      else layer.hideDialog(String(id));
      if (answer) layer.showSimpleMessage('any', 'success', 'Thank you', 3000, 'close');
    });
    SHOWS['Toasts']!(layer);
  },
  resize({ root, width, height }) {
    root.children.at(-1)!.setSize(width, height);
  },
} satisfies GalleryEntry;

/*
 * Presses the gallery's buttons and reads the page's growing list of heard events, to which a
 * disabled button adds nothing.
 */
import { journey } from './driver/journey';

journey(
  'a player taps and holds buttons, but a touch that the system cancels presses nothing',
  async player => {
    await player.tap('#primaryOff');
    await player.tap('#primaryUp');
    await player.tap('#clamp');
    await player.hold('#clamp', 900);
    await player.see('Heard: primaryUp tap hold');

    // If this press continued, it would become a long press.
    const { x, y, width, height } = (await player.all('#clamp'))[0]!.box;
    // The raw protocol can cancel a touch. The cancel carries no points, because no finger
    // remains.
    const touches = await player.page.context().newCDPSession(player.page);
    const touchPoints = [{ x: x + width / 2, y: y + height / 2 }];
    await touches.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
    await touches.send('Input.dispatchTouchEvent', { type: 'touchCancel', touchPoints: [] });
    // As long as the real hold above, so a surviving press would add a second "hold" before "low".
    await player.page.waitForTimeout(900);
    await player.tap('#low');
    await player.see('Heard: primaryUp tap hold low');
  },
  { gallery: 'kit-buttons', upright: true },
);

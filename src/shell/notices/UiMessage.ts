/*
 * Shows one text hint at the top or bottom edge of a layer. The tooltip is kept for the whole
 * lifetime, but show() builds a new popout controller for each hint, because direction and
 * duration belong to its style. The last placement is remembered, so that place() can be called
 * again after the layer changes size.
 */
import { Label } from '../../controls/labels/Label';
import { ToolTip } from '../../controls/popouts/ToolTip';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PopoutEffect } from '../../display/animation/PopoutEffect';
import { PopoutStyle } from '../../display/animation/PopoutStyle';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { PopoutController } from '../../display/popout/PopoutController';
import { ToolTipItemType } from '../../display/popout/ToolTipItem';
import { Resolution } from '../../display/stage/Resolution';

const STYLE = 'uiNotification';

interface Place {
  /** "top" means that the hint moves up from the bottom edge. */
  readonly direction: string;
  /**
   * "center", "left" or "right"; other values put the hint at x = 0.
   */
  readonly align: string;
  readonly offset: number;
}

/** Hint that points at a part of the browser, just outside the client. */
export class UiMessage {
  private readonly _toolTip = Object.assign(new ToolTip(), {
    skin: STYLE,
    style: STYLE,
    format: `${STYLE}Text`,
  });
  private _popout: PopoutController | undefined;
  private _place: Place = { direction: '', align: '', offset: 0 };

  constructor(private readonly _layer: InteractiveContainer & { readonly theme: string }) {}

  show(message: string, place: Place, time: number, textClass: unknown = Label): void {
    const toolTip = this._toolTip;
    const style = {
      direction: `${place.direction}|pointSide`,
      show: PopoutEffect.SLIDE,
      hide: PopoutEffect.FADE,
    };
    // The old controller must let go of the shared tooltip before a new one takes it over.
    this._popout?.destructor();
    const popout = (this._popout = new PopoutController(
      toolTip,
      new PopoutStyle({ ...style, autoHide: Math.max(time, 0) }),
    ));
    popout.addEvent(SimpleCall.HIDE, () => popout.hide());
    popout.addEvent(SimpleCall.CLOSED, () => toolTip.parent?.removeChild(toolTip));
    this._place = place;
    // Sets the anchor before the popout opens; nothing is drawn yet.
    this.place();
    toolTip.theme = this._layer.theme;
    this._layer.addChild(toolTip);
    toolTip.prepare([
      {
        type: ToolTipItemType.EMOTION_TEXT,
        create: textClass,
        textStyle: 'info',
        labelFormat: message,
        useSkins: true,
      },
    ]);
    popout.show();
  }

  place(): void {
    const { direction, align, offset } = this._place;
    const { width, height } = this._layer;
    // Converts page pixels to layer units. With a layer 800 wide, innerWidth 400 and a scale of 1,
    // an offset of 40 becomes 80: x is 80 for "left", 720 for "right" and 480 for "center".
    const shift = offset * (width / innerWidth) * Resolution.constrainScale;
    const x = { center: width / 2 + shift, left: shift, right: width - shift }[align] ?? 0;
    const onEdge = direction === 'top' || direction === 'bottom';
    // The anchor is a point without size. Direction "top" puts it on the bottom edge, from where
    // the hint rises.
    this._popout?.setAround({
      x: onEdge ? Math.round(x) : 0,
      y: direction === 'top' ? height : 0,
      width: 0,
      height: 0,
    });
    this._popout?.setArea({ x: 0, y: 0, width, height });
    // Moves a hint that is already visible, as after a resize.
    if (this._popout?.opened) this._popout.draw();
  }

  destructor(): void {
    this._popout?.destructor();
    this._toolTip.destructor();
  }
}

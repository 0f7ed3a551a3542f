/*
 * Watches the stage while an editor has the focus and decides which presses end it. QVTextEditor
 * calls start when it gains the focus and stop when it loses it. A press on the owning input or on
 * a holder that names it gives the focus back, and any other press removes it at once or at the
 * following click.
 */
import type { Container } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import './inputMarkers';

interface Editor extends Container {
  readonly unfocusEvent: string;
  focus(fromTab: boolean, callEvent: boolean): void;
  unfocus(): void;
}

/** Removes the focus from an editor when the player presses outside it or rotates the device. */
export class OutsidePresses {
  /**
   * Also holds the click listener that onDown adds later, so one clear in stop removes everything.
   */
  private readonly _listening = new Subscriptions(this);

  constructor(private readonly _editor: Editor) {}

  start(): void {
    this._listening.on(Resolution.stage, {
      [MouseCall.DOWN]: this.onDown,
      [ResolutionCall.ORIENTATION]: this.onOrientation,
    });
    if (!AppInfo.handheld) return;
    this._listening.on(Resolution.stage, {
      [ResolutionCall.FULL_SCREEN]: this.onOrientation,
      [ResolutionCall.REAL_ORIENTATION]: this.onOrientation,
    });
  }

  stop(): void {
    this._listening.clear();
  }

  private onDown(_type: string, _stage: unknown, { subTargets }: ClickData): void {
    const editor = this._editor;
    // An editor outside any marked input stands for itself.
    const owner = owningInput(editor) ?? editor;
    const keeps = (target: unknown) =>
      target === owner || !!Interfaces.cast(target, 'IInputFocusHolder')?.inputs?.includes(owner.name);
    // Focusing again without an event returns the keyboard to the page's input. QVTextEditor
    // leaves the selection alone in this case, because it is already focused.
    if (subTargets.some(keeps)) editor.focus(false, false);
    else if (editor.unfocusEvent !== MouseCall.CLICK) this.unfocus('mouse down');
    else this._listening.on(Resolution.stage, { [MouseCall.CLICK]: this.onClick });
  }

  private onClick(): void {
    this.unfocus('mouse click');
  }

  private onOrientation(): void {
    this.unfocus('orientation');
  }

  /**
   * Doesn't stop the listening itself. The editor's own unfocus does that.
   */
  private unfocus(reason: string): void {
    QVLog.info(`[input] Editor unfocus ## on ${reason}`, this._editor);
    this._editor.unfocus();
  }
}

/**
 * Climbs the parents and returns the nearest marked input, or undefined at the top.
 */
function owningInput({ parent }: Container): { readonly name: string } | undefined {
  if (!parent) return undefined;
  return Interfaces.cast(parent, 'ITextInput') ?? owningInput(parent);
}

import { TButton } from '../../controls/buttons/TButton';
import { Label } from '../../controls/labels/Label';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import type { ActionData } from '../../display/objects/ActionSupport';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { IDialogHeader } from './IDialogHeader';

/** Title and close button of a dialog. The tree layout of its style sets their positions. */
export class DialogHeader extends ComplexQVComponent implements IDialogHeader {
  readonly title = Object.assign(new Label(), {
    format: 'dialogHeaderText.text',
    vAlign: Direction.CENTER,
    clickable: false,
  });
  readonly buttonClose = Object.assign(new TButton(), {
    name: 'buttonClose',
    style: 'dialogIcon',
    skin: 'dialogClose',
    icon: 'dialogCloseIcon',
    action: 'close',
  });

  /** The dialog sets these, but this header doesn't show them. */
  state = '';
  focused = false;
  minimize = false;
  maximize = false;
  minimizable = false;
  maximizable = false;

  constructor() {
    super();
    this.buttonClose.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    this.addChild(this.title, this.buttonClose);
  }

  /** False, because the title must let the player drag the window. */
  override get lockInteraction(): boolean {
    return false;
  }

  override configurate(): void {
    super.configurate();
    this.drawLayout();
  }

  /** A label template. */
  override get label(): string {
    return this.title.labelFormat;
  }

  override set label(value: string) {
    this.title.labelFormat = value;
  }

  /** Action of the close button. */
  get action(): string {
    return this.buttonClose.action;
  }

  set action(value: string) {
    this.buttonClose.action = value;
  }

  get closeable(): boolean {
    return this.buttonClose.visible;
  }

  set closeable(value: boolean) {
    this.buttonClose.visible = value;
  }

  private eventListenerAction(type: string, _button: TButton, data: ActionData): void {
    this.callEvent(type, data);
  }
}

Interfaces.mark(DialogHeader, 'IDialogHeader', 'IActionElement');

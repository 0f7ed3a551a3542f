import { TButton } from '../../controls/buttons/TButton';
import { Label } from '../../controls/labels/Label';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import type { ActionData } from '../../display/objects/ActionSupport';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { IDialogHeader } from './IDialogHeader';

/** The title of a dialog and its close button; the tree layout of its style places them. */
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

  /** The dialog tells these; this header shows nothing of them. */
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

  /** A window is dragged by its title. */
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

  /** What the close button raises. */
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

import { BuilderQVComponent } from '../framework/components/BuilderQVComponent';
import type { IApplication, ISystemScreen } from '../shell/pages/IApplication';

// PLACEHOLDER: replaced by the real side menu.
export class SystemScreen extends BuilderQVComponent implements ISystemScreen {
  application!: IApplication;
  readonly opened = false;
  show(): void {}
  hide(): void {}
  handleInternalLink(): boolean {
    return false;
  }
}

import { MobilePages } from '../../shell/pages/MobilePages';
import { PokerMobilePage } from '../../shell/pages/PokerMobilePage';

// PLACEHOLDER: replaced by the real page.
export class LoginPage extends PokerMobilePage {
  get id(): string {
    return MobilePages.LOGIN;
  }

  protected override build(): void {}

  protected override recreateLayout(): void {}
}

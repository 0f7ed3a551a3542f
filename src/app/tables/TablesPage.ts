import { MobilePages } from '../../shell/pages/MobilePages';
import { PokerMobilePage } from '../../shell/pages/PokerMobilePage';

// PLACEHOLDER: replaced by the real page.
export class TablesPage extends PokerMobilePage {
  get id(): string {
    return MobilePages.TABLES;
  }

  protected override build(): void {}

  protected override recreateLayout(): void {}
}

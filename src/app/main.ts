import { classes } from './classes';
import { PokerClientMobile } from './startup/PokerClientMobile';

/** The client with all classes that its configuration can use. */
class Main extends PokerClientMobile {
  protected getBuilderLinks() {
    return { ...classes };
  }
}

/** The constructor defines `launchApp`, which the page calls. */
export const main = new Main();

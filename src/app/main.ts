import { classes } from './classes';
import { PokerClientMobile } from './startup/PokerClientMobile';

/** The client with every class that its configuration names. */
class Main extends PokerClientMobile {
  protected getBuilderLinks() {
    return { ...classes };
  }
}

/** Making it defines `launchApp`, which the page calls. */
export const main = new Main();

import { SystemSubScreen } from '../SystemSubScreen';

/** The look of the tables. All that it shows and stores comes from the setting elements of its build. */
export class SubScreenThemes extends SystemSubScreen {}

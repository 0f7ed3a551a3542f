import { SystemSubScreen } from '../SystemSubScreen';

/** Settings for the look of the tables. The setting elements of its build do all the work. */
export class SubScreenThemes extends SystemSubScreen {}

import { MobileCard } from './MobileCard';

/** What configurations make by name. */
export const cardClasses = { MobileCard };

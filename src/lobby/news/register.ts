import { LogoNewsMobile } from './LogoNewsMobile';
import { NewsMobile } from './NewsMobile';
import { WelcomeNewsScreen } from './WelcomeNewsScreen';

/** What configurations make by name. */
export const newsClasses = { LogoNewsMobile, NewsMobile, WelcomeNewsScreen };

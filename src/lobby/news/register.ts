import { LogoNewsMobile } from './LogoNewsMobile';
import { NewsMobile } from './NewsMobile';
import { WelcomeNewsScreen } from './WelcomeNewsScreen';

/** Classes that configurations create by name. */
export const newsClasses = { LogoNewsMobile, NewsMobile, WelcomeNewsScreen };

import { MobileScreens } from '../shell/pages/MobileScreens';
import type { ScreenClass } from '../shell/pages/ScreensMap';
import { LoginAuthScreen } from './login/LoginAuthScreen';
import { LoginChangePasswordScreen } from './login/LoginChangePasswordScreen';
import { LoginNickScreen } from './login/LoginNickScreen';
import { LoginSmsScreen } from './login/LoginSmsScreen';
import { UpdateScreen } from './login/UpdateScreen';

/** Every screen, by the id under which pages and other screens open it. */
export const screens: Partial<Record<MobileScreens, ScreenClass>> = {
  [MobileScreens.LOGIN_AUTH]: LoginAuthScreen,
  [MobileScreens.LOGIN_SMS]: LoginSmsScreen,
  [MobileScreens.LOGIN_NICK]: LoginNickScreen,
  [MobileScreens.LOGIN_CHANGE_PASSWORD]: LoginChangePasswordScreen,
  [MobileScreens.LOGIN_UPDATE]: UpdateScreen,
};

import { ClampClickMixin } from './ClampClickMixin';

/** The dynamic mixin "ClampClick" as the builder applies it to a component's class and description. */
export const MixModsClampClick = {
  requiries: ['MouseStateMixin'],
  modify: ClampClickMixin,
  params: ['<clampAction type="string" property="true"/>', '<clampTime type="number" property="true"/>'],
};

import { ClampClickMixin } from './ClampClickMixin';

/** Definition of the dynamic mixin "ClampClick" for the builder. */
export const MixModsClampClick = {
  requiries: ['MouseStateMixin'],
  modify: ClampClickMixin,
  params: ['<clampAction type="string" property="true"/>', '<clampTime type="number" property="true"/>'],
};

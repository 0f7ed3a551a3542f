/**
 * Parts of a skin object's name: "instance.theme@skin:state", or "server." followed by the id of a resource.
 */
export interface SkinId {
  root: string;
  /** Everything after the first point. */
  value: string;
  theme: string;
  skin: string | undefined;
  state?: string | undefined;
}

/** What the name of a skin object says: "instance.theme@skin:state" or "server." and the id of a resource. */
export interface SkinId {
  root: string;
  /** All behind the first point. */
  value: string;
  theme: string;
  skin: string | undefined;
  state?: string | undefined;
}

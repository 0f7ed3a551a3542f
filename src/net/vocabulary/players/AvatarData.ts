/** The avatars that the operator gives to players without one. */
export const SystemAvatarType = { ANONYMOUS: 'ANONYMOUS', NO_AVATAR: 'NO_AVATAR' } as const;

export interface AvatarFields {
  id?: string;
  imageId?: string;
  group?: string;
  selected?: boolean;
  status?: string;
}

/** One avatar, with whatever fields the server has sent for it. */
export class AvatarData {
  static readonly GROUP_CUSTOM = 'Custom';

  id = '';
  /** The picture in the server's storage. */
  imageId = '';
  group = '';
  /** One of the player's own uploads. */
  custom = false;
  selected = false;
  status = '';
  /** A picture of this device that waits for its upload, as a data address. */
  localData: string | undefined;

  constructor(fields: AvatarFields = {}) {
    this.apply(fields);
  }

  /** Answers whether anything changed. */
  apply(fields: AvatarFields): boolean {
    const own = this as Record<string, unknown>;
    const custom = (fields.group ?? this.group) === AvatarData.GROUP_CUSTOM;
    const changes = Object.entries({ ...fields, custom }).filter(
      // oxlint-disable-next-line eqeqeq
      ([name, value]) => value !== undefined && !(name in AvatarData.prototype) && own[name] != value,
    );
    for (const [name, value] of changes) own[name] = value;
    return changes.length > 0;
  }
}

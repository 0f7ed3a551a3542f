/** The operator's avatars for players who have none. */
export const SystemAvatarType = { ANONYMOUS: 'ANONYMOUS', NO_AVATAR: 'NO_AVATAR' } as const;

export interface AvatarFields {
  id?: string;
  imageId?: string;
  group?: string;
  selected?: boolean;
  status?: string;
}

/** An avatar with the fields that the server has sent. */
export class AvatarData {
  static readonly GROUP_CUSTOM = 'Custom';

  id = '';
  /** The id of the picture in the server's storage. */
  imageId = '';
  group = '';
  /** True if the player uploaded the picture. */
  custom = false;
  selected = false;
  status = '';
  /** A picture from this device that hasn't been uploaded yet, as a data address. */
  localData: string | undefined;

  constructor(fields: AvatarFields = {}) {
    this.apply(fields);
  }

  /** Updates the fields. Returns true if a value has changed. */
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

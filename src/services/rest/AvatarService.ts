/*
 * Lists, uploads, selects and unselects avatars through the profile service. The methods share
 * `call`, which adds the caller's headers and the error texts and hands the request to
 * `callService`. Reads accept an etag for a conditional request, while changes carry a request id
 * in the query.
 */
import type { AvatarFields } from '../../net/vocabulary/players/AvatarData';
import { callService, type RestRequest } from './callService';
import { ProfileRestConfig } from './ProfileRestConfig';

/** The client's target and version. */
type Caller = [client?: string, clientVersion?: string];

/**
 * 304 isn't a success for `callService`: a read with a matching etag rejects, so the caller must
 * catch that and use the copy it already has.
 */
const errors = {
  304: 'Response has not changed since value in If-None-Match header',
  400: 'Invalid parameter',
  409: 'Business error, e.g. userUid not found, error code=AVATAR_NOT_FOUND',
  413: 'avatar too large',
  500: 'Unexpected error',
};

/**
 * Absent headers are dropped later by `callService`, so methods without an etag need no special
 * case.
 */
const call = <T = AvatarFields>([client, version]: Caller, request: RestRequest, etag?: string) =>
  callService<T>(ProfileRestConfig, {
    ...request,
    headers: { 'x-client': client, 'x-client-version': version, 'If-None-Match': etag },
    errors,
  });

/** The avatar calls of the profile service. */
export const AvatarService = {
  listAvatars: (caller: Caller, etag?: string) =>
    call<{ avatars?: AvatarFields[] }>(caller, { method: 'GET', url: '/avatars' }, etag),
  // The empty caller leaves both client headers undefined, so neither is sent.
  listSystemAvatars: (etag?: string) =>
    call<{ avatars?: AvatarFields[] }>([], { method: 'GET', url: '/avatars/system' }, etag),
  getAvatar: (caller: Caller, id: string, etag?: string) =>
    call(caller, { method: 'GET', url: '/avatars/{id}', path: { id } }, etag),
  // The type includes undefined because a 204 answer decodes to it.
  getSelectedAvatar: (caller: Caller, etag?: string) =>
    call<AvatarFields | undefined>(caller, { method: 'GET', url: '/avatars/selected' }, etag),
  addAvatar: (caller: Caller, requestId: string, file: Blob) =>
    call(caller, { method: 'POST', url: '/avatars', query: { requestId }, formData: { file } }),
  setSelectedAvatar: (caller: Caller, requestId: string, avatarId: string) =>
    call(caller, { method: 'POST', url: '/avatars/selected', query: { requestId }, body: { avatarId } }),
  unselectUserAvatar: (caller: Caller, requestId: string) =>
    call<void>(caller, { method: 'DELETE', url: '/avatars/selected', query: { requestId } }),
};

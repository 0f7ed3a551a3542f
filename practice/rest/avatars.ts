/*
 * Lets a player list, upload, select and remove profile pictures. The choice is made from the
 * shared AVATARS and the ids in the account's own pictures list, while the account's avatar field
 * holds the selected id, or an empty string for none. An upload only extends the list; selecting
 * is a separate request, which also informs the tables.
 */
import type { Account } from '../accounts/Account';
import { AVATARS, SYSTEM_AVATARS } from '../lobby/content';
import { businessError, type Call, readFile, readJson, type Routes, WebError } from '../web/http';
import { sessionOf } from './auth';

const PATH = '/rest/public/profile/avatars';
const LARGEST = 8 * 1024 * 1024;

const avatar = ({ avatar: selected, pictures }: Account, id: string) => ({
  id,
  imageId: id,
  group: pictures.includes(id) ? 'Custom' : 'System',
  status: 'APPROVED',
  selected: id === selected,
});

const all = ({ pictures }: Account): string[] => [...pictures, ...AVATARS];

/**
 * Accepts only ids from the caller's own list, so a player can't select or look up an upload that
 * belongs to someone else.
 */
const find = (call: Call, id: string) => {
  const { account } = sessionOf(call);
  if (!all(account).includes(id)) throw businessError('AVATAR_NOT_FOUND');
  return account;
};

/** Changes a player's picture, also at tables. An empty id removes it. */
function wear({ world }: Call, account: Account, id: string): void {
  account.avatar = id;
  // Tournaments keep their own tables, so both lists are needed to reach every place where the
  // player may be seated.
  const tables = [...world.tables, ...world.tournaments.flatMap(tournament => tournament.tables)];
  for (const table of tables) table.tellProfile(account);
}

/** Routes for player pictures. */
export const AVATAR_ROUTES: Routes = {
  [`GET ${PATH}`]: call => {
    const { account } = sessionOf(call);
    return { body: { avatars: all(account).map(id => avatar(account, id)) } };
  },
  [`POST ${PATH}`]: async call => {
    const { account } = sessionOf(call);
    const file = await readFile(call, 'file');
    if (file.length > LARGEST) throw new WebError(413);
    // Any failure to store the file becomes status 400, and the account's list stays unchanged
    // because the push comes after this.
    const id = await call.world.storage.add(file).catch(() => {
      throw new WebError(400);
    });
    account.pictures.push(id);
    return { body: avatar(account, id) };
  },
  [`GET ${PATH}/system`]: () => ({ body: { avatars: SYSTEM_AVATARS } }),
  [`GET ${PATH}/selected`]: call => {
    const { account } = sessionOf(call);
    return { body: account.avatar ? avatar(account, account.avatar) : {} };
  },
  [`POST ${PATH}/selected`]: async call => {
    const { avatarId } = await readJson(call);
    const id = typeof avatarId === 'string' ? avatarId : '';
    const account = find(call, id);
    wear(call, account, id);
    return { body: avatar(account, id) };
  },
  [`DELETE ${PATH}/selected`]: call => {
    wear(call, sessionOf(call).account, '');
    return { status: 204 };
  },
  [`GET ${PATH}/*`]: (call, id = '') => ({ body: avatar(find(call, id), id) }),
};

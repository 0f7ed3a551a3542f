// A table id is the server's id of the table. If the player can have several entries, "@" and the entry's id follow.

export const withEntry = (id: string, entryId: string | undefined): string =>
  entryId ? `${id}@${entryId}` : id;

export const baseId = (tableId: string): string => tableId.split('@', 1)[0]!;

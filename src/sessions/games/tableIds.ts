// A table id is the server's id of the table, then "@" and the id of the player's entry where there can be several.

export const withEntry = (id: string, entryId: string | undefined): string =>
  entryId ? `${id}@${entryId}` : id;

export const baseId = (tableId: string): string => tableId.split('@', 1)[0]!;

/*
 * Shows three lists side by side, or one below the other when the scene is taller than wide. Each
 * list gets its settings and rows first, and a common loop then gives it a theme, a size and a
 * place. The entry returns a function that destroys the lists.
 */
import { AutosizeList } from '../../src/controls/lists/AutosizeList';
import { List } from '../../src/controls/lists/List';
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

const STARS = ['Andromeda', 'Vega', 'Cygnus', 'Lyra', 'Orion'];

/**
 * The rows are made once, when the module loads. Row 3 is 'Cygnus 3' and is disabled, and so is
 * every seventh row after it.
 */
const tables = Array.from({ length: 100_000 }, (_, i) => ({
  label: `${STARS[i % STARS.length]} ${i + 1}`,
  ...(i % 7 === 2 && { enabled: false }),
}));

const games = ["Hold'em", 'Omaha', 'Draw', 'Stud'].map(label => ({ label }));

const places = Array.from({ length: 40 }, (_, i) => ({
  left: i + 1,
  mid: i % 4 === 1 ? 'a_player_whose_name_is_far_too_long_for_any_line_of_a_list' : `player_${i}`,
  right: (40 - i) * 125,
}));

/** A list with 100,000 rows, lists for single and multiple selection, and lines with several fields. */
export default {
  group: 'controls',
  title: 'Lists',
  async show({ root, width, height }) {
    await loadClient();
    const rows = Object.assign(new List(), {
      name: 'rows',
      style: 'rows',
      cellSkin: 'row',
      selectable: true,
    });
    rows.dataProvider = new ArrayCollection(tables);
    // The selection is set after the rows, because an index means nothing without them. Index 1 is
    // an enabled row.
    rows.selectedIndex = 1;
    const choice = Object.assign(new List(), {
      name: 'choice',
      skin: 'list',
      cellSkin: 'listCell',
      selectable: true,
    });
    Object.assign(choice, {
      cellIcon: 'comboBoxListCellIcon',
      multiSelect: true,
      minSelected: 1,
      maxSelected: 2,
    });
    choice.dataProvider = new ArrayCollection(games);
    // One selected row meets the minimum of 1 from the start.
    choice.selectedIndices = [0];
    const fields = Object.assign(new AutosizeList(), {
      name: 'fields',
      style: 'fields',
      dataField: 'left|mid|right',
    });
    Object.assign(fields, { skin: 'list', cellSkin: 'listCell', separatorSkin: 'separator' });
    fields.dataProvider = new ArrayCollection(places);

    const lists = [rows, choice, fields];
    const upright = height > width;
    // These are the sizes of a cell, including a gap of 24. A scene of 800 by 1240 gives cells of
    // 776 by about 405.3, so the lists are 752 by 381 and start at 24, 429 and 835.
    const [across, down] = upright ? [width - 24, (height - 24) / 3] : [(width - 24) / 3, height - 24];
    lists.forEach((list, index) => {
      list.theme = 'com';
      list.setSize(Math.floor(across) - 24, Math.floor(down) - 24);
      list.setPosition(
        Math.round(24 + (upright ? 0 : index * across)),
        Math.round(24 + (upright ? index * down : 0)),
      );
      root.addChild(list);
    });
    return () => lists.forEach(list => list.destructor());
  },
} satisfies GalleryEntry;

/*
 * Places a combo box and a dialog layer in the scene and publishes three functions on window, each
 * of which opens a component and closes it again before its promise resolves. The box and the
 * layer are reused between calls, while the list is built and destroyed in each call. Waiting is
 * done by checking a condition frame by frame. Calls should follow one another, because they share
 * the scene.
 */
import { ComboBox } from '../../src/controls/popouts/ComboBox';
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import { InteractionNode } from '../../src/dialogs/layer/InteractionNode';
import { PokerInteraction } from '../../src/net/dialogs/PokerInteraction';
import { showDescribed } from '../described';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

/**
 * This adds a type and no value: window.openings is undefined until the entry has been shown.
 */
declare global {
  interface Window {
    /** Functions that open a component and close it again. */
    openings: Record<'dialog' | 'comboBox' | 'list', () => Promise<void>>;
  }
}

const PATIENCE = 600;

const frame = () => new Promise(requestAnimationFrame);

/**
 * The condition is checked after a frame, so at least one frame passes even if it already holds.
 * The limit of 600 frames is ten seconds at 60 frames per second.
 */
async function until(done: () => boolean): Promise<void> {
  for (let frames = 0; frames < PATIENCE; frames++) {
    await frame();
    if (done()) return;
  }
  // A function in a template string becomes its source text, so the message shows which condition
  // failed.
  throw new Error(`Timed out while waiting for ${done}`);
}

/** Components that players open and close often. The benchmark uses them to find memory leaks. */
export default {
  group: 'controls',
  title: 'Opening and closing',
  async show(scene) {
    await loadClient();
    const rows = new ArrayCollection(
      Array.from({ length: 8 }, (_, i) => ({
        label: `Table ${i}`,
        title: `Table ${i}`,
        note: 'Omaha',
        value: '$1',
      })),
    );
    const box = Object.assign(new ComboBox(), {
      theme: 'com',
      skin: 'comboBox',
      icon: 'comboBoxIcon',
      x: 24,
      y: 24,
    });
    box.dataProvider = rows;
    scene.root.addChild(box).setSize(328, 80);
    const layer = scene.root.addChild(Object.assign(new InteractionNode(), { theme: 'com' }));
    layer.setSize(scene.width, scene.height);
    const shown = () => layer.children.some(child => 'opened' in child && child.visible);
    window.openings = {
      async dialog() {
        const question = PokerInteraction.question('leave', 'Do you really want to leave the clan?');
        layer.showDialog(question);
        await until(shown);
        layer.hideDialogs();
        // Waiting for the dialog to disappear lets the next call start with an empty layer.
        await until(() => !shown());
      },
      async comboBox() {
        await box.showPopout(true);
        await until(() => box.opened);
        box.hidePopout(true);
        await until(() => !box.opened);
      },
      async list() {
        const [list] = showDescribed(scene, [['stack', { rows, minWidth: 672 }, 960]]);
        await frame();
        list!.removeFromParent();
        list!.destructor();
        await frame();
      },
    };
  },
} satisfies GalleryEntry;

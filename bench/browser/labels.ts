/*
 * Compares the program's text fields with the two text classes of PixiJS when 1000 labels change
 * at once. Our fields are drawn by the stage, and the others by a separate renderer of the same
 * size. Each call writes a new text to each label and then draws one frame, so layout, glyphs and
 * drawing are all in the time.
 */
import { BitmapText, Container, Text } from 'pixi.js';
import { AppInfo } from '../../src/core/environment/AppInfo';
import { CoreClientType } from '../../src/core/environment/CoreClientType';
import { QVTicker } from '../../src/core/time/QVTicker';
import { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { createRenderer } from '../../src/display/renderer/createRenderer';
import { CanvasStage } from '../../src/display/stage/CanvasStage';
import { Resolution } from '../../src/display/stage/Resolution';
import { HTMLTextField } from '../../src/text/field/HTMLTextField';
import type { BenchRow } from '../measure';

const LABELS = 1000;
const WIDTH = 1200;
const HEIGHT = 720;
const SIZE = 20;

/**
 * Fills a grid of 20 columns. The last label, 999, is at 19 * 60 = 1140 and 49 * 14 = 686, so all
 * labels start inside the surface of 1200 by 720.
 */
const place = (index: number) => [(index % 20) * 60, Math.floor(index / 20) * 14] as const;

/** Texts of changing length, like the pots and stacks in a busy lobby. */
const textOf = (index: number, step: number) => `$${(index * 7919 + step * 104729) % 99991}`;

/** Sets new texts on all visible labels and draws them. */
export async function setup(): Promise<readonly BenchRow[]> {
  AppInfo.construct(CoreClientType.MOBILE, 'bench', 'Bench');
  const stage = await CanvasStage.create(0, ['main']);
  Resolution.construct(stage);
  // Takes the stage off the ticker, so that a frame is drawn only when a row asks for it and none
  // is added to the time of the other side.
  QVTicker.instance.removeEvent('frame', Resolution.render, Resolution);
  Resolution.render();
  stage.setViewport(WIDTH, HEIGHT, WIDTH, HEIGHT);
  const root = new InteractiveContainer();
  const fields = Array.from({ length: LABELS }, (_, index) => {
    const field = new HTMLTextField();
    field.fontName = 'sans-serif';
    field.fontSize = SIZE;
    field.isAutoSize = true;
    field.setPosition(...place(index));
    root.addChild(field);
    return field;
  });
  stage.addElement(root);

  const renderer = (await createRenderer({ width: WIDTH, height: HEIGHT }))!;
  const theirs = [Text, BitmapText].map(Label => {
    const container = new Container();
    const labels = Array.from({ length: LABELS }, (_, index) => {
      const label = new Label({
        text: '',
        style: { fontFamily: 'sans-serif', fontSize: SIZE, fill: 0xffffff },
      });
      label.position.set(...place(index));
      container.addChild(label);
      return label;
    });
    return { container, labels };
  });

  // All sides share this counter, and it goes up before each use, so a label gets a different text
  // in each call. Label 0 shows $4738 at step 1 and $9476 at step 2. An unchanged text could be
  // skipped and would look too fast.
  let step = 0;
  const ours = () => {
    step++;
    fields.forEach((field, index) => (field.label = textOf(index, step)));
    Resolution.render();
  };
  // `kind` is the index in the list above: 0 is `Text` with limit 1, and 1 is `BitmapText` with
  // limit 1.5. Both rows use the same `ours`.
  return theirs.map(({ container, labels }, kind) => ({
    name: `new texts for ${LABELS} labels, against ${kind ? 'BitmapText' : 'Text'}`,
    limit: kind ? 1.5 : 1,
    ours,
    theirs() {
      step++;
      labels.forEach((label, index) => (label.text = textOf(index, step)));
      renderer.render({ container });
    },
  }));
}

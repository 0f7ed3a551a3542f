/*
 * Builds a repeatable scene for list tests: rows, a stage, replaced skins and a clock that moves
 * only on request. useScene registers its own hooks, so it is called while tests are being
 * collected, not inside a test. The returned object stays the same for all tests, but its stage is
 * replaced before each one. A test usually puts a component on the stage, sends pointer events and
 * calls wait to let timers, tweens and the stage catch up.
 */
import { gsap } from 'gsap';
import { afterEach, beforeEach, vi } from 'vitest';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { XPath } from '../../core/xml/XPath';
import { BackList } from '../../display/input/BackList';
import { FocusList } from '../../display/input/FocusList';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { SkinObject } from '../../display/skins/SkinObject';
import { Resolution } from '../../display/stage/Resolution';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { useTestStage } from '../../framework/components/testStage';
import { HTMLTextField } from '../../text/field/HTMLTextField';
import { TestStrategy } from '../../text/field/testFields';

const STATES =
  'text up over down disabled selectedUp selectedOver selectedDown selectedDisabled red redSelected';
const FORMATS = STATES.split(' ').map(id => `<format id="${id}" size="16"/>`);

export const numbered = (length: number) => Array.from({ length }, (_, i) => ({ label: `row ${i}` }));

export const provider = (length: number) => new ArrayCollection(numbered(length));

/**
 * Prepares a touch client for each test. It has the given control styles, all skins that begin with "cell",
 * the text style "cellText", and a clock that the test controls.
 */
export function useScene(styles: string) {
  // Undefined until the first beforeEach has run, so only tests and later hooks can use it.
  const scene = {
    stage: undefined as unknown as ReturnType<typeof useTestStage>,
    put<T extends InteractiveContainer>(component: T, settings: Partial<T> = {}): T {
      // The settings are assigned before the component joins the stage, and they can override the
      // default theme, which is the one that the styles below are registered for.
      return scene.stage.addChild(Object.assign(component, { theme: 'com' }, settings));
    },
    /** Runs timers and tweens for this time, frame by frame. */
    wait(milliseconds: number): void {
      // The last step takes the remainder: 40 ms runs as 16, 16 and 8. In each step timers run
      // before tweens, and GSAP counts in seconds.
      for (let left = milliseconds; left > 0; left -= 16) {
        vi.advanceTimersByTime(Math.min(left, 16));
        gsap.updateRoot(gsap.globalTimeline.time() + Math.min(left, 16) / 1000);
      }
      scene.stage.pass();
    },
    pointer(target: InteractiveContainer, type: string, stageY = 0, more = {}): void {
      // Members of `more` come last, so they can replace the defaults, for example stageX.
      target.callEvent(type, { stageX: 10, stageY, currentTarget: target, stopPropagation() {}, ...more });
    },
  };
  beforeEach(() => {
    vi.useFakeTimers();
    // Stops GSAP from following its own ticker, so tweens advance only in wait.
    gsap.ticker.remove(gsap.updateRoot);
    Object.assign(AppInfo, { mobile: true, desktop: false });
    // Accepts "cell", "cell_up" and "cellIcon", but not "cellar".
    vi.spyOn(SkinsManager, 'hasSource').mockImplementation((_theme, skin) =>
      /^cell(_\w+|[A-Z]\w*)?$/.test(skin),
    );
    vi.spyOn(SkinsManager, 'getSkin').mockImplementation(
      (_theme, name) =>
        Object.assign(new InteractiveContainer(), { name, valid: true }) as unknown as SkinObject,
    );
    vi.spyOn(SkinsManager, 'storeSkin').mockImplementation(skin => skin?.removeFromParent());
    // The stage first draws remains of the last test, which also needs the skins.
    scene.stage = useTestStage();
    vi.spyOn(console, 'debug').mockReturnValue();
    vi.spyOn(Resolution, 'back', 'get').mockReturnValue(new BackList());
    // The new focus list takes the stage, so the stage must exist by now.
    vi.spyOn(Resolution, 'focus', 'get').mockReturnValue(new FocusList(scene.stage));
    HTMLTextField.RENDER_STRATEGIES.set('mixed', new TestStrategy());
    ControlsConfigurator.initialize('com', XPath.XMLStringToJSON(`<styles>${styles}</styles>`)!, {});
    QVStyleSheet.initialize(
      'com',
      XPath.XMLStringToJSON(`<formats><style id="cellText">${FORMATS.join('')}</style></formats>`),
    );
  });
  afterEach(() => {
    // Removes unfinished tweens, which would otherwise run on in the next test.
    gsap.globalTimeline.clear();
    vi.useRealTimers();
    vi.restoreAllMocks();
  });
  return scene;
}

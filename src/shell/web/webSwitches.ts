// Movements of a web page's frame and of the canvases around it. Lengths are in page pixels.
import { gsap } from 'gsap';
import { WebViewSwitch } from './WebViewRecord';

/**
 * Durations are in seconds, as gsap expects.
 */
export const TIME_TO_SWITCH = 0.6;
export const TIME_TO_SLIDE = 0.22;
export const TIME_TO_FADE = 0.26;

const SIDEWAYS = { duration: TIME_TO_SWITCH, ease: 'power2.inOut' };
/**
 * 1 means that the new content comes from the right, -1 from the left. Animations without an entry
 * don't move sideways.
 */
const SIDES: Partial<Record<WebViewSwitch, number>> = { front: 1, manual: 1, back: -1 };

/**
 * An eighth of the shorter side: 800 by 400 gives 50.
 */
const slideOffset = (main: HTMLElement) => Math.round(Math.min(main.offsetWidth, main.offsetHeight) / 8);

/** Moves elements to the start of their opening animation. */
export function placeToOpen(coming: HTMLElement[], main: HTMLElement, animation: WebViewSwitch): void {
  const side = SIDES[animation] ?? 0;
  // With a width of 800, "front" starts at left 800 and "back" at -800, both opaque; "manual"
  // starts at 800 but transparent.
  gsap.set(coming, {
    left: side * coming[0]!.offsetWidth,
    top: animation === WebViewSwitch.SLIDE ? slideOffset(main) : 0,
    opacity: side && animation !== WebViewSwitch.MANUAL ? 1 : 0,
  });
}

/**
 * Expects elements that `placeToOpen` has placed, since the tweens name only end values. The
 * position 0 makes both sides move together.
 */
export function opening(
  coming: HTMLElement[],
  leaving: HTMLElement,
  animation: WebViewSwitch,
): gsap.core.Timeline {
  const timeline = gsap.timeline();
  const side = SIDES[animation];
  if (side) {
    return timeline
      .to(coming, { ...SIDEWAYS, left: 0 })
      .to(leaving, { ...SIDEWAYS, left: -side * leaving.offsetWidth }, 0);
  }
  return animation === WebViewSwitch.SLIDE
    ? timeline.to(coming, { top: 0, opacity: 1, duration: TIME_TO_SLIDE, ease: 'none' })
    : timeline.to(coming, { opacity: 1, duration: TIME_TO_FADE, ease: 'sine.out' });
}

export function closing(
  going: HTMLElement[],
  main: HTMLElement,
  animation: WebViewSwitch,
): gsap.core.Timeline {
  const timeline = gsap.timeline();
  const side = SIDES[animation] ?? 0;
  const frame = going[0]!;
  const width = side > 0 ? frame.offsetWidth : main.offsetWidth;
  // Puts the canvas edge to edge with the frame, even if the frame is still moving. With "back", a
  // frame at 200 and a canvas 800 wide, it starts at 200 - 800 = -600. An empty `left` counts as
  // 0.
  gsap.set(main, { top: 0, left: side && (Number.parseFloat(frame.style.left) || 0) + side * width });
  if (side) {
    return timeline
      .to(going, { ...SIDEWAYS, left: -side * main.offsetWidth })
      .to(main, { ...SIDEWAYS, left: 0 }, 0);
  }
  return animation === WebViewSwitch.SLIDE
    ? timeline.to(going, { top: slideOffset(main), opacity: 0, duration: TIME_TO_SLIDE, ease: 'none' })
    : timeline.to(going, { opacity: 0, duration: TIME_TO_FADE, ease: 'sine.in' });
}

/** Moves elements to their final position. */
export function settle(...elements: HTMLElement[]): void {
  // Also brings back elements that an animation has left off-screen or transparent.
  gsap.set(elements, { left: 0, top: 0, opacity: 1 });
}

/*
 * Puts display elements into the slots of a skeleton and does the other slot work of SpineClip:
 * pictures, events, hit boxes and colours. Its functions take the clip and keep their records in
 * the clip's _injections list. An injected element sits in a holder, and the holder sits in the
 * slot's container, so placing and scaling never touch the element's own values. An element
 * belongs to the clip as long as its parent is that holder; forgetTaken drops the other records.
 */
import { Container, Sprite } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { Direction } from '../../core/geometry/Direction';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import {
  EventTimeline,
  SkeletonBounds,
  type RegionAttachment,
  type SkeletonEvent,
} from '../../display/skins/spine';
import { Resolution } from '../../display/stage/Resolution';
import { QVTextField } from '../../text/field/QVTextField';
import type { SpineClip } from './SpineClip';

/** Element that was put into a slot. */
export interface SlotInjection {
  readonly element: Container;
  /** Positions and scales the element, so that the element's own size and position stay unchanged. */
  readonly holder: Container;
  /** Scale of the slot's own picture. If undefined, texts keep their size on the screen. */
  scale: { readonly x: number; readonly y: number } | undefined;
}

const COLOR_LENGTH = 8;
/**
 * Shared by all clips. checkHit fills it again before each use, so nothing may rely on its content
 * between calls.
 */
const bounds = new SkeletonBounds();

/** See `SpineClip.injectElement`. */
export function injectElement(
  clip: SpineClip,
  slotName: string,
  element: Container,
  offsets: { x: number; y: number } | null | undefined,
  pivot: string,
  adaptiveScale: boolean,
  realSize: boolean,
): void {
  const slot = clip.getSlotData(slotName);
  if (!slot) return QVLog.error(`[skins][spine] Slot is not found: ${slotName}`, clip);
  const attachment = slot.pose.attachment as Partial<RegionAttachment> | null;
  if (!attachment) return QVLog.error(`[skins][spine] Slot attachment is not found: ${slotName}`, clip);

  // Attachments without these fields count as an unscaled picture of size 0 at the origin.
  const { x = 0, y = 0, scaleX = 1, scaleY = 1, width = 0, height = 0 } = attachment;
  if (!realSize) {
    // This is the size before the picture's scale, which goes to the holder instead. Equal minimum
    // and maximum sizes keep an auto-sized element from choosing another size.
    element.setSize(width, height);
    if (Interfaces.check(element, 'IAutoSize')) {
      element.minWidth = element.maxWidth = width;
      element.minHeight = element.maxHeight = height;
    }
  }
  element.x = element.y = 0;
  const holder = new Container();
  // The anchor of a sprite also moves it. To centre a sprite, the caller passes half its size as offsets.
  if (pivot === Direction.CENTER) {
    // Must come after the resizing above. An element of 20 by 10 gets the pivot (10, 5), so its
    // middle lies on the holder's position.
    holder.pivot.set(Math.round(element.width / 2), Math.round(element.height / 2));
  }
  // The y axis points up in slots and down on the stage.
  holder.position.set(x + (offsets?.x ?? 0), (offsets?.y ?? 0) - y);
  const scale = adaptiveScale ? undefined : { x: scaleX, y: scaleY };
  // Leaving the old parent first lets forgetTaken drop an earlier record of the same element.
  // Otherwise setSlotData would find the old holder, as it takes the first match.
  element.removeFromParent();
  forgetTaken(clip);
  // The record must exist before setSlotData, which looks up the holder in this list. The scales
  // come last, because a text needs a holder that is already in the slot.
  clip._injections.push({ element, holder, scale });
  setSlotData(clip, slotName, element);
  updateInjectionsScales(clip);
}

/** Forgets elements that were removed or destroyed. */
export function forgetTaken({ _injections }: SpineClip): void {
  // Goes backwards, so that removing a record does not shift those still to be checked.
  for (let i = _injections.length - 1; i >= 0; i--) {
    const { element, holder } = _injections[i]!;
    if (element.parent !== holder) _injections.splice(i, 1);
  }
}

/**
 * An element without a record gets a plain holder and is not added to _injections, so
 * updateInjectionsScales leaves it alone.
 */
export function setSlotData(clip: SpineClip, slotName: string, element: Container): void {
  const { armature } = clip;
  const slot = clip.getSlotData(slotName);
  if (!armature || !slot) return;
  const holder = clip._injections.find(injection => injection.element === element)?.holder ?? new Container();
  armature.hidePicture(slot);
  slot.currentSprite = element;
  const container = armature.openSlot(slot);
  // Takes out the previous holder with its element still inside, so a replaced element keeps its
  // record.
  container.removeChildren();
  container.addChild(holder);
  holder.addChild(element);
  if (Interfaces.check(element, 'ISprite')) element.anchorX = element.anchorY = 0.5;
  else if (element instanceof Sprite) element.anchor.set(0.5);
}

export function updateInjectionsScales(clip: SpineClip): void {
  for (const { element, holder, scale } of clip._injections) {
    if (scale) holder.scale.copyFrom(scale);
    else if (element instanceof QVTextField && holder.parent) {
      const [x, y] = sceneScale(holder.parent);
      // Cancels the scale around the text: if one unit of the slot measures 0.5 on the stage, the
      // holder gets scale 2.
      holder.scale.set(1 / x, 1 / y);
    } else holder.scale.set(1, 1);
  }
}

/** Returns the size of one unit of the container on the stage. */
function sceneScale(container: Container): [number, number] {
  const { a, b, c, d } = container.getGlobalTransform();
  const { stage } = Resolution;
  const onStage = DisplayUtils.isOnStage(container);
  return [
    Math.hypot(a, b) / (onStage ? stage.scaleX : 1) || 1,
    Math.hypot(c, d) / (onStage ? stage.scaleY : 1) || 1,
  ];
}

export function changeSkin(clip: SpineClip, slotName: string, attachmentName: string): void {
  const { armature } = clip;
  try {
    armature?.skeleton.setAttachment(slotName, attachmentName);
    // If setAttachment throws, this is not reached and an injected element stays in the slot.
    armature?.undress(clip.getSlotData(slotName)!);
    armature?.update(0);
  } catch (error) {
    const reason = StringUtils.extractError(error);
    const message = `Error with finding attachment: ${slotName} ${attachmentName}\n${reason}`;
    QVLog.error(`[skins][spine] ${message}`, clip);
  }
}

/**
 * Searches only the first event timeline of track 0, and returns undefined when that track has no
 * animation.
 */
export function getEvent(clip: SpineClip, name: string): SkeletonEvent | undefined {
  const timelines = clip.getTrack(0)?.animation?.timelines;
  const timeline = timelines?.find(candidate => candidate instanceof EventTimeline);
  return timeline?.events.find(event => event.data.name === name);
}

/** True if the slot's box is hit. Only the first box under a point can be hit. */
export function checkHit(clip: SpineClip, x: number, y: number, slotName: string): boolean {
  const { armature, scale } = clip;
  if (!armature) return false;
  bounds.update(armature.skeleton, true);
  const hit = bounds.containsPoint(x / scale.x, y / scale.y);
  // The check for null is needed: a slot without an attachment also holds null and would otherwise
  // count as hit when no box is under the point.
  return hit !== null && clip.getSlotData(slotName)?.appliedPose.attachment === hit;
}

/** Changes the skeleton data, so all clips of the skin change. */
export function changeColorInAnimation(clip: SpineClip, name: string, from: string, to: string): void {
  // Six digits get full opacity: 0x29DCA0 becomes 29DCA0FF.
  const [old, next] = [from, to].map(color => {
    const digits = color.replace('0x', '');
    return digits.length === 6 ? `${digits}FF` : digits;
  }) as [string, string];
  if (old.length < COLOR_LENGTH || next.length < COLOR_LENGTH) {
    return QVLog.warn(`[skins][spine] Wrong format of color! RRGGBBAA needed. ${old} ${next}`, clip);
  }
  const animation = clip.armature?.skeleton.data.findAnimation(name);
  if (!animation) return QVLog.error(`[skins][spine] Spine animation${name} not found`, clip);
  const [oldValues, nextValues] = [old, next].map(color =>
    [0, 2, 4, 6].map(index => parseInt(color.slice(index, index + 2), 16)),
  ) as [number[], number[]];
  // A frame's time and its colour values lie in one flat array, so the four old values are looked
  // for at each offset. Rounding to 0–255 makes the stored fractions comparable with the hex
  // digits.
  for (const { frames } of animation.timelines) {
    for (let i = 0; i + 4 <= frames.length; i++) {
      if (!oldValues.every((value, j) => Math.round(frames[i + j]! * 255) === value)) continue;
      nextValues.forEach((value, j) => void (frames[i + j] = value / 255));
    }
  }
}

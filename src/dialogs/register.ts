import { InteractionNode } from './layer/InteractionNode';
import { Message } from './layer/Message';
import { MessageLabel } from './layer/MessageLabel';
import { DialogAnimation } from './window/DialogAnimation';
import { DialogAnimationFade } from './window/DialogAnimationFade';

/** What configurations make by name. */
export const dialogClasses = { DialogAnimation, DialogAnimationFade, InteractionNode, Message, MessageLabel };

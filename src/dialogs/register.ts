import { DialogCaptcha } from './captcha/DialogCaptcha';
import { InteractionNode } from './layer/InteractionNode';
import { Message } from './layer/Message';
import { MessageLabel } from './layer/MessageLabel';
import { CompositeDialog } from './window/CompositeDialog';
import { CompositeDialogMessage } from './window/CompositeDialogMessage';
import { DialogAnimation } from './window/DialogAnimation';
import { DialogAnimationFade } from './window/DialogAnimationFade';
import { DialogHeader } from './window/DialogHeader';
import { ScrolledText } from './window/ScrolledText';

/** Classes that configurations create by name. */
export const dialogClasses = {
  CompositeDialog,
  CompositeDialogMessage,
  DialogAnimation,
  DialogAnimationFade,
  DialogCaptcha,
  DialogHeader,
  InteractionNode,
  Message,
  MessageLabel,
  ScrolledText,
};

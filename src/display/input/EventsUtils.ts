/** Plain event object that listeners can stop. */
export interface StoppableEvent {
  stopPropagation?(): void;
  preventDefault?(): void;
  $_stopPropagation?: boolean;
  $_preventDefault?: boolean;
}

/** Adds the stop methods to plain event objects, and checks whether they were called. */
export class EventsUtils {
  static addPropagationStopper(data: StoppableEvent): void {
    if (data.stopPropagation) data.$_stopPropagation = false;
    else data.stopPropagation = () => void (data.$_stopPropagation = true);
  }

  static propagationStopped(data: StoppableEvent | null | undefined): boolean {
    return data?.$_stopPropagation === true;
  }

  static addDefaultEventStopper(data: StoppableEvent): void {
    if (data.preventDefault) data.$_preventDefault = false;
    else data.preventDefault = () => void (data.$_preventDefault = true);
  }

  static defaultEventStopped(data: StoppableEvent | null | undefined): boolean {
    return data?.$_preventDefault === true;
  }
}

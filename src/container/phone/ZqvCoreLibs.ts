// The shell's services raise their events as the client's do.
export { EventCaller } from '../../core/events/EventCaller';
export { SimpleCall } from '../../core/events/SimpleCall';

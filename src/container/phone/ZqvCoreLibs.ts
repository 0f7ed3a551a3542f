// The shell's services use the same events as the client.
export { EventCaller } from '../../core/events/EventCaller';
export { SimpleCall } from '../../core/events/SimpleCall';

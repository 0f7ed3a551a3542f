import { AppInfo } from '../core/environment/AppInfo';
import { ComplexFormat } from './ComplexFormat';
import { serverNow, TimeMeasures } from './time/TimeMeasures';

/** A notice arrives a little after its minute and must still show that minute. In milliseconds. */
const LOBBY_NOW = TimeMeasures.MINUTE + 20;

/** Builds the notices before a table or the server shuts down. */
export class SimpleMessageBuilder {
  static getShutDownLabel(stopTime: number, runtimeOffset: number, isLastHand: boolean): string {
    if (isLastHand) return ComplexFormat.getLabel('{locale|STR_SHUTDOWN_LAST_HAND}');
    const left = stopTime - serverNow(runtimeOffset);
    const time =
      left < TimeMeasures.MINUTE
        ? '{locale|STR_SHUTDOWN_GOING}'
        : `{locale|STR_SHUTDOWN_IN} {timeInterval|${left}|0|true|true|true}`;
    return ComplexFormat.getLabel(`{locale|STR_SHUTDOWN_TABLE} ${time}.`);
  }

  static getShutDownLabelLobby(stopTime: number, runtimeOffset: number, _name = ''): string {
    const time =
      stopTime - serverNow(runtimeOffset) < LOBBY_NOW
        ? '{locale|STR_SHUTDOWN_GOING}'
        : `{locale|STR_SHUTDOWN_FOR} {locale|STR_SHUTDOWN_MAINTENANCE} {timeLeft|${stopTime}|${runtimeOffset}}`;
    return ComplexFormat.getLabel(`{locale|STR_SHUTDOWN_SERVER} ${time}`);
  }

  static getClientName(): string {
    return AppInfo.appName;
  }
}

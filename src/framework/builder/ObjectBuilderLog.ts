import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';

const TAB = '    ';
const MAX_MSG_LNG = 128;

/** Log of the single steps of a build. Active only in debug launches. */
export class ObjectBuilderLog {
  static enabled = false;
  private static _indent = '';
  private static _log = '';

  static left(): void {
    ObjectBuilderLog._indent += TAB;
  }

  static right(): void {
    ObjectBuilderLog._indent = ObjectBuilderLog._indent.slice(0, -TAB.length);
  }

  /** `info` is a function, so that the text is built only if the log is active. */
  static log(target: unknown, info: () => string): void {
    if (!ObjectBuilderLog.enabled) return;
    let text = info();
    if (text.length > MAX_MSG_LNG) text = `${text.slice(0, MAX_MSG_LNG)}...`;
    ObjectBuilderLog._log += `${ObjectBuilderLog._indent}${QVLog.convertTarget(target)} ${text}\n`;
  }

  static release(title: string): void {
    if (!ObjectBuilderLog.enabled) return;
    QVLog.info(StringUtils.blockComments(title, `\n${ObjectBuilderLog._log}`), 'ObjectBuilder');
    ObjectBuilderLog._log = '';
  }
}

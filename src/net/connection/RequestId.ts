import { StringUtils } from '../../core/utils/StringUtils';

/** Keeps the id of the latest request for a list, so that answers to older requests can be ignored. */
export class RequestId {
  private _id: string | undefined;

  generate(): string {
    this._id = StringUtils.generateStringId({
      dateMark: true,
      randomDigits: 5,
      notation: 10,
      removePartPrefixes: true,
      removeDelimiter: true,
    });
    return this._id;
  }

  compare(id: string, cleanOnMatch = true): boolean {
    const match = this._id !== undefined && id === this._id;
    if (match && cleanOnMatch) this.clean();
    return match;
  }

  clean(): void {
    this._id = undefined;
  }

  toString(): string {
    return this._id ?? '';
  }
}

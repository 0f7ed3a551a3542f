/**
 * List of callers that wait for one result. They continue after the current step, the latest caller first.
 */
export class Waiters {
  private list: ((result: boolean) => void)[] = [];

  wait(): Promise<boolean> {
    return new Promise(resolve => this.list.push(resolve));
  }

  answer(result: boolean): void {
    const list = this.list;
    this.list = [];
    for (let i = list.length - 1; i >= 0; i--) list[i]!(result);
  }
}

/** Those who wait for one result; they resume after the step that answers them, the latest first. */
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

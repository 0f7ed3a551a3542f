import { native } from '../Native';

/** Replaces the page's clipboard with the phone's. It supports only text. */
export class ContainerClipboard {
  readText(): Promise<string> {
    return native().clipboard.read();
  }

  writeText(text: string): Promise<void> {
    return native().clipboard.write(text);
  }

  async read(): Promise<void> {}

  async write(_items: unknown): Promise<void> {}
}

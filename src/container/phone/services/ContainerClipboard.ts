import { native } from '../Native';

/** The phone's clipboard in the place of the page's; it holds texts only. */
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

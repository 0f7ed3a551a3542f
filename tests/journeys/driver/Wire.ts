import type { Page } from 'playwright-core';

/** A message on a socket, or a web request or its response. */
export interface Message {
  way: 'sent' | 'received';
  url: string;
  /** For a request "POST /path body", for its response "200 /path body". */
  text: string;
}

const FILES = /^\/(resources|assets|fonts|icons|storage)\//;

/** All messages between the page and its servers, without the client's own files. */
export class Wire {
  readonly messages: Message[] = [];

  constructor(page: Page) {
    const add = (way: Message['way'], url: string, text: string) => this.messages.push({ way, url, text });
    page.on('websocket', socket => {
      socket.on('framesent', ({ payload }) => add('sent', socket.url(), String(payload)));
      socket.on('framereceived', ({ payload }) => add('received', socket.url(), String(payload)));
    });
    page.on('request', async request => {
      const url = request.url();
      const { pathname, search, protocol } = new URL(url);
      const isCall = ['fetch', 'xhr'].includes(request.resourceType()) && protocol.startsWith('http');
      if (!isCall || FILES.test(pathname)) return;
      add('sent', url, `${request.method()} ${pathname}${search} ${request.postData() ?? ''}`);
      const response = await request.response().catch(() => null);
      if (response)
        add('received', url, `${response.status()} ${pathname} ${await response.text().catch(() => '')}`);
    });
  }

  sent(part: string | RegExp = ''): string[] {
    return this.texts('sent', part);
  }

  received(part: string | RegExp = ''): string[] {
    return this.texts('received', part);
  }

  /** Forgets all messages, so that later checks only find new ones. */
  clear(): void {
    this.messages.length = 0;
  }

  private texts(way: Message['way'], part: string | RegExp): string[] {
    const texts = this.messages.filter(message => message.way === way).map(({ text }) => text);
    return texts.filter(text => (typeof part === 'string' ? text.includes(part) : part.test(text)));
  }
}

import { checkVector } from './checkVector';

/** Only the type of vector images has a plus. */
const BITMAP = /^data:image\/[\w.-]+[;,]/;
const AUDIO_TIME_OUT = 7000;
/** The most arguments that every engine takes in one call. */
const CHUNK = 0x8000;

/** Turns bytes into texts, and texts into images and sounds. */
export class AssetsUtils {
  static readonly BASE64_PNG_PREFIX = 'data:image/png;base64,';
  static readonly BASE64_SVG_PREFIX = 'data:image/svg+xml;base64,';

  static arrayBufferToBase64(bytes: ArrayBuffer): string {
    const data = new Uint8Array(bytes);
    let text = '';
    for (let i = 0; i < data.length; i += CHUNK) text += String.fromCharCode(...data.subarray(i, i + CHUNK));
    return btoa(text);
  }

  /**
   * Decodes base64 text; `type`, "png" or "svg", says what a text without a data address holds. All pictures from outside
   * come this way, so that no vector image is drawn unseen.
   */
  static async base64ToHtmlImage(text: string, type?: string): Promise<HTMLImageElement> {
    let prefix = '';
    if (!text.startsWith('data:image/')) {
      if (type === 'png') prefix = AssetsUtils.BASE64_PNG_PREFIX;
      else if (type === 'svg') prefix = AssetsUtils.BASE64_SVG_PREFIX;
    }
    let address = prefix + text;
    if (!BITMAP.test(address)) address = writeVector(checkVector(readVector(address)));
    return new Promise((resolve, reject) => {
      const image = new Image();
      image.addEventListener('load', () => resolve(image));
      image.addEventListener('error', reject);
      image.src = address;
    });
  }

  static async blobToBase64(blob: Blob): Promise<string> {
    const text = AssetsUtils.arrayBufferToBase64(await blob.arrayBuffer());
    return `data:${blob.type || 'application/octet-stream'};base64,${text}`;
  }

  /** Answers as soon as the sound's length is known. */
  static base64ToHtmlAudio(dataUrl: string): Promise<HTMLAudioElement> {
    return new Promise((resolve, reject) => {
      const audio = new Audio();
      const timer = setTimeout(() => reject(new Error('Timeout to read audio')), AUDIO_TIME_OUT);
      audio.preload = 'auto';
      audio.addEventListener('loadedmetadata', () => {
        clearTimeout(timer);
        resolve(audio);
      });
      audio.addEventListener('error', () => {
        clearTimeout(timer);
        reject(new Error(audio.error?.message || 'Audio can not be read'));
      });
      audio.src = dataUrl;
    });
  }
}

function readVector(address: string): string {
  if (!address.startsWith(AssetsUtils.BASE64_SVG_PREFIX)) throw new Error('No picture');
  const bytes = atob(address.slice(AssetsUtils.BASE64_SVG_PREFIX.length));
  // Letters of another encoding could hide what an image refers to.
  return new TextDecoder('utf-8', { fatal: true }).decode(Uint8Array.from(bytes, byte => byte.charCodeAt(0)));
}

const writeVector = (text: string): string =>
  AssetsUtils.BASE64_SVG_PREFIX + AssetsUtils.arrayBufferToBase64(new TextEncoder().encode(text).buffer);

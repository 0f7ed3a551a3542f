import { checkVector } from './checkVector';

/** Matches all images except vector images, which have a plus in their type. */
const BITMAP = /^data:image\/[\w.-]+[;,]/;
const AUDIO_TIME_OUT = 7000;
/** Number of arguments that every JavaScript engine accepts in one call. */
const CHUNK = 0x8000;

/** Converts bytes to texts, and texts to images and sounds. */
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
   * Decodes an image from base64 text. If the text is not a data URL, `type` says what it is: "png" or "svg".
   * All pictures from outside must be decoded here, because it checks vector images.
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

  /** Returns the sound as soon as its length is known. */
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
  // Accept only UTF-8, because another encoding could hide references in the image.
  return new TextDecoder('utf-8', { fatal: true }).decode(Uint8Array.from(bytes, byte => byte.charCodeAt(0)));
}

const writeVector = (text: string): string =>
  AssetsUtils.BASE64_SVG_PREFIX + AssetsUtils.arrayBufferToBase64(new TextEncoder().encode(text).buffer);

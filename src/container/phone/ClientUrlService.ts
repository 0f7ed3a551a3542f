/*
 * Keeps the list of login servers and hands them out one at a time. A pass starts with the first
 * call of nextUrl, which tries the last working server, then the other known ones, and then once
 * the servers from the operator's update document. The caller must end each pass with success or
 * failed, because these reset the state of the pass. Lists, the working server and the location
 * are kept in storage, so they outlive the page and are shared by the start page and the client's
 * page.
 */
import { UrlUtils } from '../../core/addresses/UrlUtils';
import { ContainerConsole } from '../../core/container/ContainerConsole';
import { storage } from './bothPages';
import type { ConfiguredUrls } from './ClientData';

/** The parts of the operator's update document that apply to this site and location. */
export interface UpdateData {
  /**
   * An absent field means that renewUrlData leaves the present setting alone.
   */
  askLoginURL?: boolean;
  loginUrls?: string[];
  dataUrls?: string[];
}

/**
 * Only the first part is checked: "a, b" gives two entries, and an empty text gives an empty list
 * instead of a list with one empty address.
 */
function split(text: string): string[] {
  const list = text.split(',').map(part => part.trim());
  return list[0] ? list : [];
}

/** Remove trailing slashes, because paths are added to the addresses, and addresses are compared. */
const servers = (urls: readonly string[]) => urls.map(url => UrlUtils.cleanupUrl(url));

/**
 * Finds elements at any depth, not just direct children.
 */
const below = (element: Element, name: string) => Array.from(element.getElementsByTagName(name));

/** In milliseconds. A blocked server often never answers. */
const ANSWER_LIMIT = 5000;

/** Returns the next server to try. If all have failed, asks the operator for new ones. */
export class ClientUrlService {
  static readonly STORE_DATA_URLS = 'cus/@dataUrls';
  static readonly STORE_LOGIN_URLS = 'cus/@loginUrls';
  /**
   * ContainerApplication also reads this key directly, before it creates the service.
   */
  static readonly STORE_VALID_LOGIN_URL = 'cus/@validUrl';
  static readonly STORE_ASK_LOGIN_URL = 'cus/@askLoginUrl';
  static readonly STORE_LOCATION_CITY = 'cus/@city';
  static readonly STORE_LOCATION_COUNTRY = 'cus/@country';
  /**
   * Until a location is known, a server list that names cities or countries does not match, unless
   * it names this value.
   */
  static readonly DEFAULT_LOCATION = 'n/a';

  private _dataUrls: string[] = [];
  private _loginUrls: string[];
  private _ask: boolean;
  /**
   * The last server that worked. It is tried first in the next pass.
   */
  private _valid: string;
  private _city = storage.getItem(ClientUrlService.STORE_LOCATION_CITY) ?? ClientUrlService.DEFAULT_LOCATION;
  private _country =
    storage.getItem(ClientUrlService.STORE_LOCATION_COUNTRY) ?? ClientUrlService.DEFAULT_LOCATION;
  /** Addresses that are still to be tried. Undefined if no search is running. */
  private _left: string[] | undefined;
  private _active: string | undefined;
  /**
   * True once the operator has been asked in this pass, so that a pass asks only once.
   */
  private _dataRequested = false;

  constructor(
    private readonly _siteId: string,
    private readonly _urls: ConfiguredUrls,
  ) {
    const { STORE_DATA_URLS, STORE_LOGIN_URLS, STORE_VALID_LOGIN_URL, STORE_ASK_LOGIN_URL } =
      ClientUrlService;
    // A stored list comes from an earlier update document and takes priority over the list in the
    // settings.
    if (_urls.dataUrls) this._dataUrls = split(storage.getItem(STORE_DATA_URLS) || _urls.dataUrls);
    else {
      const keys = [STORE_DATA_URLS, STORE_LOGIN_URLS, STORE_VALID_LOGIN_URL, STORE_ASK_LOGIN_URL];
      this.log(`Remove stored data: ${keys.join(' ')}`);
      // Has to happen before the reads below. They then find nothing and fall back to the
      // settings, so servers from an earlier update are no longer used.
      for (const key of keys) storage.removeItem(key);
    }
    const ask = storage.getItem(STORE_ASK_LOGIN_URL);
    // Without a stored answer, the player may be asked only if the settings allow it and there are
    // addresses for updates.
    this._ask = ask === null ? !!_urls.askLoginUrl && this._dataUrls.length > 0 : ask === 'true';
    // An empty list would end the search before it asks the operator for new servers.
    this._loginUrls = servers(split(storage.getItem(STORE_LOGIN_URLS) || _urls.clientUrls));
    this._valid = UrlUtils.cleanupUrl(storage.getItem(STORE_VALID_LOGIN_URL));
    const state = { dataUrls: this._dataUrls.join(), validUrl: this.validUrl, askLoginUrl: this._ask };
    this.log(`Init service:\n${this.describe(state)}`);
  }

  /**
   * Compares exact texts, so both lists must have been cleaned in the same way. Keeps the order of
   * the second list.
   */
  static getNewUrls(previous: readonly string[], next: readonly string[]): string[] {
    return next.filter(url => !previous.includes(url));
  }

  /**
   * An empty element adds nothing, because flatMap drops an empty array.
   */
  static parseUrlElementsToArray(element: Element): string[] {
    return below(element, 'URL').flatMap(url => url.textContent.trim() || []);
  }

  /**
   * Undefined means that there is no restriction. Names become lower case, as success does with
   * the stored location.
   */
  static parseLocationToArray(text: string | null): string[] | undefined {
    return text ? text.split(',').map(part => part.trim().toLowerCase()) : undefined;
  }

  get validUrl(): string {
    return this._valid || (this._loginUrls[0] ?? '');
  }

  get activeUrl(): string {
    return this._active || this.validUrl;
  }

  get working(): boolean {
    return !!this._left;
  }

  /** True if the container was built with this server, or if the operator has added it later. */
  knows(url: string): boolean {
    return [...servers(split(this._urls.clientUrls)), ...this._loginUrls].includes(url);
  }

  /** True if the player may type an address when all servers have failed. */
  askLoginUrl(): boolean {
    return this._ask;
  }

  /** Returns an empty string if no address is left to try. */
  async nextUrl(): Promise<string> {
    // Example: if b worked last and the list is a, b, c, the order is b, a, c.
    if (!this._left) {
      const first = this._valid ? [this._valid] : [];
      this._left = [...first, ...ClientUrlService.getNewUrls(first, this._loginUrls)];
    } else if (this._left.length === 0 && !this._dataRequested) {
      this._dataRequested = true;
      const data = await this.requestUpdateUrlData();
      // Must come before renewUrlData, which replaces the list that is compared here. Afterwards
      // no address would count as new.
      this._left = ClientUrlService.getNewUrls(this._loginUrls, data.loginUrls ?? []);
      this.renewUrlData(data);
    }
    const url = (this._active = this._left.shift());
    // Ends the search but leaves _dataRequested set. The caller must still call failed, or the
    // next pass would not ask the operator again.
    if (url === undefined) this._left = undefined;
    this.log(url === undefined ? "Process next last url 'empty'" : `Process next url '${url}'`);
    return url ?? '';
  }

  /**
   * Without a place, the known location stays. With one, a missing country or city is stored as an
   * empty text.
   */
  success(url: string, place?: { readonly country?: string; readonly city?: string }): void {
    this.log(`Success access to '${url}'`);
    storage.setItem(ClientUrlService.STORE_VALID_LOGIN_URL, (this._valid = url));
    this.endPass();
    if (!place) return;
    this._country = place.country?.toLowerCase() ?? '';
    this._city = place.city?.toLowerCase() ?? '';
    storage.setItem(ClientUrlService.STORE_LOCATION_COUNTRY, this._country);
    storage.setItem(ClientUrlService.STORE_LOCATION_CITY, this._city);
    this.log(`Set location data: country='${this._country}', city='${this._city}'`);
  }

  /**
   * Ends the pass only. The last working server and the lists stay for the next one.
   */
  failed(): void {
    this.endPass();
    this.log('Fail connect to server..');
  }

  async requestUpdateUrlData(): Promise<UpdateData> {
    // One after another; the first usable document wins. A document that has faces, but none for
    // this site, also ends the loop, with nothing to change.
    for (const url of this._dataUrls) {
      const text = await this.fetchText(url);
      if (text === undefined) continue;
      this.log(`Update url data:\n--------\n${text}`);
      const data = this.parseClientUpdateData(this.parseXml(text)?.documentElement);
      if (data) return data;
      this.log("Invalid update data!'");
    }
    return {};
  }

  renewUrlData(data: UpdateData): void {
    this.log(`Renew url data '${this._siteId}':\n${this.describe(data)}`);
    const { loginUrls, dataUrls, askLoginURL } = data;
    // Ignore empty lists, because the container could never find a server again.
    if (loginUrls?.length)
      storage.setItem(ClientUrlService.STORE_LOGIN_URLS, (this._loginUrls = loginUrls).join());
    if (dataUrls?.length)
      storage.setItem(ClientUrlService.STORE_DATA_URLS, (this._dataUrls = dataUrls).join());
    // Compared with undefined, because false is a real answer that must be stored.
    if (askLoginURL !== undefined)
      storage.setItem(ClientUrlService.STORE_ASK_LOGIN_URL, String((this._ask = askLoginURL)));
  }

  /**
   * Undefined means that this is not an update document at all, so the next address is tried.
   */
  parseClientUpdateData(root: Element | null | undefined): UpdateData | undefined {
    const faces = root ? below(root, 'Face') : [];
    if (faces.length === 0) return undefined;
    const data: UpdateData = {};
    for (const face of faces) {
      if (face.getAttribute('id') !== this._siteId) continue;
      // A missing attribute counts as false, so a matching face always sets this field.
      data.askLoginURL = face.getAttribute('askLoginURL') === 'true';
      // The first matching list wins, so a list without restrictions hides those after it.
      const list = below(face, 'LoginURLs').find(element => this.isForThisPlace(element));
      if (list) data.loginUrls = servers(ClientUrlService.parseUrlElementsToArray(list));
      const [updates] = below(face, 'DataUpdateURLs');
      if (updates) data.dataUrls = ClientUrlService.parseUrlElementsToArray(updates);
    }
    return data;
  }

  /** Returns nothing for invalid XML: an incomplete list of servers must not replace a complete one. */
  parseXml(text: string): Document | undefined {
    // The parser does not throw for bad XML. It returns a document with a parsererror element.
    const parsed = new DOMParser().parseFromString(text, 'text/xml');
    const error = parsed.getElementsByTagName('parsererror')[0];
    if (error) this.log(`Fail to parse XML! ${error.textContent}`);
    return error ? undefined : parsed;
  }

  private async fetchText(url: string): Promise<string | undefined> {
    this.log(`Request data update url from '${url}'`);
    try {
      const answer = await fetch(url, {
        cache: 'no-cache',
        mode: 'cors',
        credentials: 'same-origin',
        signal: AbortSignal.timeout(ANSWER_LIMIT),
      });
      // The await keeps a failure while reading the body, such as the time limit, inside this try
      // block.
      if (answer.ok) return await answer.text();
      this.log(`Fail to receive data '${answer.status}'!`);
    } catch (error) {
      this.log(`Fail to fetch ${(error as Error).stack}`);
    }
    return undefined;
  }

  /**
   * City and country must both match; a missing attribute matches every place. Example: the
   * attribute "Lima, Cusco" matches the stored city lima.
   */
  private isForThisPlace(element: Element): boolean {
    const names = (attribute: string, own: string) =>
      ClientUrlService.parseLocationToArray(element.getAttribute(attribute))?.includes(own) ?? true;
    return names('city', this._city) && names('country', this._country);
  }

  private endPass(): void {
    this._dataRequested = false;
    this._left = this._active = undefined;
  }

  private describe(fields: object): string {
    return ContainerConsole.prettyParsObject(
      { ...fields, location: `${this._country} # ${this._city}` },
      '  ',
    );
  }

  private log(text: string): void {
    ContainerConsole.info(`[url] ${text}`, this);
  }
}

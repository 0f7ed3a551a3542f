/**
 * Page elements that imitate a full-screen mode in phone browsers without one. The page is so high that a
 * swipe scrolls the browser's bars away. A mask receives the swipe.
 */
export class ScrollFullScreen {
  private _mask: HTMLElement | undefined;
  private _treadmill: HTMLElement | undefined;

  constructor(private readonly _application: HTMLElement) {}

  get active(): boolean {
    return Boolean(this._mask);
  }

  set active(value: boolean) {
    if (value === this.active) return;
    this._application.classList.toggle('fullscreenTarget', value);
    document.body.classList.toggle('fullscreenBody', value);
    if (value) {
      this._mask = element('iosFullscreenMask', {
        position: 'absolute',
        width: '100%',
        height: '5000px',
        zIndex: '99999',
        overflow: 'hidden',
      });
      this._treadmill = element('iosFullscreenTreadmill', {
        visibility: 'hidden',
        position: 'relative',
        zIndex: '10',
        left: '0',
        width: '1px',
        height: '999999999999px',
        pointerEvents: 'none',
      });
      document.body.prepend(this._mask);
      document.body.append(this._treadmill);
    } else {
      this._mask?.remove();
      this._treadmill?.remove();
      this._mask = this._treadmill = undefined;
    }
  }

  /** If true, the mask asks the player to swipe. Only needed while the browser's bars are visible. */
  set invites(value: boolean) {
    if (this._mask) this._mask.style.display = value ? '' : 'none';
  }

  fit(width: number): void {
    if (this._mask) this._mask.style.width = `${width}px`;
  }
}

function element(id: string, style: Partial<CSSStyleDeclaration>): HTMLElement {
  const result = document.createElement('div');
  result.id = id;
  Object.assign(result.style, { userSelect: 'none', webkitUserSelect: 'none' }, style);
  return result;
}

import { UrlNavigator } from '../src/core/addresses/UrlNavigator';

/** From now on links open in windows of their own. */
export function openLinks(): void {
  UrlNavigator.setNavigateController({
    open: async address => void window.open(address, '_blank', 'noopener'),
    addInternalLinkHandler() {},
    removeInternalLinkHandler() {},
    host: () => location.origin,
  });
}

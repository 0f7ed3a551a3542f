import { UrlNavigator } from '../src/core/addresses/UrlNavigator';

/** Opens all links in new windows from now on. */
export function openLinks(): void {
  UrlNavigator.setNavigateController({
    open: async address => void window.open(address, '_blank', 'noopener'),
    addInternalLinkHandler() {},
    removeInternalLinkHandler() {},
    host: () => location.origin,
  });
}

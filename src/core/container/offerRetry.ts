const RETRY: Partial<Record<string, string>> = { es: 'Reintentar', pt: 'Tentar de novo' };

/** Of the client, else of the browser: for what is said before the client's own texts are there. */
export function startLanguage(siteId: string): string {
  try {
    const chosen = localStorage.getItem(`${siteId}/mobile/client/@locale`);
    if (chosen) return chosen;
  } catch {
    // Some browsers forbid the storage.
  }
  return navigator.language.slice(0, 2);
}

/** Lets the player start anew where the start has failed; a network that comes back does so by itself. */
export function offerRetry(place: Element, language: string): void {
  const reload = () => location.reload();
  const button = document.createElement('button');
  button.textContent = RETRY[language] ?? 'Retry';
  button.addEventListener('click', reload);
  place.append(button);
  window.addEventListener('online', reload);
}

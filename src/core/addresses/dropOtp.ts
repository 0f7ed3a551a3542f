const NAME = /^otp$/i;

/**
 * Removes the one-time code from a link, and from addresses inside its parameters. The author of a link may
 * have added the code of another account. For log texts, use `withoutOtp`.
 */
export function dropOtp(address: string): string {
  const [, start = '', query, hash = ''] = /^([^?#]*)(?:\?([^#]*))?(.*)$/s.exec(address) ?? [];
  if (query === undefined) return address;
  const kept = query.split('&').flatMap(entry => {
    const [[name = '', value = ''] = []] = new URLSearchParams(entry);
    if (NAME.test(name)) return [];
    const onward = dropOtp(value);
    return onward === value ? entry : entry.replace(/=.*/s, () => `=${encodeURIComponent(onward)}`);
  });
  return start + (kept.length > 0 ? `?${kept.join('&')}` : '') + hash;
}

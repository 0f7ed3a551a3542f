const NAME = /^otp$/i;

/**
 * A link's address without a one-time code, also in an address that it leads on to: whoever wrote the link may have put
 * in the code of another account. For the log there is `withoutOtp`.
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

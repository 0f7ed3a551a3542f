/**
 * Texts that the containers add to the user agent, in lower case. Each "bridge" marker contains the marker of
 * the same container without a native bridge.
 */
export const ContainerMarkers = {
  PHONE: 'pokerphone',
  PHONE_BRIDGE: 'pokerphonebridge',
  DESKTOP: 'pokershell',
  DESKTOP_BRIDGE: 'pokershellbridge',
} as const;

/** Domains of the developers' test and demo hosts. */
export const DEBUG_DOMAINS: readonly string[] = ['testing.test', 'demo.test'];

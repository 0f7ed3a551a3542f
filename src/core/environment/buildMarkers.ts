/**
 * What the containers put into the user agent, in lower case. The marker of a container with its native bridge holds
 * the marker of the container without one.
 */
export const ContainerMarkers = {
  PHONE: 'pokerphone',
  PHONE_BRIDGE: 'pokerphonebridge',
  DESKTOP: 'pokershell',
  DESKTOP_BRIDGE: 'pokershellbridge',
} as const;

/** The domains of the developers' test and demonstration hosts. */
export const DEBUG_DOMAINS: readonly string[] = ['testing.test', 'demo.test'];

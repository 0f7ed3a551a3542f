/** Storage records that the container's start page writes for the client. */
export const CrossData = {
  CLIENT: 'cross/client',
  VERSION: 'cross/version',
  UPDATE: 'cross/update',
  LAUNCH: 'cross/@launch',
} as const;

/** Source from which the container was installed. */
export const StoreType = { APP_STORE: 'appStore', AD_HOC: 'adHoc' } as const;

/** Kinds of container, as their client records name them. */
export const ClientType = {
  ANDROID: 'containerAndroid',
  IOS: 'containerIOS',
  WIN: 'desktopWin',
  MAC: 'desktopMac',
} as const;

/** Reasons why the container opened the client. */
export const LaunchType = {
  /** The phone was offline. */
  CONNECTION: 'connection',
  APPLICATION: 'application',
  CONTAINER_UPDATE: 'containerUpdate',
  APPLICATION_UPDATE: 'applicationUpdate',
} as const;

/** The codes that the request layer itself knows, and the text for everything on the way. */
export const ZVNetError = {
  authToken_expiredCode: 'AUTH_EXPIRED',
  user_kickedoutCode: 'AUTH_ANOTHERNEW',
  system_unusable: 'CIRCUIT_BREAK',
  zvnet_commonCode: '-9999',
  zvnet_commonMsg: '请检查您的网络连接',
} as const

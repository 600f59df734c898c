export const signagePlaylistPollMs = 30_000
export const signageHeartbeatMs = 30_000
export const signageEventFlushMs = 60_000
/** So many waiting events are sent at once. */
export const signageEventBatchSize = 20

/** Each sign-in has a cache of its own. */
export const signagePlaylistCacheKey = (clientToken: string): string => `signage:lastPlaylist:${clientToken.slice(-8)}`

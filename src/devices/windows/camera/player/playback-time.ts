import { formatMediaClock } from '~/foundation/format/time'

/** "2:05"; "—" for a stream without an end. */
export const formatPlaybackTime = (seconds: number) => (Number.isFinite(seconds) ? formatMediaClock(seconds) : '—')

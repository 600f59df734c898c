/*
 * Turns the running counters of a connection into figures for its video. One step reduces the
 * stats entries to a sample, the other compares two samples, the earlier one first. No sample is
 * kept here, so the caller holds on to the last one and has no figures until it has a second.
 */
import { type Fields, numberOf } from '~/platform/bridge/json-fields'

/**
 * Rates are whole numbers, averaged between two samples; the size is that of the later one.
 */
export interface SentVideoStats {
  kbps: number
  fps: number
  w: number
  h: number
}

export interface ReceivedVideoStats extends SentVideoStats {
  /** Share of the frames that were not shown, 0 to 1. */
  dropRate: number
  /** For a frame, on average. */
  decodeMs: number
  /**
   * Those since the earlier sample, not the total.
   */
  freezes: number
}

/** The counters of a connection's video at one moment. */
export interface VideoSample {
  at: number
  bytes: number
  /**
   * Encoded frames when sending, decoded ones when receiving.
   */
  frames: number
  /**
   * Stays 0 for sent video, as do `decodeTime` and `freezes`.
   */
  dropped: number
  /** In seconds. */
  decodeTime: number
  freezes: number
  w: number
  h: number
}

export function sampleSentVideo(entries: Fields[], at: number): VideoSample {
  const sample = emptySample(at)
  for (const entry of videoOf(entries)) {
    if (entry.type === 'outbound-rtp') {
      sample.bytes = numberOf(entry.bytesSent) ?? 0
      sample.frames = numberOf(entry.framesEncoded) ?? 0
    }
    // The size is that of the source, before the encoder scales it down.
    if (entry.type === 'media-source') takeSize(sample, entry.width, entry.height)
  }
  return sample
}

export function sampleReceivedVideo(entries: Fields[], at: number): VideoSample {
  const sample = emptySample(at)
  for (const entry of videoOf(entries)) {
    if (entry.type !== 'inbound-rtp') continue
    sample.bytes = numberOf(entry.bytesReceived) ?? 0
    sample.frames = numberOf(entry.framesDecoded) ?? 0
    sample.dropped = numberOf(entry.framesDropped) ?? 0
    sample.decodeTime = numberOf(entry.totalDecodeTime) ?? 0
    sample.freezes = numberOf(entry.freezeCount) ?? 0
    takeSize(sample, entry.frameWidth, entry.frameHeight)
  }
  return sample
}

export function sentVideoStats(before: VideoSample, sample: VideoSample): SentVideoStats {
  // Samples of the same moment count as one second apart, which avoids a division by 0.
  const seconds = (sample.at - before.at) / 1000 || 1
  // A counter that fell back gives 0 and not a negative rate.
  const perSecond = (growth: number) => Math.max(0, Math.round(growth / seconds))
  return {
    kbps: perSecond(((sample.bytes - before.bytes) * 8) / 1000),
    fps: perSecond(sample.frames - before.frames),
    w: sample.w,
    h: sample.h,
  }
}

export function receivedVideoStats(before: VideoSample, sample: VideoSample): ReceivedVideoStats {
  const decoded = Math.max(0, sample.frames - before.frames)
  const dropped = Math.max(0, sample.dropped - before.dropped)
  // With 30 frames decoded and 10 dropped, the drop rate is 10 / 40 = 0.25; 0.15 seconds of
  // decoding over those 30 are 5 ms each. Without frames both are 0.
  return {
    ...sentVideoStats(before, sample),
    dropRate: decoded + dropped > 0 ? dropped / (decoded + dropped) : 0,
    decodeMs: decoded > 0 ? ((sample.decodeTime - before.decodeTime) / decoded) * 1000 : 0,
    freezes: Math.max(0, sample.freezes - before.freezes),
  }
}

const emptySample = (at: number): VideoSample => ({ at, bytes: 0, frames: 0, dropped: 0, decodeTime: 0, freezes: 0, w: 0, h: 0 })

/**
 * Sound has RTP entries with byte counters too, which would overwrite those of the video.
 */
const videoOf = (entries: Fields[]) => entries.filter(({ kind }) => kind === 'video')

/** While nothing has been measured, an entry has no size or 0. */
function takeSize(sample: VideoSample, width: unknown, height: unknown): void {
  // `||` rather than `??`, so that 0 also keeps the earlier size.
  sample.w = numberOf(width) || sample.w
  sample.h = numberOf(height) || sample.h
}

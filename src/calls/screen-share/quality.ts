import type { AdaptiveLevel } from '~/calls/engine/media-server/whip-publisher'

/** How large, how often and how heavy a shared picture may be. */
export interface ScreenQuality {
  maxWidth: number
  maxHeight: number
  fps: number
  maxBitrateKbps: number
}

export const screenCapturePresets = {
  /** A phone's screen is mostly text, and it moves little. */
  android: { maxWidth: 2560, maxHeight: 1440, fps: 15, maxBitrateKbps: 5000 },
} satisfies Record<string, ScreenQuality>

export const screenResolutionOptions = [
  { key: '1080p', width: 1920, height: 1080, label: '1080p (선명)' },
  { key: '720p', width: 1280, height: 720, label: '720p (가벼움)' },
] as const

export type ScreenResolution = (typeof screenResolutionOptions)[number]

export const screenFpsOptions = [10, 15, 24, 30] as const
export const defaultScreenResolution = '1080p'
export const defaultScreenFps = 24

export const screenResolution = (key: string): ScreenResolution =>
  screenResolutionOptions.find((option) => option.key === key) ?? screenResolutionOptions[0]

/** Enough for sharp text at this size and pace. */
function screenBitrateKbps(width: number, height: number, fps: number): number {
  return Math.min(8000, Math.max(800, Math.round((width * height * fps * 0.075) / 1000)))
}

export const screenQuality = (width: number, height: number, fps: number): ScreenQuality => ({
  maxWidth: width,
  maxHeight: height,
  fps,
  maxBitrateKbps: screenBitrateKbps(width, height, fps),
})

export const maxAdaptiveLevel = 5

/** For each level, by how much the picture shrinks and which part of the frame rate stays: text stays legible the longest. */
const steps = [
  { scale: 1, pace: 1 },
  { scale: 1, pace: 0.66 },
  { scale: 1, pace: 0.5 },
  { scale: 1, pace: 0.4 },
  { scale: 1.33, pace: 0.4 },
  { scale: 1.5, pace: 0.33 },
]

/** How a live presentation gives way when its viewers can't keep up, the full quality first. */
export function adaptiveLadder(width: number, height: number, fps: number): AdaptiveLevel[] {
  return steps.map(({ scale, pace }) => {
    const maxFramerate = pace === 1 ? fps : Math.max(6, Math.round(fps * pace))
    const [scaledWidth, scaledHeight] = [Math.round(width / scale), Math.round(height / scale)]
    return {
      scaleResolutionDownBy: scale,
      maxFramerate,
      maxBitrateKbps: screenBitrateKbps(scaledWidth, scaledHeight, maxFramerate),
      label: `${scaledHeight}p·${maxFramerate}fps`,
    }
  })
}

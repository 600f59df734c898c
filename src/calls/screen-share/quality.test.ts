/*
 * Pins the bitrate formula and the ladder built on it, as exact numbers.
 */
import { expect, test } from 'vitest'
import { adaptiveLadder, screenQuality } from './quality'

// 1920 × 1080 × 24 × 0.075 / 1000 gives 3732; 720p at 10 frames would give 691 and is raised to
// 800, and the last row is cut to 8000.
test.each([
  [1920, 1080, 24, 3732],
  [1920, 1080, 30, 4666],
  [1280, 720, 30, 2074],
  [1280, 720, 10, 800],
  [5120, 2880, 30, 8000],
])('%i × %i at %i frames may take %i kbps', (width, height, fps, kbps) => {
  expect(screenQuality(width, height, fps).maxBitrateKbps).toBe(kbps)
})

// From 10 frames, half would be 5, but the rate never falls below 6.
test.each([
  [
    [1920, 1080, 24],
    ['1080p·24fps 3732', '1080p·16fps 2488', '1080p·12fps 1866', '1080p·10fps 1555', '812p·10fps 879', '720p·8fps 800'],
  ],
  [
    [1280, 720, 30],
    ['720p·30fps 2074', '720p·20fps 1382', '720p·15fps 1037', '720p·12fps 829', '541p·12fps 800', '480p·10fps 800'],
  ],
  [
    [1280, 720, 10],
    ['720p·10fps 800', '720p·7fps 800', '720p·6fps 800', '720p·6fps 800', '541p·6fps 800', '480p·6fps 800'],
  ],
] as const)('a presentation of %j gives up frames before it gives up pixels', ([width, height, fps], levels) => {
  expect(adaptiveLadder(width, height, fps).map(({ label, maxBitrateKbps }) => `${label} ${maxBitrateKbps}`)).toEqual(levels)
})

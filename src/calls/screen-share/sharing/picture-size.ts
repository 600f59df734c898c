import type { ShareState } from './screen-share'

/** The part of the state that a measurement changes. A measurement without a picture, as before the first frame, changes nothing. */
export function pictureSize({ width, height }: { width?: number; height?: number }): Pick<ShareState, 'picture'> | object {
  return width && height ? { picture: { width, height } } : {}
}

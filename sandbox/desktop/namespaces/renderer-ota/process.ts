/*
 * Exposes the member set that the desktop's `screens` already holds, unchanged.
 */
import type { Desktop } from '../../process/desktop'

export const members = ({ screens }: Desktop) => screens.members

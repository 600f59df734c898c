import { defineSwitch } from '../../../trouble/switch'

/** Tells whoever presents how well the viewers keep up: 0 is well. */
export const hintQuality = defineSwitch<{ level: unknown }>('screens/quality')

/*
 * Maps the name of a weather icon to what is drawn for it: a mark, a gradient and the optional
 * layers of the sky. `skyOf` is the way in, and a name without an entry gets the plain sky.
 */
import { Cloud, CloudDrizzle, CloudFog, CloudLightning, CloudRain, CloudSnow, CloudSun, type LucideIcon, Sun } from 'lucide-react'
import { entryOf } from '~/foundation/store/entry-of'

export interface Sky {
  Mark: LucideIcon
  /** The stops of its gradient, from top to bottom. */
  stops: string
  sun?: 'clear' | 'veiled'
  /** The grey of the cloud deck, from 0 to 1. */
  deckGrey?: number
  falling?: 'drizzle' | 'rain' | 'snow'
  hasFog?: boolean
  hasLightning?: boolean
}

/**
 * A gradient with no layers. The `none` entry below is the same sky with a cloud deck added.
 */
const plainSky: Sky = { Mark: Cloud, stops: '#cbd5dd 0%, #e3e9ed 55%, #f1f4f6 100%' }

/**
 * The keys are looked up unchanged, so they must match the weather's `icon` exactly. Layers are
 * independent of each other: snow falls without a deck, while lightning brings rain and the
 * darkest deck, 0.5.
 */
const weatherIcons: Record<string, Sky> = {
  sun: { Mark: Sun, stops: '#3f96db 0%, #74bbea 30%, #aed8f2 60%, #e4f2fb 83%, #fdf3d8 100%', sun: 'clear' },
  'cloud-sun': { Mark: CloudSun, stops: '#63a9d8 0%, #9ecbe6 40%, #d0e4ef 72%, #f1f6f7 100%', sun: 'veiled' },
  cloud: { Mark: Cloud, stops: '#94a5b5 0%, #b4c1cd 42%, #d4dbe1 75%, #eef1f4 100%', deckGrey: 0.84 },
  'cloud-fog': { Mark: CloudFog, stops: '#adb7bf 0%, #c8d0d6 45%, #dfe4e8 100%', hasFog: true },
  'cloud-drizzle': { Mark: CloudDrizzle, stops: '#8695a4 0%, #a6b5c1 40%, #ccd6dd 78%, #e8edf0 100%', deckGrey: 0.84, falling: 'drizzle' },
  'cloud-rain': { Mark: CloudRain, stops: '#667685 0%, #8a9cab 38%, #b6c2cd 74%, #dce2e7 100%', deckGrey: 0.66, falling: 'rain' },
  'cloud-snow': { Mark: CloudSnow, stops: '#a7bacb 0%, #c9d6e1 42%, #e6edf3 76%, #ffffff 100%', falling: 'snow' },
  'cloud-lightning': {
    Mark: CloudLightning,
    stops: '#545d6f 0%, #767a92 34%, #a9adc2 70%, #d1d4df 100%',
    deckGrey: 0.5,
    falling: 'rain',
    hasLightning: true,
  },
  none: { ...plainSky, deckGrey: 0.84 },
}

/** By the weather's `icon`, or "none" for a day without weather. */
export const skyOf = (kind: string): Sky => entryOf(weatherIcons, kind) ?? plainSky

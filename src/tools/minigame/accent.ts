import type { CSSProperties } from 'react'

/** Hands a game's colour to everything inside, as `--game`. */
export const accentStyle = (accent: string): CSSProperties & { '--game': string } => ({ '--game': accent })

/** The accents are too bright for letters on white, which take a deeper shade. */
export const accentText = 'text-[color-mix(in_oklab,var(--game)_50%,var(--color-ink))]'

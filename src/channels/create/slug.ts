import { slugWordMap } from './slug-words'

export const longestSlug = 64

export const isValidSlug = (slug: string): boolean => /^[a-z0-9][a-z0-9-]{1,63}$/.test(slug)

const words = Object.entries(slugWordMap).sort(([a], [b]) => b.length - a.length)

/** The identifier a name suggests: known words in English, the rest in Latin letters. It may be empty or too short to be valid. */
export function slugFromName(name: string): string {
  const translated = words.reduce((text, [word, slugWord]) => text.replaceAll(word, `${slugWord} `), name)
  return romanizeHangul(translated)
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '')
    .slice(0, longestSlug)
}

// In the order in which Unicode composes syllables. They name letters, not sounds, and keep ㅊ and ㅕ short.
const initials = 'g kk n d tt r m b pp s ss  j jj c k t p h'.split(' ')
const vowels = 'a ae ya yae eo e ye ye o wa wae oe yo u wo we wi yu eu ui i'.split(' ')
const finals = ' g kk gs n nj nh d l lg lm lb ls lt lp lh m b bs s ss ng j ch k t p h'.split(' ')

const firstSyllable = 0xac00
const syllablesPerInitial = vowels.length * finals.length

/** Writes every Hangul syllable in Latin letters and leaves everything else as it is. */
export function romanizeHangul(text: string): string {
  return text.replace(/[가-힣]/g, (syllable) => {
    const index = syllable.charCodeAt(0) - firstSyllable
    const initial = initials[Math.floor(index / syllablesPerInitial)]
    const vowel = vowels[Math.floor((index % syllablesPerInitial) / finals.length)]
    return `${initial}${vowel}${finals[index % finals.length]}`
  })
}

import { clamp } from '~/foundation/geometry/clamp'

export interface GeneratorOptions {
  /** None stands for the usual length. */
  length: number | null
  lower: boolean
  upper: boolean
  digits: boolean
  symbols: boolean
  /** Leaves out what is easily taken for another sign. */
  excludeSimilar: boolean
}

const usualLength = 16

export const usualOptions: GeneratorOptions = {
  length: usualLength,
  lower: true,
  upper: true,
  digits: true,
  symbols: true,
  excludeSimilar: true,
}

/** The order in which they make up the pool. */
const signClasses = ['lower', 'upper', 'digits', 'symbols'] as const

const alphabets = {
  lower: 'abcdefghijklmnopqrstuvwxyz',
  upper: 'ABCDEFGHIJKLMNOPQRSTUVWXYZ',
  digits: '0123456789',
  symbols: '!@#$%^&*-_=+?',
}
const similarSigns = { lower: /[ilo]/g, upper: /[IO]/g, digits: /[01]/g, symbols: /(?!)/g }

function randomFromAlphabet(alphabet: string, count: number): string {
  const numbers = crypto.getRandomValues(new Uint32Array(count))
  return Array.from(numbers, (number) => alphabet[number % alphabet.length]).join('')
}

/** No class is forced to appear. */
export function generatePassword(options: GeneratorOptions): string {
  const pool = signClasses
    .filter((signs) => options[signs])
    .map((signs) => (options.excludeSimilar ? alphabets[signs].replace(similarSigns[signs], '') : alphabets[signs]))
    .join('')
  return randomFromAlphabet(pool || alphabets.lower, clamp(options.length || usualLength, 4, 128))
}

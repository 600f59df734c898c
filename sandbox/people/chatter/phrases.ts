import type { Dice } from '../dice'
import { monthAndDay, type OfficeClock, weekdayName } from '../office-clock'
import { withParticle } from './particles'

export type Vocabulary = Record<string, readonly string[]>

interface PhraseSetting {
  dice: Dice
  clock: OfficeClock
  moment: number
  vocabulary: Vocabulary
  /** Words already chosen in this conversation: it goes on speaking of the same thing. */
  chosen: Map<string, string>
  tagOf(speaker: string): string
  nameOf(speaker: string): string
}

const codePattern = /(```[\s\S]*?```|`[^`\n]+`)/

function choose(key: string, setting: PhraseSetting): string {
  const known = setting.chosen.get(key)
  if (known !== undefined) return known
  const words = setting.vocabulary[key.replace(/\d+$/, '')]
  if (!words) throw new Error(`No words for "${key}"`)
  const taken = new Set(setting.chosen.values())
  const left = words.filter((word) => !taken.has(word))
  const word = setting.dice.pick(left.length > 0 ? left : words)
  setting.chosen.set(key, word)
  return word
}

function buildNumber(moment: number): string {
  const date = new Date(moment)
  const digits = [date.getMonth() + 1, date.getDate(), date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, '0'))
  return `${digits.slice(0, 2).join('')}.${digits.slice(2).join('')}`
}

function wordDate(wording: string | undefined, date: Date): string {
  if (wording === 'Day') return date.toLocaleDateString('en-GB', { weekday: 'long' })
  if (wording === 'Date') return date.toLocaleDateString('en-GB', { day: 'numeric', month: 'long' })
  return wording === 'day' ? weekdayName(date) : monthAndDay(date)
}

function fillOne(slot: string, setting: PhraseSetting): string {
  if (slot.includes('|')) return setting.dice.pick(slot.split('|'))
  const range = /^(\d+)-(\d+)$/.exec(slot)
  if (range) return String(setting.dice.between(Number(range[1]), Number(range[2])))
  const later = /^(day|date|Day|Date)\+(\d+)$/.exec(slot)
  if (later) return wordDate(later[1], setting.clock.workdayAfter(setting.moment, Number(later[2])))
  if (slot === 'build') {
    const build = setting.chosen.get(slot) ?? buildNumber(setting.moment)
    setting.chosen.set(slot, build)
    return build
  }
  if (slot.startsWith('!')) return setting.nameOf(slot.slice(1))
  if (slot.startsWith('@')) return `@${setting.tagOf(slot.slice(1))}`
  const [key = '', particle] = slot.split(',')
  const word = choose(key, setting)
  return particle ? withParticle(word, particle) : word
}

/**
 * Fills the braces of a text: {one|another} takes one of them, {3-8} a number, {day+2} and {date+2} the weekday and date two working
 * days later ({Day+2} and {Date+2} in English), {@하린} a mention, {!디자인} the given name of who speaks under that label, and
 * {화면} or {화면,이} a word of the vocabulary with its particle. {화면2} is another word than {화면}. {build} numbers a build by its
 * time. Code stays as it is.
 */
export function fillPhrase(text: string, setting: PhraseSetting): string {
  return text
    .split(codePattern)
    .map((part, index) => (index % 2 === 1 ? part : part.replace(/\{([^{}\n]+)\}/g, (_, slot: string) => fillOne(slot, setting))))
    .join('')
}

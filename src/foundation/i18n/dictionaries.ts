import * as app from './texts/app'
import * as archived from './texts/archived'
import * as channelInfo from './texts/channel-info'
import * as common from './texts/common'
import * as dm from './texts/dm'
import * as errors from './texts/errors'
import * as message from './texts/message'
import * as projects from './texts/projects'
import * as sidebar from './texts/sidebar'
import * as statusBoard from './texts/status-board'
import * as threadInbox from './texts/thread-inbox'
import type { Dictionary, Locale } from './translate'

const groups = { common, app, threadInbox, statusBoard, projects, sidebar, dm, message, archived, channelInfo, errors }

/** The dotted paths that end on a text. */
export type PathsOf<Texts> = {
  [Name in keyof Texts & string]: Texts[Name] extends string ? Name : `${Name}.${PathsOf<Texts[Name]>}`
}[keyof Texts & string]

/** Every key that has a text, such as `common.cancel`. */
export type TextKey = PathsOf<{ [Group in keyof typeof groups]: (typeof groups)[Group]['ko'] }>

const dictionaryOf = (locale: Locale): Dictionary =>
  Object.fromEntries(Object.entries(groups).map(([name, texts]) => [name, texts[locale]]))

/** Each group of texts has a file of its own, with both languages side by side. */
export const translationDictionaries: Record<Locale, Dictionary> = { ko: dictionaryOf('ko'), en: dictionaryOf('en') }

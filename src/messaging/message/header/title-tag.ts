import type { TagTone } from '~/foundation/kit/marks/Tag'

const tones = {
  PASS: 'emerald',
  FAIL: 'rose',
  ERROR: 'rose',
  WARN: 'amber',
  INFO: 'sky',
  'RUN START': 'indigo',
  SUMMARY: 'indigo',
} satisfies Record<string, TagTone>

type TitleTag = keyof typeof tones

const isTitleTag = (text: string): text is TitleTag => Object.hasOwn(tones, text)

interface TaggedTitle {
  tag: TitleTag
  tone: TagTone
  rest: string
}

/** Splits "[PASS] 배포 완료", as build and test reports write their titles; null for any other title. */
export function splitTitleTag(title: string): TaggedTitle | null {
  const [, tag = '', rest = ''] = /^\[([A-Z ]+)\]\s*(.*)$/.exec(title) ?? []
  return isTitleTag(tag) ? { tag, tone: tones[tag], rest } : null
}

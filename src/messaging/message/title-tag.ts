const tagColors = {
  PASS: 'bg-emerald-50 text-emerald-700',
  FAIL: 'bg-rose-50 text-rose-700',
  ERROR: 'bg-rose-50 text-rose-700',
  WARN: 'bg-amber-50 text-amber-700',
  INFO: 'bg-sky-50 text-sky-700',
  'RUN START': 'bg-indigo-50 text-indigo-700',
  SUMMARY: 'bg-indigo-50 text-indigo-700',
}

type TitleTag = keyof typeof tagColors

const isTitleTag = (text: string): text is TitleTag => Object.hasOwn(tagColors, text)

export interface TaggedTitle {
  tag: TitleTag
  colors: string
  rest: string
}

/** Splits "[PASS] 배포 완료", as build and test reports write their titles; null for any other title. */
export function splitTitleTag(title: string): TaggedTitle | null {
  const [, tag = '', rest = ''] = /^\[([A-Z ]+)\]\s*(.*)$/.exec(title) ?? []
  return isTitleTag(tag) ? { tag, colors: tagColors[tag], rest } : null
}

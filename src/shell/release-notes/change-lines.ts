export type ChangeTag = 'new' | 'improved' | 'fixed'

export const changeTagLabels: Record<ChangeTag, string> = { new: '신규', improved: '개선', fixed: '수정' }

interface ChangeItem {
  text: string
  tag?: ChangeTag
}

interface ChangeSection {
  title?: string
  items: ChangeItem[]
}

const bulletMark = /^[-·•*]\s+/
const tagWord = /^\[(?:(new|신규)|(improved|개선)|fixed|fix|수정)\]\s*/i
const headingMark = '## '

/** Reads "- [신규] 회사 계정 통합 로그인"; bullet and tag may both be missing, and other words in brackets belong to the text. */
export function parseChangeLine(line: string): ChangeItem {
  const text = line.trim().replace(bulletMark, '')
  const tagged = tagWord.exec(text)
  if (!tagged) return { text }
  const [mark, isNew, isImproved] = tagged
  return { text: text.slice(mark.length).trim(), tag: isNew ? 'new' : isImproved ? 'improved' : 'fixed' }
}

/** A line that begins with "## " is the title of those below it. */
export function groupChangeLines(lines: readonly (string | undefined)[]): ChangeSection[] {
  const sections: ChangeSection[] = []
  for (const entry of lines) {
    const line = entry?.trim()
    if (!line) continue
    if (line.startsWith(headingMark)) {
      sections.push({ title: line.slice(headingMark.length).trim(), items: [] })
      continue
    }
    const section = sections.at(-1) ?? { items: [] }
    if (sections.length === 0) sections.push(section)
    section.items.push(parseChangeLine(line))
  }
  return sections
}

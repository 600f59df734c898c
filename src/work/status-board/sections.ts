/*
 * Defines the three texts of a status entry, with the words, icon and number of rows for each, and
 * picks out those that have been filled in. The array sets the order, and `writtenSections` keeps
 * it.
 */
import { ArrowRight, CircleCheck, type LucideIcon, TriangleAlert } from 'lucide-react'

export type SectionKey = 'today' | 'upcoming' | 'blockers'
export type EntryTexts = Record<SectionKey, string>

export interface StatusSection {
  key: SectionKey
  shortLabel: string
  label: string
  placeholder: string
  rows: number
  isOptional?: boolean
  Icon: LucideIcon
  iconColor: string
}

/** The three texts of an entry, in their order. */
export const statusComposerSections: readonly StatusSection[] = [
  {
    key: 'today',
    shortLabel: '한 일',
    label: '오늘 한 일',
    placeholder: '예) 리포트 API 연동 마무리, 코드리뷰 3건 반영',
    rows: 3,
    Icon: CircleCheck,
    iconColor: 'text-emerald-600',
  },
  {
    key: 'upcoming',
    shortLabel: '계획',
    label: '앞으로 할 일',
    placeholder: '예) 캘린더 연동 QA, 배포 준비',
    rows: 3,
    Icon: ArrowRight,
    iconColor: 'text-sky-600',
  },
  {
    key: 'blockers',
    shortLabel: '블로커',
    label: '블로커 / 도움 요청',
    placeholder: '막힌 부분이나 동료의 도움이 필요한 내용이 있다면 적어주세요',
    rows: 2,
    isOptional: true,
    Icon: TriangleAlert,
    iconColor: 'text-rose-600',
  },
]

/**
 * A text of spaces alone counts as empty. With `today` written, `upcoming` as two spaces and
 * `blockers` empty, only the `today` section comes back.
 */
export const writtenSections = (texts: EntryTexts): StatusSection[] => statusComposerSections.filter(({ key }) => texts[key].trim())

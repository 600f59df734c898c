/*
 * Holds the texts, icons and colours of the two categories, and the small rules for links and for
 * a pick's age. The labels are looked up by a pick's category, so their keys must match its
 * values.
 */
import { TreePine, Utensils } from 'lucide-react'

export const restPickCategoryLabels = {
  food: {
    label: '맛집',
    hint: '식당 · 카페 · 술집',
    question: '뭐가 맛있나요? 언제 가면 좋나요?',
    Mark: Utensils,
    markColor: 'text-orange-400',
    fill: 'linear-gradient(135deg, #fff7ed 0%, #ffedd5 55%, #fed7aa 100%)',
  },
  place: {
    label: '가볼 만한 곳',
    hint: '나들이 · 전시 · 산책',
    question: '뭐가 좋았나요? 누구랑 가면 좋나요?',
    Mark: TreePine,
    markColor: 'text-emerald-500',
    fill: 'linear-gradient(135deg, #ecfdf5 0%, #d1fae5 55%, #a7f3d0 100%)',
  },
}

export const isWebAddress = (link: string): boolean => /^https?:\/\//i.test(link)

const hourSeconds = 3600
const daySeconds = 24 * hourSeconds

/** "1분 전" at the least; from 30 days on, "2025.3.7". */
export function formatPickAge(createdAt: string): string {
  const created = new Date(createdAt)
  const seconds = (Date.now() - created.getTime()) / 1000
  // An unreadable date gives NaN, which would fail each comparison below and end as "NaN.NaN.NaN".
  if (Number.isNaN(seconds)) return ''
  // A time slightly ahead of this clock gives negative seconds and also reads "1분 전".
  if (seconds < hourSeconds) return `${Math.max(1, Math.floor(seconds / 60))}분 전`
  // Rounded down: 5,400 seconds are 1.5 hours and read "1시간 전".
  if (seconds < daySeconds) return `${Math.floor(seconds / hourSeconds)}시간 전`
  if (seconds < 30 * daySeconds) return `${Math.floor(seconds / daySeconds)}일 전`
  return `${created.getFullYear()}.${created.getMonth() + 1}.${created.getDate()}`
}

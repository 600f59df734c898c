import {
  Bell,
  Bookmark,
  Calendar,
  ChartColumn,
  Flag,
  FlaskConical,
  Folder,
  Globe,
  Heart,
  type LucideIcon,
  MessageCircle,
  Rocket,
  Star,
  Target,
  Users,
  Wrench,
  Zap,
} from 'lucide-react'

interface PaletteIcon {
  label: string
  Icon: LucideIcon
  /** Fill of its tile. */
  fill: string
  /** Colour of the glyph, and of the name beside it. */
  text: string
}

/** The icons that a zone or section can carry, in the order of the picker. */
export const sidebarIconPalette: Readonly<Record<string, PaletteIcon>> = {
  folder: { label: '폴더', Icon: Folder, fill: 'bg-amber-100', text: 'text-amber-800' },
  rocket: { label: '로켓', Icon: Rocket, fill: 'bg-violet-100', text: 'text-violet-700' },
  target: { label: '목표', Icon: Target, fill: 'bg-rose-100', text: 'text-rose-700' },
  chart: { label: '차트', Icon: ChartColumn, fill: 'bg-blue-100', text: 'text-blue-700' },
  bell: { label: '알림', Icon: Bell, fill: 'bg-orange-100', text: 'text-orange-700' },
  star: { label: '별', Icon: Star, fill: 'bg-yellow-100', text: 'text-yellow-700' },
  flag: { label: '깃발', Icon: Flag, fill: 'bg-emerald-100', text: 'text-emerald-700' },
  message: { label: '대화', Icon: MessageCircle, fill: 'bg-sky-100', text: 'text-sky-700' },
  heart: { label: '하트', Icon: Heart, fill: 'bg-pink-100', text: 'text-pink-700' },
  zap: { label: '번개', Icon: Zap, fill: 'bg-amber-100', text: 'text-amber-700' },
  bookmark: { label: '북마크', Icon: Bookmark, fill: 'bg-indigo-100', text: 'text-indigo-700' },
  flask: { label: '실험', Icon: FlaskConical, fill: 'bg-teal-100', text: 'text-teal-700' },
  wrench: { label: '도구', Icon: Wrench, fill: 'bg-slate-100', text: 'text-slate-700' },
  users: { label: '팀', Icon: Users, fill: 'bg-green-100', text: 'text-green-700' },
  calendar: { label: '일정', Icon: Calendar, fill: 'bg-cyan-100', text: 'text-cyan-700' },
  globe: { label: '글로벌', Icon: Globe, fill: 'bg-fuchsia-100', text: 'text-fuchsia-700' },
}

/** None for an emoji, which older sections have in place of an icon. */
export function sidebarIconOf(value: string | null | undefined): PaletteIcon | undefined {
  return value && Object.hasOwn(sidebarIconPalette, value) ? sidebarIconPalette[value] : undefined
}

import { FileText, FolderKanban, Hash, type LucideIcon } from 'lucide-react'

export type TargetKind = 'project' | 'proposal' | 'channel'

/** Something that stands for a channel: the channel itself, or the project or sales proposal it belongs to. */
export interface ChannelTarget {
  slug: string
  name: string
  kind: TargetKind
  /** The client of a project or proposal, the description of a channel. */
  sub?: string
  /** Of projects only. */
  year?: number
}

export interface TargetLists {
  projects: ChannelTarget[]
  proposals: ChannelTarget[]
  channels: ChannelTarget[]
}

export const noTargets: TargetLists = { projects: [], proposals: [], channels: [] }

interface TargetKindInfo {
  kind: TargetKind
  list: keyof TargetLists
  label: string
  icon: LucideIcon
  emptyText: string
}

/** In the order of the tabs and of search results. */
export const targetKinds = [
  { kind: 'project', list: 'projects', label: '진행 프로젝트', icon: FolderKanban, emptyText: '해당 연도의 프로젝트가 없습니다' },
  { kind: 'proposal', list: 'proposals', label: '제안 프로젝트', icon: FileText, emptyText: '제안 프로젝트가 없습니다' },
  { kind: 'channel', list: 'channels', label: '채널', icon: Hash, emptyText: '채널이 없습니다' },
] as const satisfies TargetKindInfo[]

const korean = new Intl.Collator('ko')

export function compareTargetNames(a: ChannelTarget, b: ChannelTarget): number {
  return korean.compare(a.name, b.name)
}

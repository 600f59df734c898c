/*
 * Words a change to a roadmap item as one line and posts it to a channel, if the settings ask for
 * that. The channel is looked up in steps, from the project to the settings to a fixed default,
 * and the morning briefing uses the same lookup without a project.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import type { VisionItem, VisionProject } from '../data/records'
import { priorityLabels, statusLabels, type VisionStatus } from '../data/vocabulary'
import { loadVisionSettings } from '../settings/settings'

export type VisionChange =
  | { kind: 'progress'; from: number; to: number }
  | { kind: 'status'; from: VisionStatus; to: VisionStatus }
  | { kind: 'decision'; text: string }
  | { kind: 'created' }
  | { kind: 'done' }

const defaultChannel = 'roadmap'

/** Where the roadmap reports to: a channel's slug. */
export const reportChannel = (project?: VisionProject): string =>
  project?.publish_channel?.trim() || loadVisionSettings().publishChannel || defaultChannel

/**
 * Gives for instance "✅ 《상용화》 [M-1] 검색 속도 완료"; without a project the name in brackets falls away.
 */
export function formatVisionChange(item: VisionItem, change: VisionChange, project?: VisionProject): string {
  const head = `${project ? `《${project.name}》 ` : ''}[${item.id}] ${item.title}`
  const priority = priorityLabels[item.priority]
  // There is no default case, so under strict type checks a new kind of change without a text here
  // fails to compile.
  switch (change.kind) {
    case 'progress':
      return `📈 ${head} — 진행 ${change.from}% → ${change.to}% (${priority})`
    case 'status':
      return `🔄 ${head} — 상태 ${statusLabels[change.from]} → ${statusLabels[change.to]}`
    case 'decision':
      return `📝 ${head} — 결정: ${change.text}`
    case 'created':
      return `🆕 ${head} 추가됨 (${priority})`
    case 'done':
      return `✅ ${head} 완료`
  }
}

/** Tells the roadmap's readers, when the settings want that. It never fails: the change itself is saved already. */
export async function publishVisionChange(
  ctx: PluginContext,
  item: VisionItem,
  change: VisionChange,
  project?: VisionProject,
): Promise<void> {
  // Asked before the permission, so nobody is warned about a missing permission for posts they
  // have not switched on.
  if (!loadVisionSettings().publishOnChange) return
  if (!ctx.publish) {
    ctx.log.warn('vision: publish 호출했으나 messenger.publish 권한 없음')
    return
  }
  try {
    // The text is built inside the `try` as well, so an error in wording it ends as a warning too.
    await ctx.publish(reportChannel(project), { body: formatVisionChange(item, change, project), priority: 'low' })
  } catch (failure) {
    ctx.log.warn('vision: publish 실패', errorMessage(failure))
  }
}

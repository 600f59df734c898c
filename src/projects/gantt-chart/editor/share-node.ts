/*
 * Writes an item's main facts into a short message and publishes it to the 'general' channel.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import type { GanttNode } from '../records'

/**
 * A missing date becomes a question mark: a start of 2026-03-01 without an end gives "2026-03-01 ~
 * ?".
 */
export const periodText = ({ start, end }: Pick<GanttNode, 'start' | 'end'>) => `${start || '?'} ~ ${end || '?'}`

export async function shareNodeToChannel(ctx: PluginContext, node: GanttNode): Promise<void> {
  // Without the right to publish this resolves after a warning instead of throwing.
  if (!ctx.publish) return void ctx.notify('메시지 발송 권한이 없습니다', 'warn')
  const lines = [
    `📊 *${node.title}* (${node.sourceLabel})`,
    `기간: ${periodText(node)}`,
    `상태: ${node.statusCategory} · 진행 ${node.progress}%`,
    ...(node.assignee ? [`담당: ${node.assignee}`] : []),
  ]
  await ctx.publish('general', { title: '간트 항목 공유', body: lines.join('\n') })
  ctx.notify('채널에 공유했습니다', 'success')
}

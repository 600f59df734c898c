import type { TagTone } from '~/foundation/kit/marks/Tag'
import type { OutgoingWebhook } from '~/platform/bridge/namespaces/integrations'
import { isDone } from '../administered-list'

/** The server gives up on a receiver after so many failures in a row. */
const failuresToStop = 20

export function outgoingWebhookStatus({ active, last_status, consecutive_failures }: OutgoingWebhook): { text: string; tone: TagTone } {
  if (!active) return { text: consecutive_failures >= failuresToStop ? '자동중지' : '중지됨', tone: 'rose' }
  if (last_status === null) return { text: '대기', tone: 'slate' }
  return isDone(last_status) ? { text: `정상 ${last_status}`, tone: 'emerald' } : { text: `실패 ${last_status}`, tone: 'amber' }
}

/** "긴급, 배포" */
export function splitTriggerWords(text: string): string[] {
  return text
    .split(',')
    .map((word) => word.trim())
    .filter(Boolean)
}

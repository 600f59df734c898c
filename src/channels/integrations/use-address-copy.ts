import { useState } from 'react'
import { copyText } from '~/foundation/actions/clipboard'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { type IncomingWebhook, webhookAddress } from './webhook-client'

const markedMs = 2000

/** Copies the whole address of a webhook. The one copied last is marked for a moment, if it really was copied. */
export function useAddressCopy() {
  const [copiedId, setCopiedId] = useState<string | null>(null)
  const copy = async (webhook: IncomingWebhook) => {
    const serverUrl = useAppStore.getState().settings?.server_url
    if (!serverUrl) return
    if (!(await copyText(webhookAddress(serverUrl, webhook)))) {
      toast('복사에 실패했습니다.', 'error')
      return
    }
    setCopiedId(webhook._id)
    setTimeout(() => setCopiedId(null), markedMs)
  }
  return { copiedId, copy }
}

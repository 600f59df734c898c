import { copyText } from '~/foundation/actions/clipboard'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { useCopyMark } from './use-copy-mark'
import { type IncomingWebhook, webhookAddress } from './webhook-client'

/** Copies the whole address of a webhook. The one copied last is marked for a moment, if it really was copied. */
export function useAddressCopy() {
  const { copiedId, markCopied } = useCopyMark()
  const copy = async (webhook: IncomingWebhook) => {
    const serverUrl = useAppStore.getState().settings?.server_url
    if (!serverUrl) return
    if (await copyText(webhookAddress(serverUrl, webhook))) markCopied(webhook._id)
    else toast('복사에 실패했습니다.', 'error')
  }
  return { copiedId, markCopied, copy }
}

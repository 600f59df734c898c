import { useCopied } from '~/foundation/actions/use-copied'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { type IncomingWebhook, webhookAddress } from './service'

/** Copies the whole address of a webhook. The one copied last is marked for a moment, if it really was copied. */
export function useAddressCopy() {
  const { copiedId, markCopied, copy: copyText } = useCopied(2000)
  const copy = async (webhook: IncomingWebhook) => {
    const serverUrl = useAppStore.getState().settings?.server_url
    if (!serverUrl) return
    if (!(await copyText(webhookAddress(serverUrl, webhook), webhook._id))) toast('복사에 실패했습니다.', 'error')
  }
  return { copiedId, markCopied, copy }
}

/*
 * Has the host download one attachment of a mail card and turns the outcome into a toast: saved,
 * refused, failed or not supported. A download that the user canceled stays silent, and a thrown
 * failure is caught here, so callers have nothing to handle.
 */
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import type { SavedAttachment } from '~/platform/bridge/namespaces/mail'

const failedText = '다운로드에 실패했습니다.'

/** Saves an attachment of a registered mail and tells how it went. */
export async function saveCardAttachment(cardId: string, position: number, filename: string): Promise<void> {
  try {
    // Where the host has no such method, the optional call gives undefined, which the next check
    // reports as a version that needs an update.
    const answer = await hostPart('mail').card.downloadAttachment?.(cardId, position, filename)
    if (!answer) toast('이 버전에서는 카드 첨부 다운로드를 지원하지 않습니다. 앱을 업데이트해 주세요.', 'error')
    else if (answer.saved) toast(`${filename || '첨부'} 저장됨`, 'success')
    else if (!answer.canceled) toast(refusalText(answer), 'error')
  } catch (failure) {
    toast(errorMessage(failure, failedText), 'error')
  }
}

function refusalText({ blocked, policy, error }: SavedAttachment): string {
  // With a policy reason the two parts are joined by the dash; without one the filter drops the
  // gap, so no dash is left hanging.
  if (blocked) return ['보안 정책으로 차단된 첨부입니다', policy?.reason].filter(Boolean).join(' — ')
  return error || failedText
}

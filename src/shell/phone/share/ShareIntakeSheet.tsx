import { useEffect, useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { useConversationChosen } from '~/foundation/conversations/conversation-chosen'
import { endDraft } from '~/foundation/drafts/drafts'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { useAppStore } from '~/foundation/store/app-store'
import { createUserStore } from '~/foundation/store/user-change'
import { dismissToast, toast } from '~/foundation/toast/toast'
import { ShareSheet, shareTextKey } from './ShareSheet'
import { readPendingShare, type SharedContent, subscribeShareReceived } from './shared-content'

interface Intake {
  /** Each share gets a sheet of its own. */
  number: number
  share: SharedContent | null
  /** Aside, it waits behind a notice while the user looks at a conversation. */
  sheet: 'open' | 'aside' | 'closed'
}

/** Waits also while its user signs in again. */
const useIntake = createUserStore((): Intake => ({ number: 0, share: null, sheet: 'closed' }))
const moveSheet = (sheet: Intake['sheet']) => useIntake.setState({ sheet })

/** Takes what other apps of the phone share and asks where it is to go. */
export function ShareIntakeSheet() {
  const isSignedIn = useAppStore((state) => Boolean(state.settings?.user_tag))
  const { number, share, sheet } = useIntake()
  const [isSending, setIsSending] = useState(false)

  const receive = (received: SharedContent | null | undefined) => {
    if (!received || isSending) return
    handBackDraft(shareTextKey, '새로 공유한 내용이 열렸습니다. 입력하던 내용을 복사해 두세요.')
    useIntake.setState({ number: number + 1, share: received, sheet: 'open' })
  }
  useSubscription(subscribeShareReceived, receive)
  useLoad(isSignedIn ? 'pending share' : null, () => readPendingShare(), { onLoaded: receive })

  const isOpen = isSignedIn && sheet === 'open'
  const isAside = isSignedIn && sheet === 'aside'
  // Whoever taps a push wants to read that message first.
  useConversationChosen(isOpen && !isSending, () => moveSheet('aside'))
  useEffect(() => {
    if (!isAside) return
    const onClick = () => moveSheet('open')
    const notice = toast('공유 받은 내용을 아직 보내지 않았습니다.', 'info', { duration: 0, action: { label: '이어서 보내기', onClick } })
    return () => dismissToast(notice)
  }, [isAside])

  if (!share) return null
  return (
    <ShareSheet
      key={number}
      open={isOpen}
      share={share}
      isSending={isSending}
      onSending={setIsSending}
      onClose={() => {
        endDraft(shareTextKey)
        moveSheet('closed')
      }}
    />
  )
}

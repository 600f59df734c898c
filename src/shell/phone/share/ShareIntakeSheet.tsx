import { useEffect, useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { useConversationChosen } from '~/foundation/conversations/conversation-chosen'
import { endDraft } from '~/foundation/drafts/drafts'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { useAppStore } from '~/foundation/store/app-store'
import { onUserChange } from '~/foundation/store/user-change'
import { dismissToast, toast } from '~/foundation/toast/toast'
import { ShareSheet, shareTextKey } from './ShareSheet'
import { readPendingShare, type SharedContent, subscribeShareReceived } from './shared-content'

interface Intake {
  /** Each share gets a sheet of its own. */
  number: number
  share: SharedContent
  /** Aside, it waits behind a notice while the user looks at a conversation. */
  sheet: 'open' | 'aside' | 'closed'
}

/** Takes what other apps of the phone share and asks where it is to go. */
export function ShareIntakeSheet() {
  const isSignedIn = useAppStore((state) => Boolean(state.settings?.user_tag))
  const [intake, setIntake] = useState<Intake | null>(null)
  const [isSending, setIsSending] = useState(false)

  const receive = (share: SharedContent | null | undefined) => {
    if (!share || isSending) return
    handBackDraft(shareTextKey, '새로 공유한 내용이 열렸습니다. 입력하던 내용을 복사해 두세요.')
    setIntake({ number: (intake?.number ?? 0) + 1, share, sheet: 'open' })
  }
  useSubscription(subscribeShareReceived, receive)
  useLoad(isSignedIn ? 'pending share' : null, () => readPendingShare(), { onLoaded: receive })

  const isOpen = isSignedIn && intake?.sheet === 'open'
  const isAside = isSignedIn && intake?.sheet === 'aside'
  const moveSheet = (sheet: Intake['sheet']) => setIntake((now) => now && { ...now, sheet })
  // Whoever taps a push wants to read that message first.
  useConversationChosen(isOpen && !isSending, () => moveSheet('aside'))
  // The next user must not find it.
  useEffect(() => onUserChange(() => setIntake((now) => (now?.sheet === 'aside' ? null : now))), [])
  useEffect(() => {
    if (!isAside) return
    const onClick = () => setIntake((now) => now && { ...now, sheet: 'open' })
    const notice = toast('공유 받은 내용을 아직 보내지 않았습니다.', 'info', { duration: 0, action: { label: '이어서 보내기', onClick } })
    return () => dismissToast(notice)
  }, [isAside])

  if (!intake) return null
  return (
    <ShareSheet
      key={intake.number}
      open={isOpen}
      share={intake.share}
      isSending={isSending}
      onSending={setIsSending}
      onClose={() => {
        endDraft(shareTextKey)
        moveSheet('closed')
      }}
    />
  )
}

import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { endDraft } from '~/foundation/drafts/drafts'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { useAppStore } from '~/foundation/store/app-store'
import { ShareSheet, shareTextKey } from './ShareSheet'
import { readPendingShare, type SharedContent, subscribeShareReceived } from './shared-content'

interface Intake {
  /** Each share gets a sheet of its own. */
  number: number
  share: SharedContent
  isOpen: boolean
}

/** Takes what other apps of the phone share and asks where it is to go. */
export function ShareIntakeSheet() {
  const isSignedIn = useAppStore((state) => Boolean(state.settings?.user_tag))
  const [intake, setIntake] = useState<Intake | null>(null)
  const [isSending, setIsSending] = useState(false)

  const receive = (share: SharedContent | null | undefined) => {
    if (!share || isSending) return
    handBackDraft(shareTextKey, '새로 공유한 내용이 열렸습니다. 입력하던 내용을 복사해 두세요.')
    setIntake({ number: (intake?.number ?? 0) + 1, share, isOpen: true })
  }
  useSubscription(subscribeShareReceived, receive)
  useLoad(isSignedIn ? 'pending share' : null, () => readPendingShare(), { onLoaded: receive })

  if (!intake) return null
  return (
    <ShareSheet
      key={intake.number}
      open={intake.isOpen && isSignedIn}
      share={intake.share}
      isSending={isSending}
      onSending={setIsSending}
      onClose={() => {
        endDraft(shareTextKey)
        setIntake({ ...intake, isOpen: false })
      }}
    />
  )
}

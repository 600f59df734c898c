import { useEffect, useEffectEvent, useState } from 'react'
import { useAppStore } from '~/foundation/store/app-store'
import { ShareSheet } from './ShareSheet'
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

  const receive = useEffectEvent((share: SharedContent) => {
    if (!isSending) setIntake({ number: (intake?.number ?? 0) + 1, share, isOpen: true })
  })
  useEffect(() => subscribeShareReceived((share) => receive(share)), [])
  useEffect(() => {
    if (!isSignedIn) return
    let isMounted = true
    void readPendingShare().then((share) => {
      if (share && isMounted) receive(share)
    })
    return () => {
      isMounted = false
    }
  }, [isSignedIn])

  if (!intake) return null
  return (
    <ShareSheet
      key={intake.number}
      open={intake.isOpen && isSignedIn}
      share={intake.share}
      isSending={isSending}
      onSending={setIsSending}
      onClose={() => setIntake({ ...intake, isOpen: false })}
    />
  )
}

import { CircleCheck } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useIsOpen } from '~/foundation/async/use-is-open'
import { useVaultLock } from '../lock/use-vault-lock'
import { MasterStep } from './MasterStep'
import { NoPinStep, PinStep } from './PinStep'
import { VaultCard } from './VaultCard'

const doneShownMs = 800

/** Creates the vault, and then offers a PIN. One instance serves both states of the lock. */
export function VaultSetupWizard() {
  const { pin, completeSetup } = useVaultLock()
  const [step, setStep] = useState<'master' | 'pin' | 'done'>('master')
  /** Kept from the first step for enrolling the PIN, and no longer. */
  const [masterPassword, setMasterPassword] = useState('')
  const isOpen = useIsOpen()
  // Whoever goes elsewhere instead of choosing a PIN has an open vault without one.
  useEffect(() => completeSetup, [completeSetup])

  const skip = () => {
    setMasterPassword('')
    completeSetup()
  }
  if (step === 'master') {
    return (
      <MasterStep
        onCreated={(password) => {
          if (!isOpen()) return completeSetup()
          setMasterPassword(password)
          setStep('pin')
        }}
      />
    )
  }
  if (step === 'pin') {
    if (!pin.backendAvailable) return <NoPinStep onSkip={skip} />
    return (
      <PinStep
        masterPassword={masterPassword}
        onSkip={skip}
        onEnrolled={() => {
          setMasterPassword('')
          setStep('done')
          setTimeout(completeSetup, doneShownMs)
        }}
      />
    )
  }
  return (
    <VaultCard label="vault 준비 완료">
      <div role="status" className="flex flex-col items-center gap-2 py-4 text-center">
        <CircleCheck size={28} className="text-emerald-600" />
        <h2 className="text-ink text-title">vault 준비 완료</h2>
        <p className="text-muted">잠시 후 비밀번호 목록으로 이동합니다.</p>
      </div>
    </VaultCard>
  )
}

/*
 * Registers a new display by the code that its player shows. What is typed lives in a draft, and
 * submitting by button or by Enter in the code field runs the same action. That action tidies the
 * texts, checks the code's length, claims the display and then ends the draft before telling the
 * parent. A failure goes to the parent as a message and leaves the dialog and its input as they
 * are.
 */
import { useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { errorMessage } from '~/platform/bridge/errors'
import { type NewDisplay, signageApi } from '../../service'
import { OrientationField } from './OrientationField'

interface PairDisplayDialogProps {
  onClose(): void
  /**
   * Gets what the claim returned, which the parent puts into its notice as the name.
   */
  onClaimed(name: string): void
  onError(text: string): void
}

/**
 * Counted after trimming, so ' ab1 ' has three characters and is refused without a request.
 */
const shortestCode = 4
const nothingTyped: NewDisplay = { code: '', name: '', region: '', location: '', orientation: 'landscape' }

export function PairDisplayDialog({ onClose, onClaimed, onError }: PairDisplayDialogProps) {
  const [typed, setTyped, endTyped] = useDraft<NewDisplay>('signage-pairing', nothingTyped)
  // Lays the change over what is typed so far, so the other fields keep their text.
  const set = (change: Partial<NewDisplay>) => setTyped({ ...typed, ...change })
  const claim = useAction(
    async () => {
      // The field shows capitals through its styling alone, and the typed value may still be in
      // small letters. ' a1b2c3 ' is sent as 'A1B2C3'.
      const code = typed.code.trim().toUpperCase()
      // Thrown inside the action, so the hint takes the same way to the user as a failed request
      // does.
      if (code.length < shortestCode) throw new Error('플레이어 화면에 표시된 등록 코드를 입력하세요')
      const { name, region, location, orientation } = typed
      const display = { code, name: name.trim(), region: region.trim(), location: location.trim(), orientation }
      const claimed = await signageApi.claimDisplay(display)
      // Reached only after a successful claim; a mistyped code can be corrected without filling in
      // the rest again.
      endTyped()
      onClaimed(claimed)
    },
    { onFailure: (failure) => onError(errorMessage(failure)) },
  )
  // Closing by hand discards the input, so a later opening begins with empty fields.
  const close = () => {
    endTyped()
    onClose()
  }
  return (
    <Modal
      open
      busy={claim.isBusy}
      title="화면 추가 (페어링)"
      description="전용 플레이어 화면에 표시된 등록 코드를 입력하세요."
      onClose={close}
      bodyClassName="space-y-3"
      footer={
        <>
          <Button disabled={claim.isBusy} onClick={close}>
            취소
          </Button>
          <Button variant="primary" busy={claim.isBusy} onClick={() => claim.run()}>
            등록
          </Button>
        </>
      }
    >
      <TextField
        label="등록 코드"
        autoFocus
        autoComplete="off"
        placeholder="A1B2C3"
        className="[&_input]:font-mono [&_input]:uppercase [&_input]:tracking-[0.3em]"
        value={typed.code}
        onChange={(event) => set({ code: event.target.value })}
        onKeyDown={(event) => isEnter(event) && claim.run()}
      />
      <TextField
        label="화면 이름"
        placeholder="예: 1층 로비 좌측"
        value={typed.name}
        onChange={(event) => set({ name: event.target.value })}
      />
      <div className="grid grid-cols-2 gap-3">
        <TextField label="지역" placeholder="예: 수도권" value={typed.region} onChange={(event) => set({ region: event.target.value })} />
        <TextField
          label="위치"
          placeholder="예: 본사 1F"
          value={typed.location}
          onChange={(event) => set({ location: event.target.value })}
        />
      </div>
      <OrientationField value={typed.orientation} onChange={(orientation) => set({ orientation })} />
    </Modal>
  )
}

import { useDraft } from '~/foundation/drafts/use-draft'
import { useWrites } from '../iam/use-writes'

export interface CreationProps {
  onClose(): void
  /** After the new record was made. */
  onDone(): unknown
}

/** The form of a new team or group, kept until it was sent or closed, and what its `FormDialog` needs. */
export function useCreation<Form extends object>(draftKey: string, empty: Form, { onClose, onDone }: CreationProps) {
  const [form, setForm, endDraft] = useDraft(draftKey, empty)
  const close = () => {
    endDraft()
    onClose()
  }
  const { write, isBusy } = useWrites(() => {
    close()
    onDone()
  }, draftKey)
  const change = (part: Partial<Form>) => setForm({ ...form, ...part })
  return { form, change, write, dialog: { submitLabel: '생성', isBusy, onClose: close } }
}

/*
 * Collects the naming and the permissions of a new role in one draft and creates the role from it.
 * Sending checks the naming first, then waits for the server, and only then ends the draft and
 * hands the new id to the parent. Closing ends the draft too. An unmount that goes through neither
 * path does not call `endDraft`.
 */
import { Shield } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { toggled } from '~/foundation/kit/choices/toggled'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { toast } from '~/foundation/toast/toast'
import { labelOf, permissionGroupLabels } from '../iam/labels'
import type { IamCatalog } from '../iam/records'
import { iamApi } from '../iam/service'
import { KeyText } from '../pieces/badges'
import { FormDialog } from '../pieces/FormDialog'
import { checkedNaming, emptyNaming, NamingFields } from '../pieces/NamingFields'

interface CreateRoleDialogProps {
  catalog: IamCatalog
  onClose(): void
  /** With the new role's id. */
  onDone(id: string): void
}

/**
 * Without the assertion the empty array would be typed as one that accepts no strings, and ticking
 * a key would not compile.
 */
const newRole = { ...emptyNaming, ticked: [] as string[] }

export function CreateRoleDialog({ catalog, onClose, onDone }: CreateRoleDialogProps) {
  const [form, setForm, endDraft] = useDraft('org-new-role', newRole)
  const { ticked } = form
  const create = useAction(async () => {
    const naming = checkedNaming(form)
    // Without a checked naming nothing is sent, and the form stays as it is.
    if (!naming) return
    // A refusal throws here, so the steps below are skipped: the dialog stays open and the draft
    // keeps what was entered.
    const id = await iamApi.createRole({ ...naming, permissions: ticked })
    toast('역할이 생성되었습니다', 'success')
    endDraft()
    onDone(id)
  })
  const close = () => {
    endDraft()
    onClose()
  }
  // The naming fields and the checkboxes write to the same form, so each change spreads the old
  // form first. Otherwise a new name would drop `ticked`, and a tick would drop the name.
  return (
    <FormDialog
      size="lg"
      title="역할 생성"
      icon={<Shield size={18} />}
      submitLabel="생성"
      isBusy={create.isBusy}
      onSubmit={create.run}
      onClose={close}
    >
      <NamingFields
        value={form}
        onChange={(naming) => setForm({ ...form, ...naming })}
        examples={{ slug: 'finance-manager', name: '재무 관리자' }}
      />
      <FieldGroup label={`권한 (${ticked.length})`} className="col-span-full">
        <div className="max-h-72 scroll-pt-7 overflow-y-auto rounded-8 border border-line">
          {Object.entries(catalog).map(([group, entries]) => (
            <section key={group}>
              <h3 className="sticky top-0 z-1 bg-sunken px-3 py-1 font-semibold text-small text-soft">
                {labelOf(permissionGroupLabels, group)}
              </h3>
              {entries.map(({ key, label }) => (
                <Checkbox
                  key={key}
                  className="flex! px-3 py-1.5 hover:bg-sunken"
                  checked={ticked.includes(key)}
                  onChange={() => setForm({ ...form, ticked: toggled(ticked, key) })}
                  label={
                    <>
                      <span className="min-w-0 flex-1 truncate">{label}</span>
                      <KeyText>{key}</KeyText>
                    </>
                  }
                />
              ))}
            </section>
          ))}
        </div>
      </FieldGroup>
    </FormDialog>
  )
}

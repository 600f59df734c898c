/*
 * Collects the details of a new member in a draft and sends them as an invitation. Submitting
 * tidies the form, stops with a warning if the tag is blank, and otherwise waits for the server,
 * shows a notice, closes and calls `onDone`. If the request fails, the dialog stays open with what
 * was typed.
 */
import { UserPlus } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import type { IamRole } from '../iam/records'
import { type Invitation, iamApi } from '../iam/service'
import { FormDialog } from '../pieces/FormDialog'
import { slugOptions } from '../pieces/slug-options'

interface InviteMemberDialogProps {
  roles: readonly IamRole[]
  onClose(): void
  onDone(): unknown
}

/**
 * Serves as both the starting form and its type, so a new field has to be added here first.
 */
const emptyForm = { tag: '', name: '', email: '', kind: 'internal', role: '' }

/**
 * Blank optional entries become undefined instead of empty strings: a name of two spaces counts as
 * not given.
 */
const invitationOf = (form: typeof emptyForm): Invitation => ({
  user_tag: form.tag.trim(),
  display_name: form.name.trim() || undefined,
  email: form.email.trim() || undefined,
  user_kind: form.kind,
  role_slug: form.role || undefined,
  status: 'active',
})

export function InviteMemberDialog({ roles, onClose, onDone }: InviteMemberDialogProps) {
  const [form, setForm, endDraft] = useDraft('org-invitation', emptyForm)
  const field = (name: keyof typeof emptyForm) => ({
    value: form[name],
    // Copies the other fields along, since `setForm` is given the whole form.
    onChange: (event: { target: { value: string } }) => setForm({ ...form, [name]: event.target.value }),
  })
  // Used for cancelling and after success, so both end the draft; a failed request does not come
  // here.
  const close = () => {
    endDraft()
    onClose()
  }
  const invite = useAction(
    async () => {
      const invitation = invitationOf(form)
      if (!invitation.user_tag) return toast('사용자 태그를 입력하세요', 'warn')
      const { role_warning } = await iamApi.invite(invitation)
      // A role warning comes with an invitation that was made, so the dialog closes in this case
      // too instead of inviting a second time.
      if (role_warning) toast(`초대됨 (역할 경고: ${role_warning})`, 'warn')
      else toast('회원이 초대되었습니다', 'success')
      close()
      // Not awaited, so the busy flag does not wait for what the caller does next.
      onDone()
    },
    { errorText: (failure) => errorMessage(failure, '초대 실패') },
  )

  return (
    <FormDialog
      title="회원 초대"
      icon={<UserPlus size={18} />}
      submitLabel="초대"
      isBusy={invite.isBusy}
      onSubmit={invite.run}
      onClose={close}
    >
      <TextField
        autoFocus
        label="사용자 태그 *"
        placeholder="gildong.hong@example.com"
        autoCapitalize="none"
        className="col-span-full"
        {...field('tag')}
      />
      <TextField label="표시 이름" placeholder="홍길동" {...field('name')} />
      <TextField label="이메일" placeholder="(선택)" inputMode="email" {...field('email')} />
      <SelectField label="유형" {...field('kind')}>
        <option value="internal">내부</option>
        <option value="external">외부(게스트)</option>
      </SelectField>
      <SelectField label="초기 역할" {...field('role')}>
        {slugOptions('없음', roles)}
      </SelectField>
    </FormDialog>
  )
}

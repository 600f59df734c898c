/*
 * Shows one member in a modal, loading the detail by tag and splitting it into identity, facts,
 * roles and effective permissions. The rights of the viewer decide which sections offer controls.
 * The sections that can change something share one writes object, so a change in flight in one
 * disables the controls of the others too.
 */
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { Loading } from '~/foundation/kit/states/Loading'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import type { IamRole, IamWhoami } from '../iam/records'
import { holds } from '../iam/rights'
import { iamApi } from '../iam/service'
import { useIamDetail } from '../iam/use-iam-detail'
import { MemberFacts, MemberIdentity } from './member-facts'
import { EffectivePermissions, MemberRoles } from './member-rights'

interface MemberDetailDialogProps {
  tag: string
  me: IamWhoami
  roles: readonly IamRole[]
  grades: readonly string[]
  onClose(): void
  onChanged(): unknown
}

export function MemberDetailDialog({ tag, me, roles, grades, onClose, onChanged }: MemberDetailDialogProps) {
  const { detail, writes } = useIamDetail(tag, iamApi.member, { onClose, onChanged })
  // Falls back to the tag while the detail is loading, and also for an empty display name, which
  // is why this is || and not ??.
  const name = detail?.member.display_name || tag
  return (
    <Modal open size="lg" title={name} icon={<ProfileAvatar tag={tag} display={name} />} onClose={onClose}>
      {detail ? (
        <div className="space-y-4 pt-1">
          <MemberIdentity member={detail.member} mayDeactivate={holds(me, 'members.deactivate')} writes={writes} />
          <MemberFacts member={detail.member} grades={grades} mayEdit={holds(me, 'members.edit')} writes={writes} />
          <MemberRoles detail={detail} roles={roles} mayAssign={holds(me, 'members.role.assign')} writes={writes} />
          <EffectivePermissions effective={detail.effective} />
        </div>
      ) : (
        <Loading />
      )}
    </Modal>
  )
}

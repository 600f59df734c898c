/*
 * Shows one role with its permissions and holders, and saves changed ticks without overwriting
 * what others changed meanwhile. Ticks live in `ticks`, above this component, because a reload
 * remounts it under another key. A toggle records the new list there, and a save merges that list
 * with the newest stored permissions. After the save the role is reloaded first, and only then is
 * the saved list made the base for further ticks. Granting and archiving depend on rights of their
 * own.
 */
import { SectionCard } from '~/foundation/dashboard/SectionCard'
import { isSame } from '~/foundation/edits/changed-fields'
import { mergeList } from '~/foundation/edits/merge'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { toggled } from '~/foundation/kit/choices/toggled'
import { Tag } from '~/foundation/kit/marks/Tag'
import { DetailPanel, DetailSection } from '~/foundation/kit/page/DetailPanel'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { labelOf, permissionGroupLabels } from '../iam/labels'
import type { IamCatalog, IamGroup, IamRole, IamWhoami } from '../iam/records'
import { grantsEverything, holds } from '../iam/rights'
import { iamApi } from '../iam/service'
import { useWrites, type Write } from '../iam/use-writes'
import { KeyText } from '../pieces/badges'
import { ArchiveRow } from '../pieces/sections'
import { RoleHolders } from './RoleHolders'
import type { RoleTicks } from './role-ticks'

interface RoleDetailProps {
  role: IamRole
  catalog: IamCatalog
  groups: readonly IamGroup[]
  me: IamWhoami
  ticks: RoleTicks
  onChanged(): unknown
}

const archiveRole = (role: IamRole): Write => ({
  question: `역할 "${role.name}"을(를) 보관할까요?`,
  send: () => iamApi.deleteRole(role.id),
  done: '역할이 보관되었습니다',
})

/** Another role, or the same one reloaded, needs another `key`. */
export function RoleDetail({ role, catalog, groups, me, ticks, onChanged }: RoleDetailProps) {
  const { write, isBusy } = useWrites(onChanged)
  // Already merged with the role as loaded, so it can differ from the list that was recorded at
  // the last click.
  const ticked = ticks.of(role)
  // A newly ticked key goes to the end. Keys that the catalog lacks have no checkbox but stay in
  // the list, so saving does not drop them.
  const toggle = (key: string) => ticks.change(role, toggled(ticked, key))
  const send = async () => {
    // Others may have changed the same role since.
    const roles = await iamApi.roles().catch(() => [])
    // If the request failed or the role is not in the answer, the role on screen stands in.
    // Nothing then counts as changed by others, and the merge gives just `ticked`.
    const newest = roles.find(({ id }) => id === role.id) ?? role
    // Merges three lists: what was loaded, what is ticked, and what is stored now. Loaded `one`,
    // ticked `one, two` and stored `one, three` send `one, two, three`. Sending `ticked` alone
    // would take `three` away again.
    await iamApi.updateRole(role.id, { permissions: mergeList(role.permissions, ticked, newest.permissions) })
  }
  // The checkboxes stay usable during a save. This closure keeps the `role` and `ticked` of the
  // click, so later ticks do not slip into the running request.
  const save = () => {
    // With a colleague's changes that came onto the screen, so that only what is ticked from here on is left over.
    ticks.change(role, ticked)
    return write({ send, done: '역할 권한이 저장되었습니다' }, async () => {
      // Until then the screen holds the role as it was.
      await onChanged()
      // Ending earlier would make the saved tick vanish for a moment: with `one, two` as both base
      // and ticks, and `one` still on screen, the missing `two` would look like a removal by
      // somebody else.
      ticks.endSave(role.id, ticked)
    })
  }
  // Governs the checkboxes only. A system role can still be granted by those who hold
  // `roles.assign`.
  const mayEdit = holds(me, 'roles.edit') && !role.system

  return (
    <DetailPanel
      label="역할 상세"
      title={
        <div className="flex items-center gap-2">
          <h2 className="truncate">{role.name}</h2>
          {role.system && <Tag>시스템</Tag>}
        </div>
      }
      actions={
        !isSame(ticked, role.permissions) && (
          <Button variant="primary" size="small" className="mr-1" disabled={isBusy} onClick={() => void save()}>
            저장
          </Button>
        )
      }
    >
      <DetailSection>
        <p className="mb-3 text-soft">{role.description || <KeyText>{role.slug}</KeyText>}</p>
        {grantsEverything(role) ? (
          <NoticeStrip>이 역할은 전체 권한(*)을 보유합니다. (수정 불가)</NoticeStrip>
        ) : (
          <div className="columns-xs gap-3">
            {Object.entries(catalog).map(([group, entries]) => (
              <div key={group} className="break-inside-avoid pb-3">
                <SectionCard title={labelOf(permissionGroupLabels, group)}>
                  {entries.map((entry) => (
                    <PermissionLine
                      key={entry.key}
                      entry={entry}
                      checked={ticked.includes(entry.key)}
                      disabled={!mayEdit}
                      onToggle={toggle}
                    />
                  ))}
                </SectionCard>
              </div>
            ))}
          </div>
        )}
      </DetailSection>
      <DetailSection>
        <RoleHolders roleSlug={role.slug} groups={groups} mayAssign={holds(me, 'roles.assign')} />
      </DetailSection>
      {holds(me, 'roles.delete') && !role.system && (
        <DetailSection>
          <ArchiveRow label="역할 보관" disabled={isBusy} onArchive={() => write(archiveRole(role))} />
        </DetailSection>
      )}
    </DetailPanel>
  )
}

interface PermissionLineProps {
  entry: IamCatalog[string][number]
  checked: boolean
  disabled: boolean
  onToggle(key: string): void
}

/**
 * Hands the key back to `onToggle`, so all lines can share one handler.
 */
function PermissionLine({ entry: { key, label, desc }, checked, disabled, onToggle }: PermissionLineProps) {
  return (
    <Checkbox
      className="flex! py-1"
      checked={checked}
      disabled={disabled}
      onChange={() => onToggle(key)}
      label={
        <span className="min-w-0">
          <span className="text-ink">{label}</span> <KeyText>{key}</KeyText>
          <span className="block truncate text-muted text-small" title={desc}>
            {desc}
          </span>
        </span>
      }
    />
  )
}

/*
 * Shows the roles as a list beside the detail of the selected one, and opens the dialog for a new
 * role. Roles and catalog are loaded together and reloaded after each change; the groups are
 * loaded separately and do not hold up the page. Only the id of the selection is kept, and the
 * role is looked up in the latest answer. Unsaved ticks belong to the parent and so outlast the
 * remount of the detail.
 */
import { Plus, Shield } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { ListDetail } from '~/foundation/kit/page/ListDetail'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { useIsNarrow } from '~/foundation/window/viewport'
import type { IamRole, IamWhoami } from '../iam/records'
import { grantsEverything, holds } from '../iam/rights'
import { iamApi } from '../iam/service'
import { useIamLoad } from '../iam/use-iam-load'
import { TabContent } from '../pieces/TabContent'
import { CreateRoleDialog } from './CreateRoleDialog'
import { RoleDetail } from './RoleDetail'
import type { RoleTicks } from './role-ticks'

/**
 * Both requests run at once, and if either fails the whole load fails: the detail cannot be drawn
 * without the catalog.
 */
async function loadRolesAndCatalog() {
  const [roles, catalog] = await Promise.all([iamApi.roles(), iamApi.catalog()])
  return { roles, catalog }
}

export function RolesTab({ me, ticks }: { me: IamWhoami; ticks: RoleTicks }) {
  // Undefined until the first choice; empty once there is none.
  const [selectedId, setSelectedId] = useState<string>()
  const [isCreating, setCreating] = useState(false)
  const isNarrow = useIsNarrow()
  // `??` replaces only an undefined id. After the detail was closed the id is an empty string, so
  // a reload does not open the first role again.
  const load = useIamLoad('roles', loadRolesAndCatalog, {
    // On a phone the first role would cover the list before anybody has seen it.
    onLoaded: ({ roles }) => setSelectedId((id) => id ?? (isNarrow ? undefined : roles[0]?.id)),
  })
  // The first argument is undefined until the roles are there and then follows their round.
  // Without an answer the list is empty, so the detail still works, with no group to choose.
  const groups = useLoad(load.data && load.round, () => iamApi.groups(), { keepPrevious: true }).data ?? []
  // The new id is selected before the reload brings its role. Until then the lookup below finds
  // nothing, and `onLoaded` leaves the id alone because it is already set.
  const showCreated = (id: string) => {
    setCreating(false)
    setSelectedId(id)
    void load.reload()
  }

  return (
    <TabContent load={load} className="min-h-0 flex-1">
      {({ roles, catalog }) => {
        // Undefined for an empty id, and for a role that is gone from the latest answer, such as
        // one just archived; the detail is then left out.
        const role = roles.find(({ id }) => id === selectedId)
        const onCreate = holds(me, 'roles.create') ? () => setCreating(true) : undefined
        // The `key` of the detail holds the load round as well as the id, so a reload mounts it
        // afresh. State kept inside it, such as an unfolded grant form, is lost then.
        return (
          <>
            <ListDetail
              sideWidth={256}
              list={<RoleList roles={roles} selectedId={selectedId} onSelect={setSelectedId} onCreate={onCreate} />}
              detail={
                role && (
                  <RoleDetail
                    key={`${load.round} ${role.id}`}
                    role={role}
                    catalog={catalog}
                    groups={groups}
                    me={me}
                    ticks={ticks}
                    onChanged={load.reload}
                  />
                )
              }
              placeholder={<EmptyState icon={<Shield size={20} />} title="역할을 선택하세요" />}
              onClose={() => setSelectedId('')}
            />
            {isCreating && <CreateRoleDialog catalog={catalog} onClose={() => setCreating(false)} onDone={showCreated} />}
          </>
        )
      }}
    </TabContent>
  )
}

interface RoleListProps {
  roles: readonly IamRole[]
  selectedId: string | undefined
  onSelect(id: string): void
  /** Absent for those who may not. */
  onCreate?(): void
}

/**
 * The second line of a row gives the kind and the extent of a role: a custom one with three keys
 * reads `커스텀 · 3`, while one that grants everything shows a word instead of a number.
 */
function RoleList({ roles, selectedId, onSelect, onCreate }: RoleListProps) {
  return (
    <>
      <div className="flex h-11 shrink-0 items-center justify-between pr-2.5 pl-5 narrow:pl-4">
        <h2 className="font-semibold text-small text-soft">역할 {roles.length}</h2>
        {onCreate && (
          <IconButton label="역할 생성" onClick={onCreate}>
            <Plus />
          </IconButton>
        )}
      </div>
      <ul aria-label="역할 목록" className="min-h-0 flex-1 overflow-y-auto pb-2">
        {roles.map((role) => (
          <li key={role.id}>
            <ListRow
              twoLines
              active={role.id === selectedId}
              aria-current={role.id === selectedId}
              startElement={<Shield size={16} />}
              title={role.name}
              metaElements={[`${role.system ? '시스템' : '커스텀'} · ${grantsEverything(role) ? '전권' : role.permissions.length}`]}
              onClick={() => onSelect(role.id)}
            />
          </li>
        ))}
      </ul>
    </>
  )
}

import { useState } from 'react'
import { mergeList } from '~/foundation/edits/merge'
import type { IamRole } from '../iam/records'

type RolePermissions = Pick<IamRole, 'id' | 'permissions'>

/** What is ticked for each role and not saved yet. It outlives a look at something else in the console, but not the console. */
export function useRoleTicks() {
  const [unsaved, setUnsaved] = useState<ReadonlyMap<string, { before: string[]; ticked: string[] }>>(new Map())
  return {
    /** The ticked keys, in a role that others may have changed since. */
    of({ id, permissions }: RolePermissions): string[] {
      const left = unsaved.get(id)
      return left ? mergeList(left.before, left.ticked, permissions) : permissions
    },
    change: ({ id, permissions }: RolePermissions, ticked: string[]) =>
      setUnsaved((held) => new Map(held).set(id, { before: permissions, ticked })),
    /** What was ticked during the save is from now on a change of what was saved. */
    endSave: (id: string, saved: string[]) =>
      setUnsaved((held) => new Map(held).set(id, { before: saved, ticked: held.get(id)?.ticked ?? saved })),
  }
}

export type RoleTicks = ReturnType<typeof useRoleTicks>

import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { toast } from '~/foundation/toast/toast'
import type { DepartmentRecord } from './records'
import { departmentsApi, refusalStatus } from './service'

export interface Editing {
  draft: DepartmentRecord
  isNew: boolean
}

function objectionTo({ draft, isNew }: Editing): string | undefined {
  if (isNew && !/^[a-z0-9][a-z0-9-]{0,63}$/.test(draft.slug)) return 'slug 은 소문자/숫자/하이픈만 가능합니다.'
  return draft.name.trim() ? undefined : '부서 이름을 입력하세요.'
}

const tellSaveFailure = (text: string) => toast(text, 'error', { title: '저장 실패' })

/** The departments and what can be done to them. Whether the user may is known only from the server's refusals. */
export function useDepartments() {
  const [isForbidden, setIsForbidden] = useState(false)
  const [editing, setEditing] = useState<Editing>()

  const list = useLoad('departments', departmentsApi.list, {
    onFailure(failure) {
      const status = refusalStatus(failure)
      if (status === 401 || status === 403) setIsForbidden(true)
      else console.error('Failed to load departments', failure)
    },
  })

  const save = useAction(
    async (edited: Editing) => {
      const objection = objectionTo(edited)
      if (objection) return tellSaveFailure(objection)
      const department = { ...edited.draft, name: edited.draft.name.trim() }
      await (edited.isNew ? departmentsApi.create(department) : departmentsApi.update(department))
      toast(edited.isNew ? '부서를 추가했습니다.' : '부서를 수정했습니다.', 'success')
      setEditing((shown) => {
        if (shown === edited) return undefined
        // What was changed meanwhile is still to be saved, here or in another department.
        return shown?.draft.slug === department.slug ? { ...shown, isNew: false } : shown
      })
      void list.reload()
    },
    {
      keyOf: ({ draft }) => draft.slug,
      onFailure(failure) {
        const status = refusalStatus(failure)
        if (status === undefined) reportError(failure)
        else if (status === 403) setIsForbidden(true)
        else tellSaveFailure(status === 409 ? '이미 존재하는 slug 입니다.' : `HTTP ${status}`)
      },
    },
  )

  const deactivate = useAction(
    async ({ slug, name }: DepartmentRecord) => {
      if (!(await askConfirmation({ title: `'${name}' 부서를 비활성화하시겠습니까? (라우팅 대상에서 제외)` }))) return
      await departmentsApi.deactivate(slug)
      void list.reload()
    },
    {
      keyOf: ({ slug }) => slug,
      onFailure(failure) {
        if (refusalStatus(failure) === 403) setIsForbidden(true)
        else console.error('[routing] deactivation failed', failure)
      },
    },
  )

  return { list, isForbidden, editing, setEditing, save: save.run, deactivate: deactivate.run }
}

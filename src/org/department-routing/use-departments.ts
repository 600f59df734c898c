import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { mergeFields } from '~/foundation/edits/merge'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import type { DepartmentRecord } from './records'
import { departmentsApi, refusalStatus } from './service'

/** A department's form as it is saved. */
export interface DepartmentSave {
  edited: DepartmentRecord
  /** What the form was opened with; undefined for a new department. */
  opened: DepartmentRecord | undefined
}

function objectionTo({ edited, opened }: DepartmentSave): string | undefined {
  if (!opened && !/^[a-z0-9][a-z0-9-]{0,63}$/.test(edited.slug)) return 'slug 은 소문자/숫자/하이픈만 가능합니다.'
  return edited.name.trim() ? undefined : '부서 이름을 입력하세요.'
}

/** The departments and what can be done to them. Whether the user may is known only from the server's refusals. */
export function useDepartments() {
  const [isForbidden, setIsForbidden] = useState(false)

  const list = useLoad('departments', departmentsApi.list, {
    onFailure(failure) {
      const status = refusalStatus(failure)
      if (status === 401 || status === 403) setIsForbidden(true)
      else console.error('Failed to load departments', failure)
    },
  })

  const save = useAction(
    async ({ edited, opened }: DepartmentSave) => {
      const objection = objectionTo({ edited, opened })
      if (objection) throw new Error(objection)
      requireReadFields()
      const department = { ...edited, name: edited.name.trim() }
      await (opened ? departmentsApi.update(await withNewest(opened, department)) : departmentsApi.create(department))
      toast(opened ? '부서를 수정했습니다.' : '부서를 추가했습니다.', 'success')
      void list.reload()
    },
    {
      // A new department's slug may be what is put right.
      keyOf: ({ opened }) => opened?.slug ?? '',
      onFailure(failure) {
        const status = refusalStatus(failure)
        if (status === 403) setIsForbidden(true)
        else toast(status === 409 ? '이미 존재하는 slug 입니다.' : errorMessage(failure), 'error', { title: '저장 실패' })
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
        else toast(errorMessage(failure), 'error')
      },
    },
  )

  return {
    ...{ list, isForbidden, isSaving: save.isBusy },
    /** Answers whether it was saved. */
    save: save.run,
    deactivate: deactivate.run,
  }
}

/** The server takes a department whole: what was changed here goes into it as it is by now. */
async function withNewest(opened: DepartmentRecord, edited: DepartmentRecord): Promise<DepartmentRecord> {
  const list = await departmentsApi.list().catch(() => undefined)
  const newest = list?.departments.find(({ slug }) => slug === edited.slug)
  return newest ? mergeFields(opened, edited, newest) : edited
}

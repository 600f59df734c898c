/*
 * Draws the department routing page and decides which editor is open over it. The departments, the
 * saving state and the actions come from useDepartments; only the choice of editor is held here.
 * Rows and the add button set that choice, and closing a form clears it. A forbidden answer takes
 * the place of the whole page, so no control is left that the server would refuse.
 */
import { Lock, Plus } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { SettingsNote } from '~/foundation/kit/settings/SettingsNote'
import { SettingsPage } from '~/foundation/kit/settings/SettingsPage'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { ClassifyTestPanel } from './ClassifyTestPanel'
import { DepartmentRow } from './DepartmentRow'
import { DepartmentForm, NewDepartmentForm } from './editor/department-forms'
import { RoutingLogPanel } from './RoutingLogPanel'
import type { DepartmentList, DepartmentRecord } from './records'
import { useDepartments } from './use-departments'

const title = '부서 라우팅'

/** The settings tab in which administrators say which messages concern which department. */
export function DepartmentRoutingSettings() {
  const { list, isForbidden, isSaving, save, deactivate } = useDepartments()
  // Undefined means no editor, "new" the blank form, and a record the form for that department.
  // The record only serves to find the current one by slug in the list; it is used itself when the
  // list no longer has it.
  const [editing, setEditing] = useState<DepartmentRecord | 'new'>()
  // Has to stay below the hooks, since React needs the same hooks to run in each render.
  if (isForbidden) return <AdministratorsOnly />
  // Undefined until a list is there, which is not the same as an empty one: the page shows loading
  // or a failure for the first, and "no departments" only for the second.
  const departments = list.data?.departments
  // Shared by both forms, so a new department and an edited one are saved and closed the same way.
  const form = { isSaving, onSave: save, onClose: () => setEditing(undefined) }
  return (
    <SettingsPage
      title={title}
      description="채널에 올라온 메시지를 백그라운드에서 분석해, 관련된 부서의 담당 직원에게 자동으로 알림을 보냅니다."
    >
      {list.data && <RoutingBanner list={list.data} />}
      <ClassifyTestPanel />
      <SettingsSection title="부서 목록">
        {!departments && list.isLoading && (
          <SettingsNote>
            <Spinner />
            불러오는 중…
          </SettingsNote>
        )}
        {!departments && !list.isLoading && <SettingsNote muted>부서 목록을 불러오지 못했습니다.</SettingsNote>}
        {departments?.length === 0 && <SettingsNote muted>등록된 부서가 없습니다.</SettingsNote>}
        {departments?.map((department) => (
          <DepartmentRow
            key={department.slug}
            department={department}
            onEdit={() => setEditing(department)}
            onDeactivate={() => void deactivate(department)}
          />
        ))}
        <div className="flex justify-end pt-3">
          <Button variant="primary" icon={<Plus size={14} />} onClick={() => setEditing('new')}>
            부서 추가
          </Button>
        </div>
      </SettingsSection>
      <RoutingLogPanel />
      {editing === 'new' && <NewDepartmentForm {...form} />}
      {editing && editing !== 'new' && (
        <DepartmentForm department={departments?.find(({ slug }) => slug === editing.slug) ?? editing} {...form} />
      )}
    </SettingsPage>
  )
}

/**
 * Uses the same title as the full page but offers no buttons, only the notice.
 */
function AdministratorsOnly() {
  return (
    <SettingsPage title={title} description="채널 메시지를 분석해 관련 부서 직원에게 자동으로 알립니다.">
      <SettingsSection>
        <SettingsNote muted>
          <Lock size={14} />
          부서 라우팅은 관리자만 설정·관리할 수 있습니다.
        </SettingsNote>
      </SettingsSection>
    </SettingsPage>
  )
}

/**
 * Tells why no notifications go out. Routing that is switched off outranks shadow mode: with both
 * set, only the warning appears.
 */
function RoutingBanner({ list }: { list: DepartmentList }) {
  if (!list.routing_enabled) {
    return (
      <NoticeStrip level="warn">
        현재 서버에서 라우팅이 꺼져 있습니다 (ROUTING_ENABLED=false). 부서·규칙은 설정해 둘 수 있으나, 켜기 전까지는 실제 알림이 발송되지
        않습니다.
      </NoticeStrip>
    )
  }
  // Routing is on and really sends, so there is nothing to announce.
  if (!list.routing_shadow) return null
  return (
    <p role="note" className="rounded-8 bg-sky-50 px-3 py-2 text-sky-700 text-small">
      🔎 관찰(shadow) 모드 — 메시지를 분석해 아래 로그에 <strong>“보냈을 대상”만 기록</strong>하고 실제 알림은 보내지 않습니다. 매칭
      빈도·키워드를 확인해 폭주가 없는지 점검한 뒤 실발송으로 전환하세요.
    </p>
  )
}

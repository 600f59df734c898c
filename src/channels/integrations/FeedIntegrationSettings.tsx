/*
 * Shows administrators the feed integrations and lets them add, test, run, pause, edit and remove
 * them. Each action on an existing record goes through `list.whileBusy`, which marks its id as
 * busy, and then through a `useAction` run that sends the request. Whatever changes a record is
 * followed by a reload, so the rows show what the server holds rather than a local guess. A test
 * reloads nothing. Once the server has answered that the user may not see the records, a note
 * takes the place of the whole page.
 */
import { ShieldAlert } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { SettingsNote } from '~/foundation/kit/settings/SettingsNote'
import { SettingsPage } from '~/foundation/kit/settings/SettingsPage'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { toast } from '~/foundation/toast/toast'
import type { FeedIntegration } from '~/platform/bridge/namespaces/integrations'
import { isDone, requireDone, useAdministeredList } from './administered-list'
import { FeedContract } from './feeds/FeedContract'
import { FeedEditor, NewFeedForm } from './feeds/FeedIntegrationForm'
import { FeedIntegrationRow } from './feeds/FeedIntegrationRow'
import { FeedRunHistory } from './feeds/FeedRunHistory'
import { type FeedIntegrationDraft, feedIntegrationSpec } from './feeds/feed-draft'
import { useRunHistory } from './feeds/run-history'

/**
 * A missing body stays null, which `useAdministeredList` treats as a failure. A body without
 * `integrations` becomes an empty list instead and is shown as "none registered".
 */
async function fetchIntegrations() {
  const { status, data } = await api.feedIntegrations.list()
  return { status, data: data && (data.integrations ?? []) }
}

/**
 * Reached only for statuses that are neither 2xx nor 403, which the caller deals with first. A
 * 500, for example, reads "HTTP 500".
 */
function creationErrorText(status: number): string {
  if (status === 404) return '대상 채널을 찾을 수 없습니다.'
  return status === 400 ? '입력값(URL/스케줄/암호화 키)을 확인하세요.' : `HTTP ${status}`
}

/** Outside services whose news the server fetches on a schedule and posts into channels. */
export function FeedIntegrationSettings() {
  const list = useAdministeredList(fetchIntegrations, 'Failed to load feed integrations')
  const history = useRunHistory()
  const [isAdding, setAdding] = useState(false)
  // A single id, so opening the editor of one row closes that of another. The open history is
  // tracked apart from it, so one row may show both.
  const [editedId, setEditedId] = useState<string | null>(null)

  // Runs outside `list.whileBusy`, as there is no record id yet; the form is told of
  // `creation.isBusy` instead. A 403 turns the page into the administrators' note, while other
  // refusals become an error.
  const creation = useAction(
    async (draft: FeedIntegrationDraft, onCreated: () => void) => {
      // Thrown before anything is sent, so the form and its draft stay as they are.
      if (!draft.channel_slug) throw new Error('대상 채널을 선택하세요.')
      requireReadFields()
      const { status } = await api.feedIntegrations.create({ ...feedIntegrationSpec(draft), channel_slug: draft.channel_slug })
      if (isDone(status)) {
        // Ends the draft and closes the form. It comes after the status check, so a refused
        // creation loses no input, and before the reload, so the form does not stay open while the
        // list is read.
        onCreated()
        toast('채널 피드 연동을 생성했습니다.', 'success')
        await list.reload()
      } else if (status === 403) list.forbid()
      else throw new Error(creationErrorText(status))
    },
    { keyOf: () => 'new', errorTitle: '생성 실패' },
  )
  const editing = useAction(
    async (id: string, changes: object, onSaved: () => void) => {
      requireReadFields()
      // Throws on any status outside 200 to 299, which skips `onSaved` and so leaves the editor
      // open with its draft.
      requireDone(await api.feedIntegrations.update(id, changes))
      onSaved()
      toast('연동을 수정했습니다.', 'success')
      await list.reload()
    },
    { keyOf: (id) => id, errorTitle: '수정 실패' },
  )
  const testing = useAction(
    async (id: string) => {
      const { status, data } = await api.feedIntegrations.test(id)
      // The status in the body wins over that of the request itself. If the request gives 200 but
      // the body says 401, the message shows HTTP 401.
      const answered = data?.status ?? status
      // A missing body counts as a failed test too. The error text in the body is preferred to the
      // general one.
      if (!data?.ok) throw new Error(data?.error || `연결 실패 (HTTP ${answered})`)
      toast(`연결 성공 — 항목 ${data.sample}건 확인 (HTTP ${answered})`, 'success', { title: '테스트' })
    },
    { keyOf: (id) => id, errorTitle: '테스트' },
  )
  const running = useAction(
    async (id: string) => {
      const { data } = await api.feedIntegrations.run(id)
      // Both are read again before the outcome is judged, so that a failed run also shows in the
      // row and in the open history.
      await Promise.all([list.reload(), history.load.reload()])
      // Failure is read from the body: none at all, or one whose status is "error".
      if (!data || data.status === 'error') throw new Error(data?.error || '실행 실패')
      // Left out when nothing was recalled. With 3 posted and 1 recalled the toast ends in "게시 3건,
      // 회수 1건", with 0 recalled in "게시 3건".
      const recalled = data.recalled ? `, 회수 ${data.recalled}건` : ''
      toast(`실행 완료 — 게시 ${data.posted}건${recalled}`, 'success', { title: '지금 실행' })
    },
    { keyOf: (id) => id, errorTitle: '지금 실행' },
  )
  const switching = useAction(
    async ({ _id, active }: FeedIntegration) => {
      // Flips the state the row was last drawn with, not one read anew.
      const answer = await api.feedIntegrations.update(_id, { active: !active })
      // The list is reloaded before the answer is checked, so the row is brought up to date even
      // when the server refuses. The removal below keeps the same order.
      await list.reload()
      requireDone(answer)
    },
    { keyOf: ({ _id }) => _id },
  )
  const removal = useAction(
    async (id: string) => {
      const answer = await api.feedIntegrations.remove(id)
      await list.reload()
      requireDone(answer)
      toast('연동을 삭제했습니다.', 'success')
    },
    { keyOf: (id) => id },
  )

  // Has to stay below all the hooks: React needs the same hooks to be called on every render, and
  // this condition can change between two of them.
  if (list.isForbidden) {
    return (
      <SettingsPage title="채널 피드 연동" description="외부 서비스 결과를 채널에 자동 게시합니다.">
        <SettingsNote muted>
          <ShieldAlert size={16} />
          채널 피드 연동은 관리자만 등록·관리할 수 있습니다.
        </SettingsNote>
      </SettingsPage>
    )
  }

  const askToRemove = async ({ _id, name }: FeedIntegration) => {
    const title = `연동 '${name}'을(를) 삭제할까요? (이미 게시된 채널 메시지는 남습니다)`
    // The question is asked outside `whileBusy`, so the row is not busy while the dialog is open,
    // and declining sends nothing.
    if (await askConfirmation({ title, confirmLabel: '삭제', variant: 'danger' })) await list.whileBusy(_id, () => removal.run(_id))
  }

  return (
    <SettingsPage title="채널 피드 연동" description="외부 서비스(GET /v1/feed)의 결과를 설정한 시각에 채널 메시지로 자동 게시합니다.">
      <FeedContract />
      {isAdding ? (
        <SettingsSection title="새 연동">
          <NewFeedForm isBusy={creation.isBusy} onSubmit={creation.run} onClose={() => setAdding(false)} />
        </SettingsSection>
      ) : (
        <Button className="w-full" onClick={() => setAdding(true)}>
          + 새 연동 추가
        </Button>
      )}
      <SettingsSection title="등록된 연동">
        {list.isLoading && (
          <SettingsNote muted>
            <Spinner /> 불러오는 중…
          </SettingsNote>
        )}
        <LoadFailure load={list.load} />
        {list.isEmpty && <SettingsNote muted>등록된 연동이 없습니다.</SettingsNote>}
        {list.records.map((integration) => {
          const id = integration._id
          // Comes from the ids given to `whileBusy`, so work on one record leaves the buttons of
          // the others usable.
          const isBusy = list.busyIds.includes(id)
          const isHistoryOpen = history.openId === id
          const isEditorOpen = editedId === id
          return (
            <FeedIntegrationRow
              key={id}
              integration={integration}
              isBusy={isBusy}
              isHistoryOpen={isHistoryOpen}
              isEditorOpen={isEditorOpen}
              onTest={() => void list.whileBusy(id, () => testing.run(id))}
              onRun={() => void list.whileBusy(id, () => running.run(id))}
              onToggleHistory={() => history.toggle(id)}
              onToggleEditor={() => setEditedId(isEditorOpen ? null : id)}
              onToggleActive={() => void list.whileBusy(id, () => switching.run(integration))}
              onRemove={() => void askToRemove(integration)}
            >
              {isHistoryOpen && <FeedRunHistory load={history.load} />}
              {isEditorOpen && (
                <FeedEditor
                  integration={integration}
                  isBusy={isBusy}
                  onSubmit={(changes, onSaved) => void list.whileBusy(id, () => editing.run(id, changes, onSaved))}
                  // Another integration may have been opened meanwhile.
                  onClose={() => setEditedId((shown) => (shown === id ? null : shown))}
                />
              )}
            </FeedIntegrationRow>
          )
        })}
      </SettingsSection>
    </SettingsPage>
  )
}

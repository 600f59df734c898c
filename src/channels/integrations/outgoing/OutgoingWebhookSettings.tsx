/*
 * Lists the outgoing webhooks and lets an administrator add, test, pause, resume, remove them and
 * copy their secrets. The list hook holds the records, the busy ids and whether access was
 * refused; the actions here call the server and then reload through it. Row actions run inside the
 * hook's busy wrapper, which is what disables the buttons of that row. A refusal on creation is
 * passed to the same hook, so the form and the list give way to a note together.
 */
import { ShieldAlert } from 'lucide-react'
import { useCopied } from '~/foundation/actions/use-copied'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { SettingsNote } from '~/foundation/kit/settings/SettingsNote'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { toast } from '~/foundation/toast/toast'
import { listOf } from '~/platform/bridge/json-fields'
import { type OutgoingWebhook, readOutgoingWebhook } from '~/platform/bridge/namespaces/integrations'
import { isDone, requireDone, useAdministeredList } from '../administered-list'
import { OutgoingWebhookForm } from './OutgoingWebhookForm'
import { OutgoingWebhookRow } from './OutgoingWebhookRow'

/**
 * Hands the status on beside the records, so that the list hook can judge the answer. Missing data
 * stays as it is and is not read as a list.
 */
async function fetchWebhooks() {
  const { status, data } = await api.outgoingWebhooks.list()
  return { status, data: data && listOf(readOutgoingWebhook)(data.webhooks) }
}

/** The outside addresses that channels report their messages to. */
export function OutgoingWebhookSettings() {
  const list = useAdministeredList(fetchWebhooks, 'Failed to load outgoing webhooks')
  const { copiedId, markCopied } = useCopied(2000)

  // The reload comes before the check, so the row shows the server's state even when the update
  // was refused. Keying by id keeps the runs of different webhooks apart.
  const switching = useAction(
    async ({ _id, active }: OutgoingWebhook) => {
      const answer = await api.outgoingWebhooks.update(_id, { active: !active })
      await list.reload()
      requireDone(answer)
    },
    { keyOf: ({ _id }) => _id },
  )
  const testing = useAction(
    async (id: string) => {
      const { status, data } = await api.outgoingWebhooks.test(id)
      await list.reload()
      // Prefers the receiver's status from the data and falls back to that of the request: 200
      // with a receiver's 500 gives "status 500", while 502 without data gives "status 502".
      const answered = `status ${data ? data.status : status}`
      // Both must hold, since the request can succeed although the receiver turned the test
      // message down.
      if (!isDone(status) || !data?.ok) throw new Error(answered)
      toast(answered, 'success', { title: '테스트 성공' })
    },
    { keyOf: (id) => id, errorTitle: '테스트 실패' },
  )
  const removal = useAction(
    async (id: string) => {
      const answer = await api.outgoingWebhooks.remove(id)
      await list.reload()
      requireDone(answer)
    },
    { keyOf: (id) => id },
  )
  const askToRemove = async ({ _id, name }: OutgoingWebhook) => {
    const question = { title: `'${name}' 발신 웹훅을 삭제하시겠습니까?`, confirmLabel: '삭제', variant: 'danger' } as const
    // The row becomes busy only after the user confirms, so cancelling the dialog leaves it
    // untouched.
    if (await askConfirmation(question)) await list.whileBusy(_id, () => removal.run(_id))
  }
  const copySecret = async ({ _id, signing_secret }: OutgoingWebhook) => {
    // A rejected write is turned into a plain result, and a bridge without this method gives
    // undefined. Both end in the log below and never in the copied mark.
    const answer = await api.writeTextToClipboard?.(signing_secret).catch((failure) => ({ ok: false, error: failure }))
    if (answer?.ok) markCopied(_id)
    else console.error('copy secret failed', answer)
  }

  // Comes after all the hooks, because React needs them called in the same order on each render.
  if (list.isForbidden) {
    return (
      <SettingsSection title="발신 웹훅 (Outgoing)">
        <SettingsNote muted>
          <ShieldAlert size={16} />
          발신 웹훅은 관리자만 등록·관리할 수 있습니다.
        </SettingsNote>
      </SettingsSection>
    )
  }
  return (
    <>
      <SettingsSection title="발신 웹훅 추가 (채널 → 외부 URL)">
        <OutgoingWebhookForm onCreated={() => void list.reload()} onForbidden={list.forbid} />
      </SettingsSection>
      <SettingsSection title="등록된 발신 웹훅">
        {list.isLoading && (
          <SettingsNote muted>
            <Spinner />
            불러오는 중…
          </SettingsNote>
        )}
        <LoadFailure load={list.load} />
        {list.isEmpty && <SettingsNote muted>등록된 발신 웹훅이 없습니다.</SettingsNote>}
        {list.records.map((webhook) => (
          <OutgoingWebhookRow
            key={webhook._id}
            webhook={webhook}
            isBusy={list.busyIds.includes(webhook._id)}
            isCopied={copiedId === webhook._id}
            onCopySecret={() => void copySecret(webhook)}
            onTest={() => void list.whileBusy(webhook._id, () => testing.run(webhook._id))}
            onToggle={() => void list.whileBusy(webhook._id, () => switching.run(webhook))}
            onRemove={() => void askToRemove(webhook)}
          />
        ))}
      </SettingsSection>
    </>
  )
}

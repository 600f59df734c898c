/*
 * Manages the addresses through which other programs post into channels, with the outgoing
 * webhooks as a section at the end. Creating or deleting one refreshes the list from the server. A
 * new webhook's address is copied straight away, by the same `copy` that the button in its row
 * uses. Rows show just a short form of the token, but whatever way the user copies it, the full
 * address reaches the clipboard. The form keeps its name and channel as drafts until the creation
 * has succeeded.
 */
import { Trash2 } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { TextField } from '~/foundation/kit/fields/TextField'
import { CopiedMark } from '~/foundation/kit/marks/CopiedMark'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { SettingsNote } from '~/foundation/kit/settings/SettingsNote'
import { SettingsPage } from '~/foundation/kit/settings/SettingsPage'
import { SettingsRow } from '~/foundation/kit/settings/SettingsRow'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { createSearches, unpickedWarning } from '~/foundation/pickers/unpicked'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { CreateWebhookButton } from './CreateWebhookButton'
import { OutgoingWebhookSettings } from './outgoing/OutgoingWebhookSettings'
import {
  createIncomingWebhook,
  deleteIncomingWebhook,
  fetchIncomingWebhooks,
  type IncomingWebhook,
  shortToken,
  webhookAddress,
} from './service'
import { ChannelTag, TargetChannelField, useTargetChannel } from './TargetChannel'
import { useAddressCopy } from './use-address-copy'

/** The addresses at which other systems post into channels, and those to which channels report. */
export function IncomingWebhookSettings() {
  const list = useLoad('webhooks', () => fetchIncomingWebhooks(), {
    onFailure: (failure) => console.error('Failed to load webhooks:', failure),
  })
  const { data: webhooks, isLoading, refresh } = list
  // One id for the whole list, so at most one row is marked as copied. `copy` is for the button
  // and for new webhooks, `markCopied` for a row whose own copy handler has already filled the
  // clipboard.
  const { copiedId, markCopied, copy } = useAddressCopy()

  const removal = useAction(
    async ({ _id }: IncomingWebhook) => {
      // Asked inside the action, so declining simply ends the run, with no request and no error.
      if (!(await askConfirmation({ title: '정말 이 웹훅을 삭제하시겠습니까?', confirmLabel: '삭제', variant: 'danger' }))) return
      await deleteIncomingWebhook(_id)
      // Reached only if the deletion did not throw. Otherwise the list stays as it is and the
      // failure goes to `useAction`.
      await refresh()
    },
    { keyOf: ({ _id }) => _id, errorTitle: '웹훅 삭제 실패' },
  )

  return (
    <SettingsPage
      title="연동 (Webhooks)"
      description="외부 프로그램(예: GitHub, Jenkins 등)에서 채널로 알림을 보낼 수 있는 Incoming Webhook을 관리합니다."
    >
      <SettingsSection title="새 웹훅 추가">
        <NewWebhookForm
          onCreated={(webhook) => {
            // Not awaited, so copying the address does not have to wait for the list.
            void refresh()
            // The server may hand back no webhook. Then nothing is copied, and the new one is to
            // be found in the refreshed list.
            if (webhook) void copy(webhook)
          }}
        />
      </SettingsSection>
      <SettingsSection title="등록된 웹훅 목록">
        {isLoading && (
          <SettingsNote muted>
            <Spinner />
            불러오는 중…
          </SettingsNote>
        )}
        <LoadFailure load={list} />
        {webhooks?.length === 0 && <SettingsNote muted>등록된 웹훅이 없습니다.</SettingsNote>}
        {webhooks?.map((webhook) => (
          <WebhookRow
            key={webhook._id}
            webhook={webhook}
            isCopied={copiedId === webhook._id}
            onCopied={() => markCopied(webhook._id)}
            onCopy={() => void copy(webhook)}
            onRemove={() => void removal.run(webhook)}
          />
        ))}
      </SettingsSection>
      <OutgoingWebhookSettings />
    </SettingsPage>
  )
}

/** `onCreated` gets the new webhook, where the server hands it back. */
function NewWebhookForm({ onCreated }: { onCreated(webhook: IncomingWebhook | undefined): void }) {
  // `useTargetChannel` adds "-channel" to this key, so its draft does not collide with that of the
  // name, which uses the key as it is.
  const [channel, setChannel, endChannel] = useTargetChannel('settings:new-webhook')
  const [name, setName, endDraft] = useDraft('settings:new-webhook', '')
  // Passed as a function, so React calls it only for the first render. The form then keeps one
  // object, into which the channel field notes what is typed.
  const [searches] = useState(createSearches)
  const creation = useAction(
    async () => {
      // Text may have been typed into the channel field without a channel being picked. `channel`
      // would then still be the earlier one, and the webhook would go there unnoticed.
      const warning = unpickedWarning(searches.unpicked())
      if (warning) return toast(warning, 'warn')
      const webhook = await createIncomingWebhook(channel, name.trim())
      // The drafts end only after the server has answered, so a failed creation keeps the input.
      // `endDraft` gets the name as the draft holds it, not the trimmed one that was sent.
      endDraft(name)
      endChannel()
      onCreated(webhook)
    },
    { errorTitle: '웹훅 생성 실패' },
  )
  const create = (event: FormEvent) => {
    // Keeps the browser from sending the form itself and loading the page anew.
    event.preventDefault()
    // The button is disabled for a blank name only, so a missing channel is caught here. A name of
    // nothing but spaces counts as blank.
    if (name.trim() && channel) void creation.run()
  }
  return (
    <form onSubmit={create} className="space-y-3 py-2.5">
      <div className="grid grid-cols-2 gap-3 narrow:grid-cols-1">
        <TargetChannelField value={channel} onChange={setChannel} onType={(text) => searches.note('channel', text)} />
        <TextField
          label="웹훅 이름 (예: GitHub Deploy)"
          placeholder="연동 이름을 입력하세요"
          maxLength={40}
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
      </div>
      <div className="flex">
        <CreateWebhookButton isCreating={creation.isBusy} disabled={!name.trim()} />
      </div>
    </form>
  )
}

interface WebhookRowProps {
  webhook: IncomingWebhook
  isCopied: boolean
  /** The user has copied the address by hand. */
  onCopied(): void
  /**
   * Asks the parent to do the copying, whereas `onCopied` merely reports that it has happened.
   */
  onCopy(): void
  onRemove(): void
}

function WebhookRow({ webhook, isCopied, onCopied, onCopy, onRemove }: WebhookRowProps) {
  // Empty as long as the settings are not there. The address is put together at the moment of
  // copying, from the value of the latest render.
  const serverUrl = useAppStore((state) => state.settings?.server_url ?? '')
  return (
    <SettingsRow stack>
      <div className="min-w-0">
        <div className="flex min-w-0 items-center gap-2">
          <span className="truncate font-semibold text-ink">{webhook.name}</span>
          <ChannelTag slug={webhook.channel_slug} />
        </div>
        <code
          {...tooltip("클릭 후 복사하거나 '주소 복사' 버튼을 누르면 전체 URL이 복사됩니다.")}
          onCopy={(event) => {
            // Without this the browser would put the selected text, the shortened token, on the
            // clipboard and disregard the data set below.
            event.preventDefault()
            event.clipboardData.setData('text/plain', webhookAddress(serverUrl, webhook))
            onCopied()
          }}
          className="select-all font-mono text-muted text-small"
        >
          {shortToken(webhook)}
        </code>
      </div>
      <div className="flex shrink-0 items-center gap-1">
        <Button size="small" onClick={onCopy}>
          <CopiedMark copied={isCopied} />
          {isCopied ? '복사됨!' : '주소 복사'}
        </Button>
        <Button variant="plain-danger" size="small" onClick={onRemove}>
          <Trash2 size={14} aria-hidden />
          삭제
        </Button>
      </div>
    </SettingsRow>
  )
}

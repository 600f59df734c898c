/*
 * Collects the details of a new outgoing webhook and asks the server to create it. Channel and
 * text fields live in drafts, the two checkboxes in plain component state. Submitting runs one
 * action that first checks for an unfinished channel search, then builds the request, and finally
 * sorts the answer by status. Errors thrown on the way are left to the action, which is given the
 * title for them.
 */
import { type FormEvent, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { TextField } from '~/foundation/kit/fields/TextField'
import { createSearches, unpickedWarning } from '~/foundation/pickers/unpicked'
import { toast } from '~/foundation/toast/toast'
import { isDone } from '../administered-list'
import { CreateWebhookButton } from '../CreateWebhookButton'
import { TargetChannelField, useTargetChannel } from '../TargetChannel'
import { splitTriggerWords } from './outgoing-webhook'

interface OutgoingWebhookFormProps {
  onCreated(): void
  onForbidden(): void
}

export function OutgoingWebhookForm({ onCreated, onForbidden }: OutgoingWebhookFormProps) {
  const [channel, setChannel, endChannel] = useTargetChannel('settings:new-outgoing-webhook')
  const [typed, setTyped, endDraft] = useDraft('settings:new-outgoing-webhook', { name: '', address: '', triggers: '' })
  const { name, address, triggers } = typed
  // Merges into the held value, not the rendered one, so two changes before the next render do not
  // overwrite each other.
  const type = (change: Partial<typeof typed>) => setTyped((held) => ({ ...held, ...change }))
  // Not part of the draft, so ending the draft after a creation leaves both checkboxes as the user
  // set them.
  const [excludesReplies, setExcludesReplies] = useState(true)
  const [excludesSecrets, setExcludesSecrets] = useState(true)

  // Only success ends the drafts, so after a refusal the user can correct the typed values and
  // submit again. A 403 goes to the parent, which decides what to show instead of the form. Any
  // other status is thrown: 400 with a hint about the address, 500 as "HTTP 500".
  const showOutcome = (status: number) => {
    if (isDone(status)) {
      endDraft(typed)
      endChannel()
      onCreated()
      toast('발신 웹훅을 생성했습니다.', 'success')
    } else if (status === 403) onForbidden()
    else throw new Error(status === 400 ? 'URL 형식 또는 사설/루프백 주소를 확인하세요.' : `HTTP ${status}`)
  }
  // The initializer runs once, so text noted while typing in the channel field is still there when
  // the form is submitted.
  const [searches] = useState(createSearches)
  const creation = useAction(
    async () => {
      // Text typed into the channel search without picking a result leaves the earlier channel
      // selected. Stopping here keeps the webhook from being made for a channel the user no longer
      // had in mind.
      const warning = unpickedWarning(searches.unpicked())
      if (warning) return toast(warning, 'warn')
      const webhook = {
        name: name.trim(),
        channel_slug: channel,
        target_url: address.trim(),
        trigger_words: splitTriggerWords(triggers),
        exclude_replies: excludesReplies,
        exclude_msg_types: excludesSecrets ? ['secret'] : [],
      }
      // The button is disabled for a blank name or address but does not look at the channel, so a
      // missing channel is caught here, without a message.
      if (!webhook.name || !channel || !webhook.target_url) return
      showOutcome((await api.outgoingWebhooks.create(webhook)).status)
    },
    { errorTitle: '생성 실패' },
  )
  const create = (event: FormEvent) => {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault()
    void creation.run()
  }
  return (
    <form onSubmit={create} className="space-y-3 py-2.5">
      <div className="grid grid-cols-2 gap-3 narrow:grid-cols-1">
        <TargetChannelField value={channel} onChange={setChannel} onType={(text) => searches.note('channel', text)} />
        <TextField
          label="이름 (예: Zapier 영업알림)"
          placeholder="연동 이름"
          maxLength={120}
          value={name}
          onChange={(event) => type({ name: event.target.value })}
        />
      </div>
      <TextField
        label="대상 URL (https)"
        inputMode="url"
        autoComplete="off"
        placeholder="https://hooks.example/webhook"
        className="font-mono *:[label]:font-sans"
        value={address}
        onChange={(event) => type({ address: event.target.value })}
      />
      <TextField
        label="트리거 단어 (쉼표 구분, 비우면 모든 메시지)"
        placeholder="긴급, 배포, deploy"
        value={triggers}
        onChange={(event) => type({ triggers: event.target.value })}
      />
      <div className="flex flex-wrap items-center gap-x-5 gap-y-2">
        <Checkbox label="답글 제외" checked={excludesReplies} onChange={setExcludesReplies} />
        <Checkbox label="비밀번호 카드 제외" checked={excludesSecrets} onChange={setExcludesSecrets} />
        <CreateWebhookButton isCreating={creation.isBusy} disabled={!name.trim() || !address.trim()} />
      </div>
    </form>
  )
}

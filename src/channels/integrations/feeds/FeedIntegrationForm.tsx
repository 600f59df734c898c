/*
 * Provides the forms for creating and for editing a feed integration, both built on one inner
 * form. That inner form holds no field values: it reports each change upward, and the two outer
 * components keep the drafts. They hold the API key apart from the other fields and join it to
 * them for display and sending. When submitting, they hand the parent an `end` callback, which
 * drops the drafts and closes the form, so the parent must call it only after the server has
 * accepted.
 */
import { KeyRound } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useDraft, useDraftInMemory } from '~/foundation/drafts/use-draft'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { unreadAttributes } from '~/foundation/kit/fields/unread-fields'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { createSearches, unpickedWarning } from '~/foundation/pickers/unpicked'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import type { FeedIntegration } from '~/platform/bridge/namespaces/integrations'
import { TargetChannelField } from '../TargetChannel'
import { areDailyTimes, changedFeedSpec, draftOf, type FeedIntegrationDraft, newFeedIntegrationDraft } from './feed-draft'

interface NewFeedFormProps {
  isBusy: boolean
  /**
   * `onCreated` discards the drafts and closes the form. Call it on success only, or the input is
   * lost.
   */
  onSubmit(draft: FeedIntegrationDraft, onCreated: () => void): void
  onClose(): void
}

export function NewFeedForm({ isBusy, onSubmit, onClose }: NewFeedFormProps) {
  const channels = useAppStore((state) => state.channels)
  const [fields, setFields, endDraft] = useDraft('settings:new-feed-integration', newFeedIntegrationDraft(channels))
  // Held apart from `fields`, so a typed key never gets into the draft that `useDraft` keeps.
  const [api_key, setKey, endKey] = useDraftInMemory('settings:new-feed-integration-key', '')
  // Serves cancelling as well as success: both drop the whole input, key included.
  const end = () => {
    endDraft()
    endKey()
    onClose()
  }
  // `api_key` is spread in last, so the key held apart wins over any in `fields`.
  return (
    <FeedIntegrationForm
      draft={{ ...fields, api_key }}
      onChange={({ api_key: key, ...changed }) => {
        // Compared with undefined rather than tested for truth, since clearing the key reports an
        // empty string, which has to be stored as well. Other changes are merged into the fields
        // as they are held at that moment, so two in quick succession do not undo each other.
        if (key !== undefined) setKey(key)
        else setFields((held) => ({ ...held, ...changed }))
      }}
      isBusy={isBusy}
      onSubmit={() => onSubmit({ ...fields, api_key }, end)}
      onCancel={end}
    />
  )
}

interface FeedEditorProps {
  integration: FeedIntegration
  isBusy: boolean
  /** Gets only what was changed. */
  onSubmit(changes: ReturnType<typeof changedFeedSpec>, onSaved: () => void): void
  onClose(): void
}

/**
 * Edits one stored integration. Its drafts are keyed by the record's id, so what was begun for one
 * does not turn up in the editor of another.
 */
export function FeedEditor({ integration, isBusy, onSubmit, onClose }: FeedEditorProps) {
  const id = integration._id
  // Takes the key out of the stored values, so the record draft never contains one. `noKey` is
  // both the starting value of the key field and the one it is compared with on submitting, so the
  // two are equal until something is typed.
  const { api_key: noKey, ...stored } = draftOf(integration)
  const draft = useRecordDraft(`settings:feed-integration:${id}`, stored)
  const [api_key, setKey, endKey] = useDraftInMemory(`settings:feed-integration-key:${id}`, noKey)
  const end = () => {
    draft.end()
    endKey()
    onClose()
  }
  // What to send is worked out against `draft.opened`, not against the `integration` prop, which a
  // reload of the list may renew while the editor is open.
  return (
    <>
      <DraftNotice draft={draft} />
      <FeedIntegrationForm
        draft={{ ...draft.fields, api_key }}
        isEditing
        onChange={({ api_key: key, ...changed }) => {
          // As in the form for a new one: a change carries either the key or another field, never
          // both.
          if (key !== undefined) setKey(key)
          else draft.change(changed)
        }}
        isBusy={isBusy}
        onSubmit={() => onSubmit(changedFeedSpec({ ...draft.opened, api_key: noKey }, { ...draft.fields, api_key }), end)}
        onCancel={end}
      />
    </>
  )
}

interface FeedIntegrationFormProps {
  draft: FeedIntegrationDraft
  /**
   * The inputs report one field per call. The outer components rely on this: once a change holds
   * the key, they ignore whatever else is in it.
   */
  onChange(changed: Partial<FeedIntegrationDraft>): void
  /**
   * Shows the channel as a disabled field, so it can be chosen only on creation, and tells the
   * user that an empty key keeps the present one.
   */
  isEditing?: boolean
  isBusy: boolean
  onSubmit(): void
  onCancel(): void
}

function FeedIntegrationForm({ draft, onChange: change, isEditing = false, isBusy, onSubmit, onCancel }: FeedIntegrationFormProps) {
  // Only the name and the base URL are required here, and spaces alone do not count. A missing
  // channel is refused by the parent when it creates the integration.
  const isComplete = draft.name.trim() !== '' && draft.base_url.trim() !== ''
  // One object for the life of the form. Only the channel picker writes to it, so while editing,
  // where that is not shown, nothing is noted.
  const [searches] = useState(createSearches)
  const submit = (event: FormEvent) => {
    event.preventDefault()
    // Checked before anything else: channel text that was typed but not picked would otherwise be
    // passed over, and the integration sent with the channel chosen before.
    const warning = unpickedWarning(searches.unpicked())
    if (warning) toast(warning, 'warn')
    else if (isComplete && !isBusy) onSubmit()
  }
  return (
    <form onSubmit={submit} className="space-y-3 py-2.5">
      <div className="grid grid-cols-2 gap-3 narrow:grid-cols-1">
        <TextField
          label="이름"
          placeholder="예: 일일 정산 봇"
          maxLength={120}
          value={draft.name}
          onChange={(event) => change({ name: event.target.value })}
        />
        {isEditing ? (
          <TextField label="대상 채널" disabled value={`#${draft.channel_slug}`} />
        ) : (
          <TargetChannelField
            value={draft.channel_slug}
            onChange={(channel_slug) => change({ channel_slug })}
            onType={(text) => searches.note('channel', text)}
          />
        )}
      </div>
      <div className="grid grid-cols-3 gap-3 narrow:grid-cols-1">
        <TextField
          label="Base URL"
          inputMode="url"
          autoComplete="off"
          placeholder="https://visitors.example"
          className="col-span-2 font-mono *:[label]:font-sans narrow:col-span-1"
          value={draft.base_url}
          onChange={(event) => change({ base_url: event.target.value })}
        />
        <TextField
          label="피드 경로"
          placeholder="/v1/feed"
          className="font-mono *:[label]:font-sans"
          value={draft.feed_path}
          onChange={(event) => change({ feed_path: event.target.value })}
        />
      </div>
      <TextField
        label={isEditing ? 'API 키 (비워두면 기존 유지)' : 'API 키'}
        type="password"
        // With "off", browsers would still fill in the password of an account.
        autoComplete="new-password"
        startElement={<KeyRound size={16} />}
        placeholder={isEditing ? '변경 시에만 입력' : 'Bearer 키 (외부 서비스 발급)'}
        value={draft.api_key}
        onChange={(event) => change({ api_key: event.target.value })}
      />
      <ScheduleFields draft={draft} onChange={change} />
      <Checkbox
        label="항목이 갱신되면 다시 게시 (updated_at 변경 시)"
        checked={draft.repost_on_update}
        onChange={(repost_on_update) => change({ repost_on_update })}
      />
      <div className="flex justify-end gap-2">
        <Button onClick={onCancel}>취소</Button>
        <Button type="submit" variant="primary" disabled={!isComplete} busy={isBusy}>
          {isEditing ? '저장' : '연동 생성'}
        </Button>
      </div>
    </form>
  )
}

interface ScheduleFieldsProps {
  draft: FeedIntegrationDraft
  onChange(changed: Partial<FeedIntegrationDraft>): void
}

/**
 * Switching the kind changes `schedule_kind` alone, so the minutes and the daily times both stay
 * in the draft and are back when the user switches again. An emptied minutes field is stored as 1.
 */
function ScheduleFields({ draft, onChange }: ScheduleFieldsProps) {
  return (
    <fieldset className="min-w-0">
      <legend className="mb-1 font-medium text-small text-soft">게시 스케줄</legend>
      <div className="flex flex-wrap items-start gap-3">
        <SegmentedTabs
          size="md"
          label="게시 스케줄"
          items={[
            { key: 'interval', label: '주기' },
            { key: 'daily', label: '매일 지정 시각' },
          ]}
          selected={draft.schedule_kind}
          onSelect={(schedule_kind) => onChange({ schedule_kind })}
        />
        {draft.schedule_kind === 'interval' ? (
          <span className="flex items-center gap-2">
            <NumberField
              min={1}
              aria-label="폴링 주기 (분)"
              className="w-20"
              value={draft.interval_minutes}
              onChange={(minutes) => onChange({ interval_minutes: minutes ?? 1 })}
            />
            분마다 폴링
          </span>
        ) : (
          <DailyTimesField value={draft.daily_times} onChange={(daily_times) => onChange({ daily_times })} />
        )}
      </div>
    </fieldset>
  )
}

/**
 * Passes on the raw text, even when it cannot be read as times, so that the field keeps showing
 * what was typed. Such text gets the unread attributes for as long as it fails `areDailyTimes`.
 */
function DailyTimesField({ value, onChange }: { value: string; onChange(value: string): void }) {
  // Tells `unreadAttributes` whether the user is still at it, since half-typed times are bound to
  // be unreadable. Leaving the field ends the typing, and so does Enter, which can submit the form
  // without the field losing focus.
  const [isTyping, setTyping] = useState(false)
  return (
    <TextField
      {...(!areDailyTimes(value) && unreadAttributes('날짜나 시각을', !isTyping))}
      aria-label="게시 시각"
      placeholder="09:00, 18:00"
      hint="쉼표로 여러 시각 (24시간, Asia/Seoul 기준)"
      className="min-w-60 flex-1"
      value={value}
      onChange={(event) => {
        setTyping(true)
        onChange(event.target.value)
      }}
      onBlur={() => setTyping(false)}
      onKeyDown={(event) => isEnter(event) && setTyping(false)}
    />
  )
}

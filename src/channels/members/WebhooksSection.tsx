/*
 * Lists the incoming webhooks of a channel and lets the user create, delete and copy them.
 * Creating and deleting go to the server first and then load the list again, so it is not patched
 * by hand. The creating action belongs to the section, which reports failures to the panel's
 * banner, but the form runs it and uses its answer to end the draft. Rows show a shortened token;
 * the full address is put together only when it is copied.
 */
import { Trash2 } from 'lucide-react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { type Action, useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { TextField } from '~/foundation/kit/fields/TextField'
import { CopiedMark } from '~/foundation/kit/marks/CopiedMark'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { useAppStore } from '~/foundation/store/app-store'
import { ApiError, errorMessage } from '~/platform/bridge/errors'
import { InfoSection } from '../info/rows'
import {
  createIncomingWebhook,
  deleteIncomingWebhook,
  fetchIncomingWebhooks,
  type IncomingWebhook,
  shortToken,
} from '../integrations/service'
import { useAddressCopy } from '../integrations/use-address-copy'

interface WebhooksSectionProps {
  slug: string
  /** Shows a text in the panel's banner, or clears it. */
  onError(text: string): void
}

/** A refusal needs a word about what was refused; other failures speak for themselves. */
const failureText = (what: string, failure: unknown) =>
  failure instanceof ApiError ? `${what} 실패: ${failure.message}` : errorMessage(failure)

/** The addresses at which other systems post into the channel. */
export function WebhooksSection({ slug, onError }: WebhooksSectionProps) {
  const list = useWebhooks(slug)
  // Loading shows in two places: beside the title when there is already a list, and as a line of
  // its own when there is none yet.
  const { data: webhooks, isLoading, reload } = list
  // Holds a single id, so at most one row reads as copied, and copying another moves the mark
  // there.
  const { copiedId, copy } = useAddressCopy()

  // A refusal by the server skips the reload and reaches the banner with its subject: the message
  // "denied" reads "웹훅 생성 실패: denied". Failures that are not an `ApiError` come without that
  // prefix.
  const creation = useAction(
    async (name: string) => {
      // Takes away the text of an earlier failure, which would otherwise still stand there after a
      // success.
      onError('')
      await createIncomingWebhook(slug, name)
      // Not awaited: the webhook exists by now, so the button and the draft need not wait for the
      // list.
      void reload()
    },
    { onFailure: (failure) => onError(failureText('웹훅 생성', failure)) },
  )
  const remove = async ({ _id }: IncomingWebhook) => {
    // `as const` keeps `variant` the literal 'danger'; without it the type would widen to string.
    const question = { title: '정말 이 웹훅을 삭제하시겠습니까?', confirmLabel: '삭제', variant: 'danger' } as const
    // Declining leaves everything as it was, the banner included, since that is cleared only
    // afterwards.
    if (!(await askConfirmation(question))) return
    onError('')
    try {
      await deleteIncomingWebhook(_id)
      await reload()
    } catch (failure) {
      onError(failureText('웹훅 삭제', failure))
    }
  }
  return (
    <InfoSection title="연동 및 웹훅 (Webhooks)" isLoading={isLoading && webhooks !== undefined}>
      <p className="mb-2 text-muted text-small">
        외부 시스템(GitHub, Jenkins 등)에서 이 채널로 메시지를 전송하는 Incoming Webhook을 관리합니다.
      </p>
      <NewWebhook slug={slug} creation={creation} />
      <LoadFailure load={list} />
      {isLoading && !webhooks && (
        <p className="mt-2 flex items-center gap-2 text-muted text-small">
          <Spinner /> 불러오는 중…
        </p>
      )}
      {webhooks?.length === 0 && <p className="mt-2 text-muted text-small">등록된 웹훅이 없습니다.</p>}
      {webhooks && webhooks.length > 0 && (
        <ul className="mt-2 max-h-35 overflow-y-auto">
          {webhooks.map((webhook) => (
            <WebhookRow
              key={webhook._id}
              webhook={webhook}
              isCopied={webhook._id === copiedId}
              onCopy={() => copy(webhook)}
              onRemove={() => remove(webhook)}
            />
          ))}
        </ul>
      )}
    </InfoSection>
  )
}

/**
 * The server's answer covers more than this channel, so the list is narrowed here by an exact
 * match of the slug. A webhook that came without a slug was read as '' and so appears under no
 * named channel.
 */
function useWebhooks(slug: string) {
  const serverUrl = useAppStore((state) => state.settings?.server_url)
  // Not used by the loader itself. It is part of the key, so nothing is loaded before there is a
  // token, and another token means another load.
  const clientToken = useAppStore((state) => state.settings?.client_token)
  return useLoad(
    serverUrl && clientToken ? [slug, serverUrl, clientToken] : null,
    async () => (await fetchIncomingWebhooks()).filter((webhook) => webhook.channel_slug === slug),
    { keepPrevious: true, onFailure: (failure) => console.error('Failed to load webhooks:', failure) },
  )
}

/**
 * Counts the text as typed, blanks at the ends included; the trimmed name that is sent can only be
 * shorter.
 */
const longestName = 40

/**
 * The draft is kept per channel. Its untrimmed text fills the field, while `name` is what gets
 * sent: " Deploy " goes out as "Deploy", and blanks alone disable the button.
 */
function NewWebhook({ slug, creation }: { slug: string; creation: Action<[name: string]> }) {
  const [text, setText, endDraft] = useDraft(`channel-webhook:${slug}`, '')
  const name = text.trim()
  const create = async () => {
    // `run` answers whether it worked. After a failure the draft stays, so the name need not be
    // typed again; `endDraft` gets the raw text because that is what the draft holds.
    if (name && (await creation.run(name))) endDraft(text)
  }
  return (
    <form
      className="flex gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        void create()
      }}
    >
      <TextField
        className="flex-1"
        aria-label="새 웹훅 이름"
        placeholder="새 웹훅 이름 (예: GitHub Deploy)"
        maxLength={longestName}
        value={text}
        onChange={(event) => setText(event.target.value)}
      />
      <Button type="submit" busy={creation.isBusy} disabled={!name}>
        추가
      </Button>
    </form>
  )
}

interface WebhookRowProps {
  webhook: IncomingWebhook
  isCopied: boolean
  onCopy(): void
  onRemove(): void
}

/**
 * The short token and the button do the same: both copy the full address, though only the first
 * eight characters are visible. A token "abcdefghijkl" shows as "abcdefgh...".
 */
function WebhookRow({ webhook, isCopied, onCopy, onRemove }: WebhookRowProps) {
  return (
    <li className="flex items-center gap-1 py-1">
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium text-ink" {...tooltip(webhook.name)}>
          {webhook.name}
        </p>
        <button
          type="button"
          onClick={onCopy}
          {...tooltip('클릭 시 전체 주소가 복사됩니다.')}
          className="block truncate font-mono text-[0.92em] text-muted hover:text-soft"
        >
          {shortToken(webhook)}
        </button>
      </div>
      <Button variant="plain" size="small" onClick={onCopy} {...tooltip('주소 복사')}>
        <CopiedMark copied={isCopied} />
        {isCopied ? '복사됨' : '복사'}
      </Button>
      <IconButton label="삭제" size="small" onClick={onRemove}>
        <Trash2 />
      </IconButton>
    </li>
  )
}

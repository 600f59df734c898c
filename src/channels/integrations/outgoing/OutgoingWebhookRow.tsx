/*
 * Shows one outgoing webhook with its channel, status, trigger words and address, above buttons
 * for copying the secret, testing, pausing or resuming, and removing. It holds no state: the
 * parent passes in the record and the busy and copied flags, and each click goes back through a
 * callback. What changes on screen after a click therefore comes from new props.
 */
import { KeyRound, Pause, Play, Send, Trash2 } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { CopiedMark } from '~/foundation/kit/marks/CopiedMark'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { OutgoingWebhook } from '~/platform/bridge/namespaces/integrations'
import { ChannelTag } from '../TargetChannel'
import { outgoingWebhookStatus } from './outgoing-webhook'

interface OutgoingWebhookRowProps {
  webhook: OutgoingWebhook
  /**
   * Blocks test, toggle and removal together, so no second request starts for this webhook while
   * one is under way. Copying stays possible, as its button ignores the flag. The spinner sits on
   * the test button whichever of the actions is running.
   */
  isBusy: boolean
  isCopied: boolean
  /**
   * Takes no argument, like the other callbacks: the parent binds the webhook when it renders the
   * row.
   */
  onCopySecret(): void
  onTest(): void
  onToggle(): void
  onRemove(): void
}

/** The signing secret can be copied, but is never shown. */
export function OutgoingWebhookRow({ webhook, isBusy, isCopied, onCopySecret, onTest, onToggle, onRemove }: OutgoingWebhookRowProps) {
  const status = outgoingWebhookStatus(webhook)
  // Names what a click will do, not the present state: an active webhook offers "중지", a stopped
  // one "재개".
  const toggleLabel = webhook.active ? '중지' : '재개'
  return (
    <div className="space-y-1.5 py-2.5">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <span className="min-w-0 truncate font-semibold text-ink">{webhook.name}</span>
        <ChannelTag slug={webhook.channel_slug} />
        <Tag tone={status.tone}>{status.text}</Tag>
        {webhook.trigger_words.length > 0 && <span className="text-muted text-small">트리거: {webhook.trigger_words.join(', ')}</span>}
      </div>
      <code className="block select-text break-all font-mono text-muted text-small">{webhook.target_url}</code>
      <div className="-ml-2.5 flex flex-wrap items-center">
        <Button variant="plain" size="small" onClick={onCopySecret} {...tooltip('서명 시크릿 복사 (수신측 HMAC 검증용)')}>
          <CopiedMark copied={isCopied} icon={<KeyRound size={14} aria-hidden />} />
          {isCopied ? '복사됨!' : '시크릿'}
        </Button>
        <Button variant="plain" size="small" disabled={isBusy} onClick={onTest} {...tooltip('테스트 전송')}>
          {isBusy ? <Spinner size={14} /> : <Send size={14} aria-hidden />}
          테스트
        </Button>
        <Button variant="plain" size="small" disabled={isBusy} onClick={onToggle} {...tooltip(toggleLabel)}>
          {webhook.active ? <Pause size={14} aria-hidden /> : <Play size={14} aria-hidden />}
          {toggleLabel}
        </Button>
        <Button variant="plain-danger" size="small" disabled={isBusy} onClick={onRemove}>
          <Trash2 size={14} aria-hidden />
          삭제
        </Button>
      </div>
    </div>
  )
}

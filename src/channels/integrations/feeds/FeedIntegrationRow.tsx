/*
 * Draws one integration with its state, address, schedule and buttons. It keeps no state of its
 * own: what is open or busy comes in as props, and each button calls back to the parent, which
 * does the work. History and editor are handed in as children and appear below the buttons.
 */
import { Clock, History, KeyRound, Pause, Pencil, Play, PlugZap, Trash2, Zap } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { FeedIntegration } from '~/platform/bridge/namespaces/integrations'
import { describeFeedSchedule, feedIntegrationStatus, formatNextRunIn, formatShortDateTime } from './feed-format'

interface FeedIntegrationRowProps {
  integration: FeedIntegration
  /**
   * Disables every button but the one for the history, which only shows or hides what has been
   * recorded and so may be used during a run.
   */
  isBusy: boolean
  isHistoryOpen: boolean
  isEditorOpen: boolean
  onTest(): void
  onRun(): void
  onToggleHistory(): void
  onToggleEditor(): void
  onToggleActive(): void
  /**
   * Called at once on a click; asking for confirmation is up to the parent.
   */
  onRemove(): void
  /** History and editor, where they are open. */
  children: ReactNode
}

/**
 * The callbacks are gathered in `actions`, so a new one in the props needs no change here.
 */
export function FeedIntegrationRow({ integration, isBusy, isHistoryOpen, isEditorOpen, children, ...actions }: FeedIntegrationRowProps) {
  const { name, channel_slug, has_api_key, base_url, feed_path, active } = integration
  const status = feedIntegrationStatus(integration)
  // Shared by the labelled buttons. `as const` keeps "plain" and "small" as literal types, where
  // plain strings would be too wide for a prop that takes certain values only. The history button
  // sets `disabled={false}` after spreading this; placed before the spread, it would be
  // overridden.
  const button = { variant: 'plain', size: 'small', disabled: isBusy } as const
  return (
    <div className="space-y-1.5 py-2.5">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <span className="min-w-0 truncate font-semibold text-ink">{name}</span>
        <Tag>#{channel_slug}</Tag>
        <Tag tone={status.tone}>{status.text}</Tag>
        {has_api_key && (
          <span className="flex items-center gap-1 text-muted text-small">
            <KeyRound size={12} aria-hidden />키
          </span>
        )}
      </div>
      <code className="block select-text break-all font-mono text-muted text-small">
        {base_url}
        {feed_path}
      </code>
      <ScheduleLine integration={integration} />
      <div className="-ml-2.5 flex flex-wrap items-center">
        <Button {...button} onClick={actions.onTest}>
          <PlugZap size={14} aria-hidden />
          테스트
        </Button>
        <Button {...button} onClick={actions.onRun}>
          <Zap size={14} aria-hidden />
          실행
        </Button>
        <Button
          {...button}
          disabled={false}
          aria-pressed={isHistoryOpen}
          onClick={actions.onToggleHistory}
          className={classes(isHistoryOpen && 'bg-accent-tint text-accent-ink!')}
        >
          <History size={14} aria-hidden />
          기록
        </Button>
        <Button {...button} aria-expanded={isEditorOpen} onClick={actions.onToggleEditor}>
          <Pencil size={14} aria-hidden />
          수정
        </Button>
        <Button {...button} onClick={actions.onToggleActive}>
          {active ? <Pause size={14} aria-hidden /> : <Play size={14} aria-hidden />}
          {active ? '중지' : '재개'}
        </Button>
        <IconButton size="small" label="삭제" disabled={isBusy} onClick={actions.onRemove} className="text-rose-700!">
          <Trash2 />
        </IconButton>
      </div>
      {children}
    </div>
  )
}

/**
 * Puts the schedule, the next run and the last run on one line, leaving out what does not apply.
 */
function ScheduleLine({ integration }: { integration: FeedIntegration }) {
  const { active, next_run_at, last_run_at, last_status, last_error } = integration
  // The next run is shown only for an active integration, even if a paused one still has a time
  // stored. A last run without a status shows "-". An error text appears only while the last
  // status is "error", and is cut to 60 characters to keep the line short: of 200 characters the
  // first 60 are shown, with no sign of the cut.
  return (
    <p className="text-small text-soft">
      {describeFeedSchedule(integration)}
      {active && next_run_at && (
        <>
          {' · '}
          <Clock size={12} aria-hidden className="inline align-[-1px]" /> 다음 {formatNextRunIn(next_run_at)}
          <span className="text-muted"> ({formatShortDateTime(next_run_at)})</span>
        </>
      )}
      {last_run_at && ` · 마지막 ${formatShortDateTime(last_run_at)} (${last_status || '-'})`}
      {last_status === 'error' && last_error && (
        <>
          {' · '}
          <span className="text-rose-700!">{last_error.slice(0, 60)}</span>
        </>
      )}
    </p>
  )
}

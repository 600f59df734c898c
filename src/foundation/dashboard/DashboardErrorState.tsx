/*
 * Turns the raw text of an error into a panel with a way to retry. The text is searched for words
 * about connections, which decides between two translated descriptions, and is itself kept folded
 * away below them, to be read or copied.
 */
import { useT } from '~/foundation/i18n/provider'
import { CopyButton } from '~/foundation/kit/buttons/CopyButton'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { ScrollingCode } from '~/foundation/text/ScrollingCode'
import { toast } from '~/foundation/toast/toast'

/**
 * Matches parts of words in either case: "Failed to fetch" and "ECONNREFUSED" both count as
 * connection trouble. Without the `g` flag `test` keeps no position between calls, so one shared
 * expression gives the same answer each time.
 */
const connectionWords = /연결|접속|주소|네트워크|타임아웃|connect|network|fetch|timeout|econn|enotfound|offline/i

/** Stands in place of a dashboard that could not be loaded, with the failure's own words for whoever looks into it. */
export function DashboardErrorState({ error, onRetry }: { error: string; onRetry(): void }) {
  const t = useT()
  const reason = connectionWords.test(error) ? 'errorConnDesc' : 'errorGenericDesc'
  return (
    <ErrorState
      title={t('projects.dashboard.errorTitle')}
      description={t(`projects.dashboard.${reason}`)}
      retryLabel={t('projects.dashboard.retry')}
      onRetry={onRetry}
    >
      <details className="w-full max-w-105 text-muted text-small">
        <summary>{t('projects.dashboard.errorDetails')}</summary>
        <div className="mt-2 flex items-start gap-1 rounded-8 bg-sunken p-2 text-left">
          <ScrollingCode className="max-h-40 min-w-0 flex-1 overflow-y-auto whitespace-pre-wrap font-mono text-[0.92em]">
            {error}
          </ScrollingCode>
          <CopyButton
            iconOnly
            text={error}
            label={t('projects.dashboard.errorCopy')}
            onDone={(worked) => {
              // If copying fails, the toast shows the error's text itself, not a notice about the
              // copying.
              if (!worked) toast(error, 'error')
            }}
          />
        </div>
      </details>
    </ErrorState>
  )
}

/*
 * Picks the dialog to show from the session's `dialog` value and connects it to the session.
 * Settings and submission are passed on to session methods, while imported items and AI drafts are
 * merged into the report here through `drafting.changeReport`. Since a single value names the open
 * dialog, opening the settings from the submit dialog takes that one's place.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import { useUndoNotice } from '~/foundation/toast/use-undo-notice'
import { AiReportDraftDialog } from './ai-draft/AiReportDraftDialog'
import { applyAiDraft } from './ai-draft/ai-draft'
import { ImportTeamReportsDialog } from './import/ImportTeamReportsDialog'
import { applyImportedItems, hasReplacedLines, importMembers, withoutImport } from './import/team-import'
import { allItems, type ReportSections } from './model/report'
import type { ReportSession } from './session/session'
import { useReportState } from './session/use-report-state'
import { WeeklyReportSettingsDialog } from './settings/WeeklyReportSettingsDialog'
import { SubmitReportDialog } from './submit/SubmitReportDialog'

/** The one dialog that is open, and what becomes of its result. Each starts afresh at every opening. */
export function ReportDialogs({ ctx, session }: { ctx: PluginContext; session: ReportSession }) {
  const dialog = useReportState(session, 'dialog')
  const report = useReportState(session, 'report')
  const settings = useReportState(session, 'settings')
  const orgReports = useReportState(session, 'orgReports')
  const orgError = useReportState(session, 'errors').orgReports
  const isSubmitting = useReportState(session, 'isSubmitting')
  const onClose = session.closeDialog
  // Stands above the early returns, as hooks have to run in the same order at every render.
  const tell = useUndoNotice(useReportState(session, 'period'))

  // Every dialog needs the settings, but only those further down need a report. The settings
  // dialog is therefore handled between the two checks and can open without one.
  if (!dialog || !settings) return null
  if (dialog === 'settings') {
    return <WeeklyReportSettingsDialog ctx={ctx} settings={settings} onSave={session.saveSettings} onClose={onClose} />
  }
  if (!report) return null

  if (dialog === 'submit') {
    return (
      <SubmitReportDialog
        report={report}
        settings={settings}
        isSubmitting={isSubmitting}
        onSubmit={session.submitReport}
        onChangeSettings={() => session.openDialog('settings')}
        onClose={onClose}
      />
    )
  }

  if (dialog === 'import') {
    // `report` and `imported` are kept as the states before and after the import, and both are
    // needed later to undo it.
    const onImport = (items: ReportSections, tags: string[]) => {
      const imported = applyImportedItems(report, items, tags)
      // Stores the very object that the notice compares and undoes, instead of importing a second
      // time.
      session.drafting.changeReport(() => imported)
      // Undo is offered only if the import replaced lines. It works on the report shown at the
      // moment of the press, with the before and after beside it, rather than simply putting the
      // old report back.
      tell(`${tags.length}명 · ${allItems(items).length}개 항목 가져옴`, 'success', ctx.manifest.name, {
        isOffered: hasReplacedLines(report, imported),
        undo: () => session.drafting.changeReport((shown) => withoutImport(shown, report, imported)),
      })
    }
    // Stays without a list until the reports of the organisation are there; `load` tells the
    // dialog about an error and lets it ask again.
    const members = orgReports && importMembers(orgReports, settings.isManagerOf, report)
    return (
      <ImportTeamReportsDialog
        period={report.period}
        members={members}
        load={{ error: orgError, reload: session.reloadOrgReports }}
        onImport={onImport}
        onClose={onClose}
      />
    )
  }

  // What is left is the AI draft. It is applied to the report as it stands when the user accepts
  // it, not as it was when the dialog opened.
  return (
    <AiReportDraftDialog
      ctx={ctx}
      period={report.period}
      displayName={report.display_name}
      settings={settings}
      onApply={(draft) => session.drafting.changeReport((shown) => applyAiDraft(shown, draft))}
      onGithubChoice={session.rememberGithubChoice}
      onClose={onClose}
    />
  )
}

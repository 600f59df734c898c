/*
 * Puts the label screen together from a template list, a detail pane and the dialogs for printers,
 * pairing, history and progress. Three hooks hold the state of printers, templates and printing;
 * this component feeds the active printer and the selected template into printing, and refreshes
 * count and history when a job is recorded. One `dialog` value makes manager, pairing and history
 * exclude each other, while the progress dialog follows `printing.run`. A print ordered by the
 * designer takes its own path: the template is shown, its id waits in `awaitedPrint`, and an
 * effect prints it when no connection attempt is under way.
 */
import { History, Pencil, Plus, Tag } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { PageHeader } from '~/foundation/kit/page/PageHeader'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { PluginContext } from '~/foundation/plugins/context'
import { takePrintOrder } from '../labels/store/print-order'
import type { LabelTemplate } from '../labels/store/templates'
import { usePrinters } from './connection/use-printers'
import { PrintHistoryDialog } from './history/PrintHistoryDialog'
import { countPrintJobs, listPrintJobs, removePrintJob } from './history/print-jobs'
import { PrinterManagerDialog } from './manager/PrinterManagerDialog'
import { PairPrinterDialog } from './pairing/PairPrinterDialog'
import { PrintProgressDialog } from './printing/PrintProgressDialog'
import { usePrinting } from './printing/use-printing'
import { TemplateDetailPane } from './templates/TemplateDetailPane'
import { TemplateEmptyState } from './templates/TemplateEmptyState'
import { TemplateList } from './templates/TemplateList'
import { useTemplates } from './templates/use-templates'

type OpenDialog = 'manager' | 'pairing' | 'history'

/**
 * Undefined means that no list is there yet, so the heading stays neutral and doesn't ask for a
 * first label too early; only an empty array does that.
 */
function headingWithout(templates: unknown[] | undefined): string {
  if (!templates) return '라벨'
  return templates.length > 0 ? '라벨을 선택하세요' : '라벨을 만들어 시작하세요'
}

/** Label templates, the printers they are printed on, and what was printed. */
export function LabelPrinterView({ ctx }: { ctx: PluginContext }) {
  const [dialog, setDialog] = useState<OpenDialog>()
  // Held here and not in the pairing dialog, which is unmounted on closing, so the choice is still
  // there when it opens again.
  const [showAllDevices, setShowAllDevices] = useState(false)
  const closeDialog = () => setDialog(undefined)

  const jobCount = useLoad('print count', countPrintJobs)
  const printers = usePrinters(ctx)
  const templates = useTemplates(ctx)
  const { selected } = templates
  // The key is null unless the history dialog is open. With a label selected it asks for that
  // label's jobs; without one `templateId` is undefined, and the dialog's title speaks of all
  // prints.
  const jobs = useLoad(dialog === 'history' ? { templateId: selected?.id } : null, ({ templateId }) => listPrintJobs(templateId))
  const { activePrinter, isConnected, isConnecting } = printers
  const printing = usePrinting(ctx, {
    client: printers.client,
    printerId: printers.activeId,
    printer: activePrinter,
    templateId: selected?.id,
    // Called with `isDone` false as well: count and history are refreshed either way, but only a
    // finished job is announced.
    onRecorded(isDone) {
      void jobCount.refresh()
      void jobs.refresh()
      if (isDone && activePrinter) ctx.notify(`${activePrinter.name} 에서 인쇄 완료`, 'success')
    },
  })

  // The press that prints may also be the one that ends a correction on the label.
  const print = useAction(async (template: LabelTemplate) => printing.printSelectedTemplate(await templates.whenSaved(template)), {
    errorText: '라벨을 읽을 수 없습니다: ',
  })
  // Takes either a size for a new label or the `templateId` of an existing one, and adds the
  // active printer's model to both.
  const openEditor = useAction((label: object) => ctx.service('open-editor', { ...label, model: activePrinter?.model }), {
    errorText: '에디터 열기 실패: ',
  })
  // Without an active printer, or when it has no label size, a new label starts at 12 by 40 mm.
  const newLabel = () =>
    void openEditor.run({ width_mm: activePrinter?.label_width_mm ?? 12, height_mm: activePrinter?.label_height_mm ?? 40 })
  const edit = (templateId: number) => void openEditor.run({ templateId })

  // The designer asks for a print as it saves; the template has been opened by then, and the printer may still be connecting.
  const [awaitedPrint, setAwaitedPrint] = useState<number>()
  // An effect event, so the delayed call uses `printing` from the latest render and not from the
  // one that set the timer. The id is cleared first; otherwise the next change of `isConnecting`
  // would start the same print again.
  const printAwaited = useEffectEvent((id: number) => {
    setAwaitedPrint(undefined)
    void printing.printTemplateById(id)
  })
  // Waits for a connection attempt to end, not for it to succeed. An order that comes while
  // connecting is held, and its 100 ms begin when `isConnecting` turns false. A new attempt or
  // another id within that time clears the timer, and the wait starts over.
  useEffect(() => {
    if (awaitedPrint === undefined || isConnecting) return
    const timer = setTimeout(() => printAwaited(awaitedPrint), 100)
    return () => clearTimeout(timer)
  }, [awaitedPrint, isConnecting])
  const printOrdered = useEffectEvent(async (id: number) => {
    // The id is set only after the template has been shown, so the timer can't run out before
    // `show` is done.
    await templates.show(id)
    setAwaitedPrint(id)
  })
  // Looks once, on mounting, for an order that was placed before this view existed. Orders that
  // come later arrive through the subscription below.
  useEffect(() => {
    const id = takePrintOrder()
    if (id !== undefined) void printOrdered(id)
  }, [])
  useSubscription(api.niimbot.onTemplatesChanged, async ({ kind, templateId, autoPrint }) => {
    // Only the designer says whether to print. What was changed in place, maybe by the click on another label, opens nothing.
    if (kind !== 'saved' || !templateId || autoPrint === undefined) return templates.load.refresh()
    // The result is dropped because the event already carries the id; the call is there so that
    // the mount effect doesn't find the same order later.
    if (autoPrint) takePrintOrder()
    await templates.show(Number(templateId))
    if (autoPrint) setAwaitedPrint(Number(templateId))
  })

  const removeJob = useAction(async (id: number) => {
    await removePrintJob(id)
    // A removed job changes both the number in the header and the open list, and the action stays
    // busy until both are read again.
    await Promise.all([jobCount.refresh(), jobs.refresh()])
  })
  // The manager closes at once, before the connection is made. If that yields nothing, the user is
  // asked to pick the printer again in the pairing dialog.
  const connect = async (id: string) => {
    closeDialog()
    if (!(await printers.connectPrinter(id))) return
    ctx.notify('블루투스 권한 갱신 — 동일 프린터를 다시 선택해주세요')
    // Decided by the state at this moment: a dialog that was opened during the attempt stays, and
    // pairing opens only if there is none.
    setDialog((open) => open ?? 'pairing')
  }
  // Counts as 0 until loaded, which hides the history button just as an empty history does.
  const printCount = jobCount.data ?? 0

  return (
    <div className="@container h-full bg-sheet">
      <div className="flex h-full min-h-0 @max-xl:flex-col">
        <div className="flex w-55 shrink-0 flex-col border-line @xl:border-r @max-xl:max-h-2/5 @max-xl:w-full @max-xl:border-b">
          <header className="flex h-11 shrink-0 items-center gap-2 border-line border-b pr-2 pl-4 [-webkit-app-region:drag]">
            <Tag size={18} className="text-accent" />
            <h2 className="text-ink text-title">라벨</h2>
            <CountPill count={templates.templates.length} tone="neutral" />
            <IconButton label="새 라벨" className="ml-auto [-webkit-app-region:no-drag]" onClick={newLabel}>
              <Plus />
            </IconButton>
          </header>
          <Loaded load={templates.load}>
            {(list) => (
              <TemplateList
                templates={list}
                selectedId={selected?.id}
                onSelect={(id) => {
                  // Picking a label by hand withdraws a print that is still waiting, so it doesn't
                  // start after the user has moved on.
                  setAwaitedPrint(undefined)
                  templates.select(id)
                }}
                onEdit={edit}
                onDuplicate={templates.duplicate}
                onDelete={templates.remove}
              />
            )}
          </Loaded>
        </div>
        <main className="flex min-h-0 min-w-0 flex-1 flex-col">
          <PageHeader title={selected?.name ?? headingWithout(templates.load.data)} divided onClose={ctx.navigation.closePlugin}>
            {selected && (
              <IconButton label="수정 (별도 윈도우)" aria-label="수정" onClick={() => edit(selected.id)}>
                <Pencil />
              </IconButton>
            )}
            {printCount > 0 && (
              <Button
                variant="plain"
                aria-label={`인쇄 기록 (${printCount})`}
                {...tooltip(`인쇄 기록 (${printCount})`)}
                icon={<History size={16} />}
                onClick={() => setDialog('history')}
              >
                {printCount}
              </Button>
            )}
            <Button className="mx-1" onClick={() => setDialog('manager')}>
              프린터 관리
            </Button>
          </PageHeader>
          {selected ? (
            <TemplateDetailPane
              template={selected}
              preview={templates.preview}
              isPreviewLoading={templates.isPreviewLoading}
              scene={templates.scene}
              status={printers}
              printer={activePrinter}
              settings={printing.settings}
              quantity={printing.quantity}
              onChangeSettings={printing.changeSettings}
              onQuantity={printing.setQuantity}
              onOpenManager={() => setDialog('manager')}
              onUpdateScene={templates.saveTemplateScene}
              onEdit={() => edit(selected.id)}
              onPrint={() => void print.run(selected)}
            />
          ) : (
            templates.load.data && <TemplateEmptyState onNewLabel={newLabel} />
          )}
        </main>
      </div>
      {dialog === 'manager' && (
        <PrinterManagerDialog
          onClose={closeDialog}
          printers={printers.printers}
          connectedId={isConnected ? printers.activeId : undefined}
          heartbeat={printers.heartbeat}
          onPair={() => setDialog('pairing')}
          onConnect={(id) => void connect(id)}
          onDisconnect={printers.disconnectPrinter}
          onForget={printers.forgetPrinter}
          onUpdate={printers.updatePrinter}
        />
      )}
      {dialog === 'pairing' && (
        <PairPrinterDialog
          showAll={showAllDevices}
          onShowAll={setShowAllDevices}
          onClose={closeDialog}
          onPaired={async (printer, client) => {
            // Adoption has to finish first, as its result decides whether the manager follows.
            const isFirst = await printers.adoptPairedPrinter(printer, client)
            // Connecting takes seconds, in which another dialog may have been opened.
            setDialog((open) => (open === 'pairing' ? undefined : open))
            // After the first printer the manager opens 400 ms later, unless some dialog is open
            // by then; the updater checks this when the timer fires, not when it is set.
            if (isFirst) setTimeout(() => setDialog((open) => open ?? 'manager'), 400)
          }}
        />
      )}
      {dialog === 'history' && (
        <PrintHistoryDialog
          onClose={closeDialog}
          jobs={jobs}
          scope={selected ? `${selected.name} 의 기록` : '전체 인쇄 기록'}
          printers={printers.printers}
          isConnected={isConnected}
          onReprint={(job) => {
            // The history goes first, because the progress dialog is rendered in addition to
            // whichever dialog is open.
            closeDialog()
            void printing.reprintJob(job)
          }}
          onDelete={removeJob.run}
          onShowAll={selected && (() => templates.select(undefined))}
        />
      )}
      {printing.run && (
        <PrintProgressDialog run={printing.run} heartbeat={printers.heartbeat} onClose={printing.close} onRetry={printing.retry} />
      )}
    </div>
  )
}

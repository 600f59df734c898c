/*
 * Holds the choices for the next print and starts print runs from a template at hand, a template
 * id, a job of the history or the last run. Those paths ask for a connected printer first and end
 * in start, which makes the run, shows it and leaves record waiting for its end. Templates print
 * with the settings and quantity held here, while a reprint takes its density, quantity and
 * dithering from the old job.
 */
import { useState } from 'react'
import type { PluginContext } from '~/foundation/plugins/context'
import { sameUserGuard } from '~/foundation/store/user-change'
import { errorMessage } from '~/platform/bridge/errors'
import { parseLabelScene } from '../../labels/scene/label-scene'
import { findTemplate, type LabelTemplate } from '../../labels/store/templates'
import type { PrinterRecord } from '../connection/printers'
import { type PrintJobRecord, type PrintOrigin, printedScene, recordPrintJob } from '../history/print-jobs'
import type { PrinterClient } from '../link/printer-client'
import { type PrintSettings, usualDensityOf, usualPrintSettings } from './PrintSettingsPopover'
import { type PrintRequest, PrintRun } from './print-run'

interface Printing {
  client: PrinterClient | undefined
  /** The one that is connected, or was last; its record may still be loading. */
  printerId: string | undefined
  printer: PrinterRecord | undefined
  templateId: number | undefined
  /** A print has come to its end and stands in the history. */
  onRecorded(isDone: boolean): void
}

/** The settings of the next print, and the print that is shown. */
export function usePrinting({ notify, log }: PluginContext, { client, printerId, printer, templateId, onRecorded }: Printing) {
  const [chosen, setChosen] = useState(usualPrintSettings)
  // It holds for that printer only, and until its usual density is changed.
  const usualDensity = usualDensityOf(printer)
  // The key joins the printer and its usual density, as in "p1:3". When either changes, the owner
  // kept with the chosen density no longer matches, so the usual density applies again without an
  // effect that resets the state.
  const densityOwner = `${printerId}:${usualDensity}`
  const [density, setDensity] = useState({ owner: '', value: 0 })
  const settings: PrintSettings = { ...chosen, density: density.owner === densityOwner ? density.value : usualDensity }
  const [quantity, setQuantity] = useState(1)
  // It outlives close, which only hides it: retry reads its request, and the next PrintRun is
  // given it.
  const [lastRun, setLastRun] = useState<PrintRun>()
  const [isShown, setIsShown] = useState(false)

  async function record(run: PrintRun, origin: PrintOrigin): Promise<void> {
    // Taken before the wait, so that it stands for the user who started the print. If another one
    // is there when the run ends, nothing is recorded and onRecorded is not called.
    const isSameUser = sameUserGuard()
    const outcome = await run.ended
    if (!isSameUser()) return
    try {
      await recordPrintJob(run.request, outcome, origin)
    } catch (failure) {
      log.warn('print job', failure)
    }
    // Reached after a failed write as well, since that is only logged. The flag tells how the run
    // ended, not whether the write worked.
    onRecorded(outcome.phase === 'done')
  }

  /** Says so when there is none. */
  function hasPrinter(hint = ''): boolean {
    if (!client) notify(`프린터가 연결되어 있지 않습니다${hint}`, 'warn')
    return client !== undefined
  }

  function start(request: PrintRequest): void {
    if (!client) return
    const run = new PrintRun(client, request, lastRun)
    setLastRun(run)
    setIsShown(true)
    void record(run, { printerId, templateId })
  }

  function printTemplate({ scene_json }: LabelTemplate, emptyHint = ''): void {
    try {
      const scene = parseLabelScene(scene_json)
      if (scene.elements.length === 0) notify(`빈 라벨은 인쇄할 수 없습니다${emptyHint}`, 'warn')
      else start({ scene, quantity, ...settings })
    } catch (failure) {
      notify(`라벨을 읽을 수 없습니다: ${errorMessage(failure)}`, 'error')
    }
  }

  return {
    settings,
    quantity,
    setQuantity,
    changeSettings({ density: value, ...change }: Partial<PrintSettings>): void {
      // Density goes into its own state under the current owner, and the rest is merged into the
      // other choices. A change without a density leaves the chosen one alone.
      if (value !== undefined) setDensity({ owner: densityOwner, value })
      setChosen((current) => ({ ...current, ...change }))
    },
    /** The print whose progress is on the screen. */
    run: isShown ? lastRun : undefined,
    close: () => setIsShown(false),
    retry(): void {
      // Repeats the request of the last run with its scene, density and quantity, whatever has
      // been chosen since.
      if (lastRun && hasPrinter()) start({ ...lastRun.request })
    },

    printSelectedTemplate(template: LabelTemplate): void {
      if (hasPrinter(' — 우상단 [관리] 에서 연결하세요')) printTemplate(template, ' — 라벨을 편집하세요')
    },

    async printTemplateById(id: number): Promise<void> {
      if (!hasPrinter()) return
      try {
        const template = await findTemplate(id)
        if (template) printTemplate(template)
      } catch (failure) {
        notify(`라벨을 읽을 수 없습니다: ${errorMessage(failure)}`, 'error')
      }
    },

    async reprintJob({ id, density, quantity, dither_algo }: PrintJobRecord): Promise<void> {
      if (!hasPrinter()) return
      try {
        // The scene is awaited inside the try, so a record that cannot be read or parsed ends in
        // the message below and no run is made.
        start({ scene: parseLabelScene(await printedScene(id)), density, quantity, dither: dither_algo, labelType: 1 })
      } catch (failure) {
        notify(`기록을 읽을 수 없습니다: ${errorMessage(failure)}`, 'error')
      }
    },
  }
}

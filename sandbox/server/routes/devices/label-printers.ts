/*
 * Puts the world's label printers into the hands of a test or a person. One switch changes a
 * printer's state, another reads its labels and faults, and a web page shows each label as a
 * picture. The page's buttons post the same orders that the first switch takes, so both ways end
 * in the same handler.
 */
import { PNG } from 'pngjs'
import type { Context } from '../../context'
import type { PlayedPrinter, PrintedLabel } from '../../label-printers/played-printer'
import { labelPrintersOf } from '../../label-printers/printers'
import { Refusal } from '../../refusal'
import { defineSwitch } from '../../trouble/switch'

/**
 * A field that is left out leaves that side of the printer as it is.
 */
interface PrinterOrder {
  /** "D110-4C1E" or "B21-9F20". */
  printer: string
  paper?: boolean
  /** Away, it is neither found nor connected. */
  isNear?: boolean
  /** At once, or once so many rows of a label have come. */
  cutLink?: true | { afterRows: number }
}

/** Takes a printer's paper, its link or the printer itself away, and gives them back. */
export const troublePrinter = defineSwitch<PrinterOrder>('label-printers/trouble')

/** What came out of a printer, the oldest first, and everything that it was told wrongly. */
export const printerReport = defineSwitch<string, { labels: PrintedLabel[]; faults: string[] }>('label-printers/report')

/** The office's label printers, with a page on which lies what they have printed. */
export function routes({ app, world, introduce, onSwitch }: Context): void {
  // Asked anew at each use, so no request works with an old list.
  const printers = () => labelPrintersOf(world)
  function printerOf(name: string): PlayedPrinter {
    const printer = printers().find((known) => known.name === name)
    if (!printer) throw new Refusal(404, 'No printer has this name.')
    return printer
  }

  onSwitch(troublePrinter, ({ printer: name, paper, isNear, cutLink }) => {
    const printer = printerOf(name)
    // Compared with undefined because false is an order too: it takes the paper out.
    if (paper !== undefined) printer.setPaper(paper)
    if (isNear !== undefined) printer.setReachable(isNear)
    // True becomes undefined, which means at once; { afterRows: 40 } passes on 40.
    if (cutLink) printer.cutLink(cutLink === true ? undefined : cutLink.afterRows)
  })
  onSwitch(printerReport, (name) => {
    const { labels, faults } = printerOf(name)
    return { labels, faults }
  })

  introduce('Labels', (address) => `${address}/label-printers/ shows what was printed`)
  app.get('/label-printers/', async (_request, reply) => reply.type('text/html').send(printersPage(printers())))
  app.get<{ Params: { name: string; place: string } }>('/label-printers/:name/:place.png', async ({ params }, reply) => {
    // Places count from 0. Text that is no number gives NaN, finds nothing and ends in the 404.
    const label = printerOf(params.name).labels[Number(params.place)]
    if (!label) throw new Refusal(404, 'No label lies there.')
    return reply.type('image/png').send(pictureOf(label))
  })
}

/** A label lies with the edge to the left that came out first. */
function pictureOf({ rows }: PrintedLabel): Buffer {
  // Rows become columns, so the number of rows is the width. The first row sets the height for all
  // of them.
  const width = rows.length
  const height = rows[0]?.length ?? 0
  const picture = new PNG({ width, height, colorType: 0 })
  for (const [x, row] of rows.entries()) {
    // Writes red, green and blue, as the end of a fill is exclusive: black for '1', white
    // otherwise.
    for (const [place, dot] of [...row].entries()) picture.data.fill(dot === '1' ? 0 : 255, at(x, place), at(x, place) + 3)
  }
  // Puts a row's first dot at the bottom. With width 200 and height 96, x 5 and place 0 give (95 *
  // 200 + 5) * 4 = 76020; place 95 gives 20, in the top line.
  function at(x: number, place: number): number {
    return ((height - 1 - place) * width + x) * 4
  }
  // The fills above leave out every fourth byte; 255 makes the pixels opaque.
  for (let alpha = 3; alpha < picture.data.length; alpha += 4) picture.data[alpha] = 255
  return PNG.sync.write(picture)
}

function printersPage(printers: PlayedPrinter[]): string {
  // Single quotes around the attribute let the double quotes of the JSON stand.
  const button = (label: string, order: PrinterOrder) => `<button type="button" data-order='${JSON.stringify(order)}'>${label}</button>`
  const sections = printers.map((printer) => {
    const { name, labels } = printer
    // Places are fixed before the list is reversed: of three labels, 2.png comes first and still
    // shows the newest.
    const pictures = labels.map((_, place) => `<img src="${name}/${place}.png" alt="${name}: ${place + 1}">`).toReversed()
    return `<section>
<h2>${name}</h2>
<p>${printer.isConnected() ? '연결됨' : '대기 중'} · ${printer.hasPaper() ? '용지 있음' : '용지 없음'} · ${labels.length}매
${button(printer.hasPaper() ? '용지 빼기' : '용지 넣기', { printer: name, paper: !printer.hasPaper() })}
${button('연결 끊기', { printer: name, cutLink: true })}</p>
<div>${pictures.join('')}</div>
</section>`
  })
  // The page loads itself again every three seconds, so new labels turn up unasked; a button
  // reloads it as soon as its order is answered.
  return `<!doctype html>
<html lang="ko">
<meta charset="utf-8">
<meta http-equiv="refresh" content="3">
<link rel="icon" href="data:,">
<title>라벨 프린터</title>
<style>
body { margin: 24px; background: #eef1f6; color: #1e293b; font: 14px/24px system-ui, sans-serif }
h2 { margin: 24px 0 0; font-size: 16px }
div { display: flex; flex-wrap: wrap; gap: 12px }
img { image-rendering: pixelated; border-radius: 6px; box-shadow: 0 1px 4px #0f172a33 }
</style>
<h1>라벨 프린터</h1>
${sections.join('\n')}
<script>
for (const button of document.querySelectorAll('button')) button.onclick = async () => {
  const body = '{"order":' + button.dataset.order + '}'
  await fetch('/sandbox/${troublePrinter.path}', { method: 'POST', headers: { 'content-type': 'application/json' }, body })
  location.reload()
}
</script>`
}

/*
 * Lets the user pick or type a colour, then copy it, share it, add it to a palette or check its
 * contrast. Everything on show derives from one state, hex, while the text in the field is held
 * apart so that unfinished input can stand. Picking, typing and clicking a swatch all set hex, but
 * a pick alone is also written to the history. History and palettes are loaded from the store and
 * loaded again after a change, since this view does not edit its copies.
 */
import { Pipette, Trash2 } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useCopied } from '~/foundation/actions/use-copied'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { CopiedMark } from '~/foundation/kit/marks/CopiedMark'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { PluginContext } from '~/foundation/plugins/context'
import { ColorShare } from './ColorShare'
import { ContrastPanel } from './ContrastPanel'
import { formatHexColor, parseHexColor } from './colours/colour'
import { isLightColor } from './colours/contrast'
import { notationsOf } from './colours/notations'
import { AddToPaletteMenu } from './palettes/AddToPaletteMenu'
import { ColorSwatchGrid } from './palettes/ColorSwatchGrid'
import { NewPaletteInput } from './palettes/NewPaletteInput'
import { PaletteCard } from './palettes/PaletteCard'
import { addHistoryColor, clearHistoryColors, ensurePaletteSchema, listHistoryColors, listPalettes } from './palettes/store'
import { loadColorPickerSettings } from './settings'
import { usePick } from './use-pick'

const firstColor = '#4f46e5'
const modes = [
  { key: 'single', label: '단일 색상' },
  { key: 'contrast', label: '대비비' },
] as const

export function ColorPickerView({ ctx }: { ctx: PluginContext }) {
  const view = useRef<HTMLDivElement>(null)
  const [hex, setHex] = useState(firstColor)
  // What stands in the field, which may not be a colour yet. It differs from hex while the user is
  // typing.
  const [typed, setTyped] = useState(firstColor)
  const [mode, setMode] = useState<(typeof modes)[number]['key']>('single')
  // Held here and not in ContrastPanel, which is unmounted in the other mode, so the background is
  // still there when the user comes back to it.
  const [background, setBackground] = useState('#ffffff')
  const history = useLoad('history', () => listHistoryColors())
  const palettes = useLoad('palettes', listPalettes)
  const { copied, copiedId, copy } = useCopied(1200)
  // The fallback is firstColor in numbers: 4f is 79, 46 is 70 and e5 is 229. It gives the
  // components below a colour even if hex does not parse.
  const color = parseHexColor(hex) ?? { r: 79, g: 70, b: 229 }

  // An effect event sees the current ctx without being a dependency, so the effect below can keep
  // its empty list and does not run again when ctx changes.
  const reportSchema = useEffectEvent((failure: unknown) => ctx.log.warn('schema init failed', failure))
  // The void keeps the promise from being returned to React, which expects a cleanup function or
  // nothing. A failure is logged and the view stays usable.
  useEffect(() => void ensurePaletteSchema().catch((failure) => reportSchema(failure)), [])

  // Sets both states, so that the field does not go on showing the previous text. It does not
  // parse its argument, so callers must pass a hex colour.
  const choose = (chosen: string) => {
    setHex(chosen)
    setTyped(chosen)
  }
  // The colour is shown first, before the store is touched. The history is refreshed after the
  // write has finished, or the new colour could be missing from it. The setting is read at the
  // moment of the pick, so a change made since the last render counts. A failed write or refresh
  // skips the steps after it, the automatic copy included.
  const { pick, isPicking, error } = usePick(view, async (picked) => {
    choose(picked)
    await addHistoryColor(picked, 'eyedropper')
    await history.refresh()
    if (loadColorPickerSettings().autoCopy) await copy(picked)
  })
  // Keeps the text exactly as typed and moves hex only when it parses, so the preview stays on the
  // last known colour in the meantime. The normalised form goes to hex but not back into the
  // field, where it would rewrite the text under the cursor.
  const type = (text: string) => {
    setTyped(text)
    const known = parseHexColor(text)
    if (known) setHex(formatHexColor(known))
  }
  // The name doubles as the id of the copy: the row whose name equals copiedId shows the mark. A
  // falsy result from copy means failure and is reported.
  const copyValue = async (text: string, name: string) => {
    if (!(await copy(text, name))) ctx.notify('클립보드 복사 실패', 'error')
  }
  // The refresh waits for the deletion, otherwise the old colours could be read once more.
  const { run: clearHistory } = useAction(async () => {
    await clearHistoryColors()
    await history.refresh()
  })

  // The contrast mode adds its panel below and hides nothing. The '없음' lines test for a length of
  // exactly 0, so they stay away while data is still undefined; the grid and the menu get an empty
  // list until then. The colour of the field's text and ground follows the lightness of the picked
  // colour, so the input stays legible on it.
  return (
    <div ref={view} className="@container h-full bg-sheet">
      <div className="flex h-full min-h-0 @max-2xl:block @max-2xl:overflow-y-auto">
        <div className="min-w-0 flex-1 space-y-4 overflow-y-auto px-5 py-3 narrow:px-4">
          <div className="flex flex-wrap items-center justify-between gap-3">
            <Button variant="primary" icon={<Pipette size={14} />} busy={isPicking} onClick={pick}>
              {isPicking ? '픽업 중…' : '픽업 (Space)'}
            </Button>
            <SegmentedTabs label="보기" size="md" items={modes} selected={mode} onSelect={setMode} />
          </div>
          <div className="flex h-44 items-end rounded-8 border border-ink/10 p-3" style={{ background: hex }}>
            <input
              aria-label="HEX 색상"
              spellCheck={false}
              value={typed}
              onChange={(event) => type(event.target.value)}
              className={classes(
                // A ring in the text's colour, since the picked one may be the accent itself.
                'h-9 w-32 rounded-8 border border-current/50 px-3 font-mono text-title focus-visible:outline-current',
                isLightColor(color) ? 'bg-white text-ink' : 'bg-ink text-white',
              )}
            />
          </div>
          <ul aria-label="색상 값" className="divide-y divide-well rounded-8 border border-line">
            {notationsOf(hex, color).map(({ name, text }) => (
              <li key={name} className="flex h-10 items-center gap-3 pr-2 pl-3">
                <span className="w-14 text-muted text-small">{name}</span>
                <code className="min-w-0 flex-1 select-all truncate text-ink">{text}</code>
                <IconButton size="small" label="복사" aria-label={`${name} 값 복사`} onClick={() => copyValue(text, name)}>
                  <CopiedMark copied={copiedId === name} />
                </IconButton>
              </li>
            ))}
          </ul>
          <div className="flex flex-wrap items-center gap-2">
            <Button icon={<CopiedMark copied={copied} />} onClick={() => copyValue(hex, 'HEX')}>
              {copied ? '복사됨' : 'HEX 복사'}
            </Button>
            <ColorShare ctx={ctx} hex={hex} color={color} />
            <AddToPaletteMenu
              hex={hex}
              palettes={palettes.data ?? []}
              onAdded={async ({ name }) => {
                // Awaited, so that the palette cards already hold the colour when the notice
                // appears.
                await palettes.refresh()
                ctx.notify(`${name} 에 추가됨`, 'success')
              }}
            />
          </div>
          {error && (
            <p role="alert" className="text-rose-700 text-small">
              {error}
            </p>
          )}
          {mode === 'contrast' && <ContrastPanel hex={hex} color={color} background={background} onBackground={setBackground} />}
        </div>
        <div className="w-72 shrink-0 space-y-5 overflow-y-auto border-line border-l p-4 @max-2xl:w-auto @max-2xl:border-t @max-2xl:border-l-0 @max-2xl:px-5 narrow:px-4!">
          <section aria-label="최근">
            <header className="mb-2 flex h-6 items-center justify-between">
              <h2 className="font-semibold text-ink">최근</h2>
              <IconButton size="small" label="히스토리 삭제" onClick={clearHistory}>
                <Trash2 />
              </IconButton>
            </header>
            {history.data?.length === 0 && <p className="text-muted text-small">없음</p>}
            <ColorSwatchGrid label="최근 색상" colors={history.data ?? []} onChoose={choose} />
          </section>
          <section aria-label="팔레트">
            <header className="mb-2 flex min-h-6 items-center justify-between">
              <h2 className="font-semibold text-ink">팔레트</h2>
              <NewPaletteInput onCreated={palettes.refresh} />
            </header>
            {palettes.data?.length === 0 && <p className="text-muted text-small">없음</p>}
            <ul className="space-y-2">
              {palettes.data?.map((palette) => (
                <PaletteCard key={palette.id} palette={palette} onChoose={choose} onChanged={palettes.refresh} />
              ))}
            </ul>
          </section>
        </div>
      </div>
    </div>
  )
}

/*
 * Shows a popover about one engine, with its texts, its usability and buttons to close it or
 * switch to it. The texts are looked up by kind, while available, probing and active decide the
 * status, the paragraph and the switch button. It keeps no state and reports clicks through
 * onApply and onClose.
 */
import { Button } from '~/foundation/kit/buttons/Button'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Tag } from '~/foundation/kit/marks/Tag'
import { Popover } from '~/foundation/kit/popups/Popover'
import type { UsableAiEngine } from './engines'
import { aiEngineTexts } from './texts'

interface AiEngineInfoPopoverProps {
  kind: UsableAiEngine
  anchor: Element
  available: boolean
  /** Whether it can be used is still being found out. */
  probing: boolean
  active: boolean
  /**
   * Can't be reached by the button while the engine is unavailable or already active, as the
   * button is disabled then.
   */
  onApply(): void
  onClose(): void
}

/** Says what an engine is, whether it can be used, and what becomes of the questions. */
export function AiEngineInfoPopover({ kind, anchor, available, probing, active, onApply, onClose }: AiEngineInfoPopoverProps) {
  const { name, sub, desc, unavail } = aiEngineTexts[kind]
  // Shown once probing is over. Until then the line reads "확인 중…" and the description stays, so an
  // engine isn't called unusable too early.
  const usability = available ? '사용 가능' : '사용 불가'
  return (
    <Popover anchor={anchor} placement="bottom-end" label={name} className="w-72 p-4" onClose={onClose}>
      <h3 className="font-semibold text-ink text-reading">{name}</h3>
      <p className="text-muted text-small">{sub}</p>
      <div className="mt-2.5 flex items-center gap-2 text-small text-soft">
        <StatusDot tone={available ? 'emerald' : 'slate'} emphasis={probing ? 'pale' : undefined} />
        {probing ? '확인 중…' : usability}
        {active && <Tag tone="indigo">현재 사용 중</Tag>}
      </div>
      <p className="mt-2.5 text-soft">{available || probing ? desc : unavail}</p>
      <div className="mt-4 flex justify-end gap-2">
        <Button onClick={onClose}>닫기</Button>
        <Button variant="primary" disabled={!available || active} onClick={onApply}>
          {active ? '사용 중' : '이 AI로 전환'}
        </Button>
      </div>
    </Popover>
  )
}

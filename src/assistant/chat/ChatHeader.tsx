/*
 * The bar above the chat, with one button per engine and, if the owner can close the chat, a
 * closing button. Pressing an engine's button doesn't switch at once; it opens a popover about
 * that engine, and applying there calls `onSwitchEngine`. The engine in use and its availability
 * come from the owner, and only the open popover is state of its own.
 */
import { Cpu, Server, Sparkles, X } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { AiEngineButton } from '../engines/AiEngineButton'
import { AiEngineInfoPopover } from '../engines/AiEngineInfoPopover'
import type { AiEngine, AiEngineAvailability, UsableAiEngine } from '../engines/engines'
import { aiEngineTexts } from '../engines/texts'

interface ChatHeaderProps {
  /**
   * May be a value that matches neither button, such as `none`; then no button is active.
   */
  engine: AiEngine
  /**
   * Undefined until the engines have been probed, which the popover shows as `probing` rather than
   * as unavailable.
   */
  availability: AiEngineAvailability | undefined
  onSwitchEngine(engine: UsableAiEngine): void
  onClose?(): void
}

const engines = [
  { kind: 'webllm', icon: <Cpu /> },
  { kind: 'server', icon: <Server /> },
] as const

/** Names the assistant, and tells and changes which engine answers. */
export function ChatHeader({ engine, availability, onSwitchEngine, onClose }: ChatHeaderProps) {
  // Holds the engine and the button to anchor to, so at most one popover is open. Pressing the
  // same button again clears it; pressing the other moves it there.
  const [info, setInfo] = useState<{ kind: UsableAiEngine; anchor: Element }>()
  return (
    <header className="flex h-11 shrink-0 items-center gap-2 border-line border-b pr-2.5 pl-4 [-webkit-app-region:drag] narrow:h-12 narrow:pr-2">
      <Sparkles size={18} className="shrink-0 text-accent" />
      <h1 className="min-w-0 flex-1 truncate text-ink text-title">AI 비서</h1>
      <div className="flex shrink-0 items-center gap-0.5 [-webkit-app-region:no-drag]">
        {engines.map(({ kind, icon }) => (
          <AiEngineButton
            key={kind}
            label={aiEngineTexts[kind].name}
            icon={icon}
            active={engine === kind}
            available={availability?.[kind]}
            open={info?.kind === kind}
            onClick={({ currentTarget }) => setInfo(info?.kind === kind ? undefined : { kind, anchor: currentTarget })}
          />
        ))}
        {onClose && (
          <IconButton label="AI 비서 닫기" aria-label="닫기" onClick={onClose}>
            <X />
          </IconButton>
        )}
      </div>
      {info && (
        <AiEngineInfoPopover
          {...info}
          available={availability?.[info.kind] === true}
          probing={!availability}
          active={engine === info.kind}
          onApply={() => {
            // Reads `info.kind`, the engine the popover describes, which needn't be the one in
            // use.
            onSwitchEngine(info.kind)
            setInfo(undefined)
          }}
          onClose={() => setInfo(undefined)}
        />
      )}
    </header>
  )
}

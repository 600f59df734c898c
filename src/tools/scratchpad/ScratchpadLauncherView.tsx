import { StickyNote } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { PluginContext } from '~/foundation/plugins/context'

/** For who comes here in another way than through the tools list, which opens the window at once. */
export function ScratchpadLauncherView({ ctx }: { ctx: PluginContext }) {
  return (
    <EmptyState
      icon={<StickyNote size={20} />}
      title="메모장은 별도 창으로 열립니다."
      action={<Button onClick={ctx.manifest.launch}>메모장 열기</Button>}
    />
  )
}

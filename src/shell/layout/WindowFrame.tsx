import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import { useIsNarrow } from '~/foundation/window/viewport'
import { isPhoneShell } from '~/platform/bridge/host'
import { MobileTabs } from '~/shell/phone/MobileTabs'
import { usePhoneNavigation } from '~/shell/phone/navigation'
import { SlidingPane } from '~/shell/phone/SlidingPane'
import { Later } from '~/shell/start/later'
import { SidebarArea } from './SidebarArea'

const ShareIntakeSheet = onDemand(async () => (await import('~/shell/phone/share/ShareIntakeSheet')).ShareIntakeSheet, 'piece')

interface WindowFrameProps {
  sidebar: ReactNode
  content: ReactNode
}

/**
 * The sidebar beside the content, or on a narrow window one at a time above the tabs. The content has the same place
 * among the elements either way, so that turning a phone takes no form from under its user.
 */
export function WindowFrame({ sidebar, content }: WindowFrameProps) {
  const isNarrow = useIsNarrow()
  const view = useAppStore((state) => state.view)
  const { isListShown, isConversationShown, showList } = usePhoneNavigation(isNarrow)
  const pane = view !== 'channel' ? view : isListShown ? 'list' : 'conversation'
  const ground = isNarrow && !isListShown ? 'bg-sheet' : 'bg-frame'
  return (
    <div className={classes('flex h-full flex-col', isNarrow && 'overflow-hidden pt-safe-top', ground)}>
      {/* The desktop host's window is moved by this strip and draws its controls there. */}
      {!isNarrow && <div className="h-9 shrink-0 [-webkit-app-region:drag]" />}
      <div className="relative flex min-h-0 flex-1">
        {!isNarrow && <SidebarArea>{sidebar}</SidebarArea>}
        <SlidingPane name={pane} from={isListShown ? 'left' : 'right'} isStill={!isNarrow}>
          {isListShown ? sidebar : <main className={isNarrow ? 'flex min-h-0 flex-1' : wideSheet}>{content}</main>}
        </SlidingPane>
      </div>
      {isNarrow && !isConversationShown && <MobileTabs onShowList={showList} />}
      {isPhoneShell && (
        <Later>
          <ShareIntakeSheet />
        </Later>
      )}
    </div>
  )
}

const wideSheet = 'relative flex min-h-0 flex-1 overflow-clip rounded-tl-12 border-line border-t border-l bg-sheet'

import { RefreshCw } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { describeBundle } from './screen-update'

interface CurrentScreensProps {
  /** The running bundle. */
  stamp: number | null | undefined
  isUpdateReady: boolean
  /** What the user is to know before the page reloads. */
  warning: string
  /** Answers whether the page is about to reload. */
  onApply(): Promise<boolean>
  /** Rendered below, in the same box. */
  children?: ReactNode
}

/** Which screens run, and the button that loads newer ones once they are there. */
export function CurrentScreens({ stamp, isUpdateReady, warning, onApply, children }: CurrentScreensProps) {
  const [isApplying, setIsApplying] = useState(false)
  const apply = async () => {
    setIsApplying(true)
    if (!(await onApply())) setIsApplying(false)
  }
  return (
    <div className={classes('rounded-8 border p-3', isUpdateReady ? 'border-sky-200 bg-sky-50' : 'border-line bg-sunken')}>
      <div className="flex flex-wrap items-center gap-2">
        <RefreshCw size={16} aria-hidden="true" className={classes('text-soft', isApplying && 'animate-turn')} />
        <span className="text-soft">현재 화면</span>
        <strong className="font-semibold text-ink">{describeBundle(stamp)}</strong>
        {isUpdateReady && (
          <span className="ml-auto flex items-center gap-2">
            <Tag tone="sky">새 화면 다운로드됨</Tag>
            <ConfirmPopover
              title="새 화면을 지금 적용할까요?"
              description={warning}
              confirmLabel="지금 적용"
              variant="default"
              onConfirm={() => void apply()}
            >
              <Button size="small" variant="primary" busy={isApplying}>
                {isApplying ? '적용 중…' : '지금 적용'}
              </Button>
            </ConfirmPopover>
          </span>
        )}
      </div>
      {children}
    </div>
  )
}

/*
 * Shows a settings button and, once it is pressed, a popover with a single checkbox. The checkbox
 * takes its value from the local choice while a save is under way and from the loaded setting
 * otherwise. A change goes from choose through the change action to writeAutoCollect, and only
 * after that write is the loaded value updated and the notice given. A failed load replaces the
 * checkbox with LoadFailure.
 */
import { Settings } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { createStaleGuard } from '~/foundation/async/stale-guard'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { Popover } from '~/foundation/kit/popups/Popover'
import { failsWith, type Notify } from './notices'
import { readAutoCollect, writeAutoCollect } from './service'

/** The header's button for the one setting: whether addresses are collected from mail. */
export function ContactsSettings({ notify }: { notify: Notify }) {
  // The element the popover hangs on doubles as the open flag: null means closed.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  // Never goes back to false, so closing the popover leaves the load key as it is.
  const [wasOpened, setWasOpened] = useState(false)
  // Undefined while no choice is pending. The checkbox then shows stored.data, or true until that
  // has arrived.
  const [chosen, setChosen] = useState<boolean>()
  const stored = useLoad(wasOpened ? 'auto-collect' : null, readAutoCollect)
  const [inTurn] = useState(createTurns)
  const [choices] = useState(createStaleGuard)
  const change = useAction(
    async (isOn: boolean) => {
      // Runs may overlap, so the writes queue here. Otherwise a quick off and on could reach the
      // store in the wrong order.
      await inTurn(() => writeAutoCollect(isOn))
      stored.setData(isOn)
      notify(`메일 연락처 자동수집을 ${isOn ? '켰습니다' : '껐습니다'}`, 'info')
    },
    { overlapping: true, ...failsWith(notify, '설정 저장 실패: ') },
  )
  /** Shows at once; after the last of several choices, what was stored. */
  async function choose(isOn: boolean) {
    // Taken before the await, so that a later choice can outdate this one. After off and then on,
    // the first run finds isLast() false and leaves the checkbox on.
    const isLast = choices.begin()
    setChosen(isOn)
    await change.run(isOn)
    if (isLast()) setChosen(undefined)
  }

  return (
    <>
      <IconButton
        label="주소록 설정"
        aria-haspopup="dialog"
        aria-expanded={anchor !== null}
        onClick={(event) => {
          setWasOpened(true)
          setAnchor(anchor ? null : event.currentTarget)
        }}
      >
        <Settings />
      </IconButton>
      {anchor && (
        <Popover anchor={anchor} placement="bottom-end" label="주소록 설정" className="w-72" onClose={() => setAnchor(null)}>
          {/* A finger leaves with every tap. */}
          <div className="p-4" onPointerLeave={(event) => event.pointerType === 'mouse' && setAnchor(null)}>
            <h2 className="font-semibold text-ink">메일 연락처 자동수집</h2>
            <p className="mt-1 mb-3 text-muted text-small">주고받은 메일에서 연락처를 자동으로 모아 '자동 수집됨'에 보관합니다.</p>
            {stored.error === undefined ? (
              <Checkbox label="자동수집 사용" checked={chosen ?? stored.data ?? true} onChange={choose} />
            ) : (
              <LoadFailure load={stored} />
            )}
          </div>
        </Popover>
      )}
    </>
  )
}

import { useState } from 'react'
import { useDraft } from '~/foundation/drafts/use-draft'
import { isSame } from '~/foundation/edits/changed-fields'
import { createWindowSignal } from '~/foundation/window/window-signal'

/** For the user's other windows, which may show the same one. */
export const arrangementSaved = createWindowSignal('signage-arrangement-saved')

interface Kept<Content> {
  /** What the changes were made to. */
  opened: Content
  edited: Content
}

/**
 * A list or week that is being arranged. It is there again after another row, tab or reload, until it is saved or dropped;
 * what others have saved meanwhile is merged in.
 */
export function useKeptEdit<Content>(key: string, loaded: Content, merge: (opened: Content, edited: Content, newest: Content) => Content) {
  const [opened, setOpened] = useState(loaded)
  const [followed, follow] = useState(loaded)
  if (!isSame(loaded, followed)) {
    follow(loaded)
    setOpened(loaded)
  }
  const [kept, keep, drop, notice] = useDraft<Kept<Content> | null>(key, null)

  function editedOf(now: Kept<Content> | null): Content {
    if (!now) return opened
    return isSame(now.opened, opened) ? now.edited : merge(now.opened, now.edited, opened)
  }
  return {
    opened,
    edited: editedOf(kept),
    isChanged: kept !== null,
    change(next: (current: Content) => Content): void {
      keep((now) => {
        const edited = next(editedOf(now))
        return isSame(edited, opened) ? null : { opened, edited }
      })
    },
    /** What was changed since the save was sent stays, and is still to be saved. */
    saved(sent: Content, answer: Content): void {
      drop(kept)
      keep((now) => now && { opened: sent, edited: editedOf(now) })
      setOpened(answer)
      arrangementSaved.send()
    },
    notice,
  }
}

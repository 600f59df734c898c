/*
 * Decides where the reader stands and draws the mail panel there. An open search hit takes
 * precedence over the selected row for folder, uid and the way back, so the same panel serves
 * both. Changes of flags go straight to the store, and moves or deletions go through
 * `afterReaderAction`.
 */
import type { Ref } from 'react'
import { classes } from '~/foundation/kit/classes'
import { useBackWithinView } from '~/foundation/kit/layers/back-button'
import { useEscape } from '~/foundation/kit/layers/keys'
import { MailMessagePanel } from '../panel/MailMessagePanel'
import { useMailStore } from '../store/mail-store'
import { type MailData, selectedMailAccount } from '../store/state'
import type { MailLayout } from './layout'
import { afterReaderAction, readsInWindow, takeOpening } from './opening'

export type ReaderPlace = 'beside-list' | 'over-list' | 'hidden'

/**
 * The first match wins. While there are results the selected row is ignored, even in the wide
 * layout, so hits without an open one fill the whole width. Otherwise "wide" keeps the reader
 * beside the list even with no mail selected.
 */
export function readerPlaceOf({ selectedAccountId, searchResults, openHit, selectedUid }: MailData, layout: MailLayout): ReaderPlace {
  if (!selectedAccountId) return 'hidden'
  if (searchResults) return openHit ? 'over-list' : 'hidden'
  if (layout === 'wide') return 'beside-list'
  return selectedUid === null || readsInWindow(layout) ? 'hidden' : 'over-list'
}

const placeClasses = { 'beside-list': 'min-w-0 flex-1', 'over-list': 'absolute inset-0', hidden: 'hidden' }

/** The selected mail or hit. It stays mounted through a change of layout, so that the mail is not loaded again. */
export function ReaderPane({ place, ref }: { place: ReaderPlace; ref: Ref<HTMLDivElement> }) {
  const account = useMailStore(selectedMailAccount)
  // Folder and uid must come from the same source, since a hit can lie in a folder other than the
  // selected one.
  const folder = useMailStore((state) => state.openHit?.folder ?? state.selectedFolder)
  const uid = useMailStore((state) => state.openHit?.uid ?? state.selectedUid)
  const applyFlags = useMailStore((state) => state.applyFlags)
  const goBack = useMailStore((state) => (state.openHit ? state.closeSearchResult : state.closeMessage))
  // Only a reader that covers the list answers to back and Escape. When hidden it stays mounted,
  // but its panel gets a null uid.
  const coversList = place === 'over-list'
  useBackWithinView(coversList, goBack)
  useEscape(coversList, goBack)
  return (
    <div ref={ref} tabIndex={-1} className={classes('bg-sheet outline-none', placeClasses[place])}>
      {account && (
        <MailMessagePanel
          accountId={account.id}
          folder={folder}
          uid={place === 'hidden' ? null : uid}
          special={account.special}
          takeOpening={takeOpening}
          onSeenChange={(changed, seen) => applyFlags(folder, changed, { seen })}
          onActioned={(changed) => afterReaderAction(account.id, folder, changed)}
          onBack={coversList ? goBack : undefined}
        />
      )}
    </div>
  )
}

/*
 * Keeps, for each document, whether its viewer is being opened or is on screen. Both the host's
 * events and the answer to an opening request change the same map, keyed by `documentViewerKey`,
 * so a late event and a late answer have to agree.
 */
import { useState } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { documentViewerKey } from './file-kinds'

/** "working" while the viewer is being opened, "open" while the host says that it shows the file. */
export type DocumentViewerState = 'working' | 'open'

interface DocumentViewer {
  stateOf(file: AttachmentRecord): DocumentViewerState | undefined
  open(file: AttachmentRecord): Promise<void>
}

type States = ReadonlyMap<string, DocumentViewerState>

/**
 * An unchanged state gives back the same map, so React has nothing to render; `undefined` removes
 * the key.
 */
function withState(states: States, key: string, state: DocumentViewerState | undefined): States {
  if (states.get(key) === state) return states
  const others = [...states].filter(([other]) => other !== key)
  return new Map(state ? [...others, [key, state]] : others)
}

export function useDocumentViewer(): DocumentViewer {
  const [states, setStates] = useState<States>(new Map())

  useSubscription(api.onDocumentViewerState, ({ key, status }) =>
    setStates((states) => withState(states, key, status === 'closed' ? undefined : 'open')),
  )

  // A file already "open" keeps that state when asked for again. After the answer, "working" is
  // cleared unless an event has made it "open" meanwhile.
  const open = async ({ url, name, mime, size }: AttachmentRecord) => {
    const key = documentViewerKey(url)
    if (states.get(key) === 'working') return
    setStates((states) => withState(states, key, states.get(key) ?? 'working'))
    // A rejected call takes the shape of a refusal, so both end in one toast.
    const { ok, error } = await api.openDocumentWindow({ key, name, mime, size }).catch((failure: unknown) => ({
      ok: false,
      error: errorMessage(failure),
    }))
    // Not every host says when the file is on screen.
    setStates((states) => (ok && states.get(key) === 'open' ? states : withState(states, key, undefined)))
    if (!ok) toast(error || '미리보기를 열 수 없습니다', 'error', { copyable: true })
  }
  return { stateOf: ({ url }) => states.get(documentViewerKey(url)), open }
}

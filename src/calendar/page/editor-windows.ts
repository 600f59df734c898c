import { useEffect } from 'react'
import { readDraft } from '~/foundation/drafts/drafts'
import { isSame } from '~/foundation/edits/changed-fields'
import type { Point } from '~/foundation/geometry/measure'
import { createUserStore } from '~/foundation/store/user-change'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { loadEventForm, newEventDraftKey } from '../editor/event-form'

/** An existing event, or what a new one begins with. */
export interface EditorSubject {
  event?: CalendarEvent
  defaultDate?: Date
  defaultAttendees?: string[]
}

interface EditorWindowEntry {
  id: number
  subject: EditorSubject
  /** Of the open windows for the same new event, the place of this one. */
  twin: number
  /** Grows whenever the window is asked for, which brings it to the front. */
  z: number
  initial: Point
}

interface EditorWindows {
  entries: EditorWindowEntry[]
  /** How many were opened so far, closed ones included. */
  opened: number
}

export const noEditorWindows: EditorWindows = { entries: [], opened: 0 }

const isHalfWritten = ({ subject, twin }: EditorWindowEntry) =>
  !subject.event && readDraft(newEventDraftKey(loadEventForm(subject), twin)) !== undefined

const useWindows = createUserStore(() => noEditorWindows)
export const changeEditorWindows = (change: (open: EditorWindows) => EditorWindows) => useWindows.setState(change)

/**
 * The open windows. They close with the page, but not a new event that is half-written: whoever looks something up in the
 * chat finds it open again, since nothing else in the calendar tells of it.
 */
export function useEditorWindows(): EditorWindows {
  useEffect(() => () => changeEditorWindows(({ entries, opened }) => ({ opened, entries: entries.filter(isHalfWritten) })), [])
  return useWindows()
}

/** Around the middle, each a little below and to the right of the one before; the sixth lands where the first did. */
function cascade(opened: number, viewportWidth: number): Point {
  const offset = (opened % 5) * 28
  return { x: Math.max(24, Math.min(viewportWidth - 560, Math.round((viewportWidth - 520) / 2) + offset)), y: 76 + offset }
}

/** The first place that no open window for the same has. */
function freePlace(entries: readonly EditorWindowEntry[], subject: EditorSubject): number {
  const taken = entries.filter((entry) => isSame(entry.subject, subject)).map((entry) => entry.twin)
  let place = 0
  while (taken.includes(place)) place++
  return place
}

/** One event never has two windows. */
export function openEventEditorWindow({ entries, opened }: EditorWindows, subject: EditorSubject, viewportWidth: number): EditorWindows {
  const z = Math.max(0, ...entries.map((entry) => entry.z)) + 1
  const showing = subject.event && entries.find((entry) => entry.subject.event?.id === subject.event?.id)
  if (showing) return { opened, entries: entries.map((entry) => (entry === showing ? { ...entry, z } : entry)) }
  const entry = { id: opened, subject, twin: freePlace(entries, subject), z, initial: cascade(opened, viewportWidth) }
  return { opened: opened + 1, entries: [...entries, entry] }
}

export function closeEditorWindow({ entries, opened }: EditorWindows, id: number): EditorWindows {
  return { opened, entries: entries.filter((entry) => entry.id !== id) }
}

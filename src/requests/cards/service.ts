/*
 * Wraps the host's request calls, so that an answer reaches the app only after a record reader has
 * gone over it. Single records go through mustRead, and lists are first taken out of their
 * wrapping field. The noticeChanged signal lives here too, because the dialog that sends it and
 * the list that listens to it both import this module.
 */
import { createSharedSignal } from '~/foundation/window/window-signal'
import { fieldOf, listOf, mustRead } from '~/platform/bridge/json-fields'
import {
  type ReviewDecision,
  readAckRequestDetail,
  readDocRequestDetail,
  readDocRequestStatus,
  readPendingSignNotice,
  readRosterCandidate,
} from '~/platform/bridge/tool-records/request-cards'

const readCandidates = fieldOf('candidates', listOf(readRosterCandidate))
const readPending = fieldOf('items', listOf(readPendingSignNotice))

/** A notice, by its id, was signed or found changed. */
export const noticeChanged = createSharedSignal<string>('notice-to-sign-changed')

export const getDocRequest = async (id: string) => mustRead(readDocRequestDetail, await api.docRequests.get(id))
export const getDocRequestStatus = async (id: string) => mustRead(readDocRequestStatus, await api.docRequests.status(id))

/**
 * An empty comment adds no note key at all: the spread of an empty string contributes nothing, so
 * the host gets { status } alone. With the comment "late" it gets { status, note: 'late' }.
 */
export const reviewSubmission = async (id: string, tag: string, status: ReviewDecision, comment: string) =>
  mustRead(readDocRequestDetail, await api.docRequests.review(id, tag, { status, ...(comment && { note: comment }) }))

export const setDocRequestStatus = async (id: string, action: 'close' | 'reopen') =>
  mustRead(readDocRequestDetail, await api.docRequests.setStatus(id, action))

export const getAckRequest = async (id: string) => mustRead(readAckRequestDetail, await api.ackRequests.get(id))
export const previewRoster = async (channel: string) => readCandidates(await api.ackRequests.rosterPreview(channel))

/** Older hosts lack the call. */
export const listPendingSignNotices = async () => readPending(await api.ackRequests.mine?.())

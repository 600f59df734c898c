import { createSelectorStore } from '~/foundation/store/selector-store'
import type { PendingInvite } from '../../../engine/room/pending-invites'
import type { CallEndReason } from '../../history/save-call-history'
import type { RecordingState } from './call-recording'
import type { ParticipantViews } from './participant-views'

interface CallState extends RecordingState {
  status: 'connecting' | 'active' | 'ended'
  endReason: CallEndReason | null
  /** The user's own tag, once it is known. */
  me: string | undefined
  isMuted: boolean
  /** When somebody was first heard. */
  connectedAt: number | null
  /** For how much of the time since then the page did not run, which is no part of the call. */
  asleepMs: number
  participants: ParticipantViews
  pending: PendingInvite[]
  /** Nobody else is here, and nobody is being called. */
  isAlone: boolean
  /** How loud each peer is, from 0 to 1, and this device under `ownVoice`. Apart from the participants, since it changes all the time. */
  levels: Readonly<Record<string, number>>
  /** Who else records. */
  otherRecorder: string | null
  /** The chosen devices; without a choice, the system's. */
  input: string | undefined
  output: string | undefined
  /** The browser plays sound only after a press. */
  isPlaybackBlocked: boolean
  startError: string | null
  /** The others don't hear this device any more. */
  mediaError: string | null
}

/** Stands for this device among the voices. */
export const ownVoice = 'local'

const initial: CallState = {
  status: 'connecting',
  endReason: null,
  me: undefined,
  isMuted: false,
  connectedAt: null,
  asleepMs: 0,
  participants: new Map(),
  pending: [],
  isAlone: false,
  levels: {},
  isRecording: false,
  recordingNotice: null,
  lostRecordings: [],
  otherRecorder: null,
  input: undefined,
  output: undefined,
  isPlaybackBlocked: false,
  startError: null,
  mediaError: null,
}

/** A window holds one call. */
export const useCall = createSelectorStore<CallState>(() => initial)

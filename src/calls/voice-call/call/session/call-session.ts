import { stopTracks } from '~/calls/engine/stop-tracks'
import { pause } from '~/foundation/async/pacing/pause'
import { callBegun } from '~/foundation/people/start-call'
import { sameUserGuard } from '~/foundation/store/user-change'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import { listAudioDevices, onAudioDevicesChanged, openMicrophone } from '../../../engine/room/audio-devices'
import { CallRoom } from '../../../engine/room/call-room'
import { type CallParticipant, peerKey } from '../../../engine/room/participants'
import type { Invitee } from '../../../engine/room/pending-invites'
import { peerNames } from '../../history/peers'
import { type CallEndReason, type CallHistoryInput, callLeft, keepCall, saveCallHistory } from '../../history/save-call-history'
import type { CallParameters } from './call-parameters'
import { CallRecording } from './call-recording'
import { ownVoice, useCall } from './call-state'
import {
  callName,
  callPeers,
  type ParticipantViews,
  participantNames,
  withoutUnheard,
  withoutView,
  withRoster,
  withView,
} from './participant-views'
import { startErrorText } from './start-error'
import { VoiceLevels } from './voice-levels'

/** How long the ended state is shown. */
const farewellMs = 1000
/** Browsers let a hidden page rest for up to a minute. */
const longestRestMs = 70_000
const openedAt = performance.timeOrigin

/** One call from the opening of its window to its end. */
export class CallSession {
  private readonly parameters: CallParameters
  private readonly levels = new VoiceLevels((key, level) => this.setLevel(key, level))
  private readonly recording: CallRecording
  private readonly isSameUser = sameUserGuard()
  private room: CallRoom | null = null
  private selfKey = ''
  /** Everybody who was ever heard, also those who have left. */
  private heard: ParticipantViews = new Map()
  /** Who was here when the latest recording began, and who was heard since, also if they have left. */
  private recorded: ParticipantViews = new Map()
  private endings: (() => void)[] = []
  private isClosed = false
  private isActive = false
  /** When the page last ran, since the call stands. */
  private ranAt = 0

  constructor(parameters: CallParameters) {
    this.parameters = parameters
    this.recording = new CallRecording({
      describe: () => this.describe(),
      announce: (active) => this.room?.announceRecording(active),
      report: (change) => useCall.setState(change),
      tellLost: (lost) => useCall.setState(({ lostRecordings }) => ({ lostRecordings: [...lostRecordings, lost] })),
    })
  }

  async start(): Promise<void> {
    try {
      const { user_tag, device_id } = await api.getSettings()
      if (this.isClosed) return
      if (!user_tag || !device_id) {
        return useCall.setState({ startError: '통화를 시작할 수 없습니다. 로그인 상태를 확인해 주세요.' })
      }
      useCall.setState({ me: user_tag })
      this.setActive(true)
      this.endings = [
        onAudioDevicesChanged(() => void this.replaceLostMicrophone()),
        callBegun.listen((other) => {
          if (other.room_id === this.parameters.room_id || this.state.startError) return
          if (other.askedAt > openedAt) void this.end('normal')
          else if (other.askedAt < openedAt && this.state.status !== 'ended') this.tellBegun()
        }),
      ]
      // The window of the call before may have been loading when this one was asked for.
      this.tellBegun()
      await this.enterRoom(user_tag, device_id)
    } catch (failure) {
      console.warn('[voice-call] boot failed', errorMessage(failure))
      this.fail(errorMessage(failure))
    }
  }

  private tellBegun(): void {
    callBegun.send({ room_id: this.parameters.room_id, askedAt: openedAt })
  }

  /** The window stays for what it has to say, and others may call meanwhile. */
  private fail(reason: string): void {
    useCall.setState({ startError: startErrorText(reason) })
    this.setActive(false)
  }

  toggleMuted(): void {
    const isMuted = !this.state.isMuted
    useCall.setState({ isMuted })
    this.room?.setMicMuted(isMuted)
  }

  toggleRecording(): void {
    if (this.recording.isRunning) this.recording.stop()
    else {
      this.recorded = this.state.participants
      this.recording.start(this.voices())
    }
  }

  private voices(): [key: string, voice: MediaStream][] {
    const own = this.room?.getLocalStream()
    const voices: [string, MediaStream][] = own ? [[ownVoice, own]] : []
    for (const [key, { stream }] of this.state.participants) if (stream) voices.push([key, stream])
    return voices
  }

  invite(invitees: Invitee[]): void {
    this.room?.invite(invitees)
  }

  /** On a failure the old microphone stays, and stays chosen. */
  async chooseInput(deviceId: string): Promise<void> {
    const before = this.state.input
    useCall.setState({ input: deviceId })
    // Meanwhile the user may have chosen yet another.
    const isWanted = () => this.state.input === deviceId
    try {
      const microphone = await openMicrophone(deviceId)
      if (isWanted()) await this.room?.replaceMic(microphone)
      else stopTracks(microphone)
    } catch (failure) {
      console.warn('[voice-call] mic switch failed', errorMessage(failure))
      if (isWanted()) useCall.setState({ input: before })
    }
  }

  /** Ends the call once, whoever hung up; the others stop hearing this device at once, whatever there is left to save. */
  async end(reason: CallEndReason): Promise<void> {
    if (this.state.status === 'ended') return
    const call = this.asEnded(reason)
    const wasRecording = this.recording.isRunning
    this.levels.close()
    useCall.setState({ status: 'ended', endReason: reason, levels: {} })
    this.recording.stop()
    this.room?.leave()
    this.setActive(false)

    let recording = await this.recording.saved()
    // The channel hears of the call once, so its notice waits for what becomes of the recording.
    if (this.hasLosses) await keepCall({ ...call, ended_at: new Date().toISOString(), recording })
    while (this.hasLosses) {
      await lossesMet()
      recording = await this.recording.saved()
    }
    await saveCallHistory({ ...call, ended_at: new Date().toISOString(), recording })
    if (!wasRecording) await pause(farewellMs)
    window.close()
  }

  /** What the history gets of a call that ends now. */
  private asEnded(end_reason: CallEndReason): CallHistoryInput {
    // The news that ends a call may be the first that a woken page hears.
    if (this.state.connectedAt !== null) this.noteSleep()
    const { participants, connectedAt, asleepMs } = this.state
    const { room_id, is_host, channel_slug, host_name, invitees } = this.parameters
    const endedAt = Date.now()
    const names = participantNames(participants)
    const reached = callPeers(new Map([...this.heard, ...participants]), this.state.me)
    // Whoever didn't answer is to be called again.
    const peers = reached.length > 0 ? reached : invitees.map(({ user_tag, display_name = '' }) => ({ user_tag, display_name }))
    return {
      call_id: room_id,
      peer_tag: [...participants.values()][0]?.entry.user_tag ?? room_id,
      peer_display_name: peers.length > 0 ? peerNames(peers) : callName(names, host_name),
      peers,
      direction: is_host ? 'outgoing' : 'incoming',
      end_reason,
      duration_sec: connectedAt === null ? 0 : Math.max(0, Math.round((endedAt - connectedAt - asleepMs) / 1000)),
      initiated_at: new Date(connectedAt ?? endedAt).toISOString(),
      ended_at: new Date(endedAt).toISOString(),
      stats: {},
      channel_slug,
      is_group: reached.length > 1,
    }
  }

  /** For a window that is about to be closed: true when it has to stay, until the recording is saved and it closes by itself. */
  keepsWindow(): boolean {
    if (!this.recording.isUnsaved && !this.hasLosses) return false
    // Whoever closes the window has taken note of them.
    useCall.setState({ lostRecordings: [] })
    void this.end('normal')
    return true
  }

  /** For a window that goes away, which ends a call that still stands. */
  close(): void {
    this.isClosed = true
    // After a sign-out the history may be the next user's.
    if (this.state.status !== 'ended' && !this.state.startError && this.isSameUser()) callLeft.send(this.asEnded('normal'))
    for (const end of this.endings) end()
    this.levels.close()
    this.recording.discard()
    this.room?.leave()
    this.setActive(false)
  }

  /** The host then keeps new calls from ringing. Told once, since the next call's window may have told of itself meanwhile. */
  private setActive(active: boolean): void {
    if (active === this.isActive) return
    this.isActive = active
    hostPart('voiceCall')
      .setActive(active)
      .catch((failure) => console.warn('[voice-call] setActive failed', errorMessage(failure)))
  }

  private get state() {
    return useCall.getState()
  }

  private get hasLosses(): boolean {
    return this.state.lostRecordings.length > 0
  }

  private enterRoom(user_tag: string, device_id: string): Promise<void> {
    const { room_id, is_host, invitees, channel_slug } = this.parameters
    const self = { user_tag, device_id, display_name: user_tag }
    this.selfKey = peerKey(self)
    const room = new CallRoom({ room_id, self, is_host, invitees, channel_slug })
    this.room = room
    this.listen(room)
    room.setMicMuted(this.state.isMuted)
    return room.start()
  }

  private listen(room: CallRoom): void {
    const { setState } = useCall
    room
      .on('local-stream', (voice) => this.hear(ownVoice, voice))
      .on('roster', (roster) => this.applyRoster(roster))
      .on('peer-stream', ({ key, entry, stream }) => {
        this.hear(key, stream)
        const view = { state: 'connecting' as const, entry, ...this.state.participants.get(key), stream }
        this.heard = withView(this.heard, key, view)
        this.recorded = withView(this.recorded, key, view)
        setState(({ participants }) => ({ participants: withView(participants, key, view) }))
      })
      .on('peer-state', ({ key, state }) => {
        const known = this.state.participants.get(key)
        if (known) setState({ participants: withView(this.state.participants, key, { ...known, state }) })
        if (state === 'connected' || state === 'completed') this.connected()
      })
      .on('peer-removed', ({ key }) => {
        this.levels.drop(key)
        this.recording.removeVoice(key)
        setState(({ participants }) => ({ participants: withoutView(participants, key) }))
      })
      .on('invite-state', (pending) => {
        setState({ pending })
        this.lookAround()
      })
      .on('recording', ({ active, by }) => setState({ otherRecorder: active ? (by ?? '상대') : null }))
      .on('error', (text) => this.fail(text))
      .on('media-error', (mediaError) => setState({ mediaError }))
  }

  private hear(key: string, voice: MediaStream): void {
    this.levels.follow(key, voice)
    this.recording.addVoice(key, voice)
  }

  private connected(): void {
    if (this.state.status !== 'connecting') return
    useCall.setState({ status: 'active', connectedAt: Date.now() })
    this.ranAt = Date.now()
    const timer = setInterval(() => this.noteSleep(), 1000)
    this.endings.push(() => clearInterval(timer))
  }

  /** A closed laptop stops the page, but not the time. */
  private noteSleep(): void {
    const pausedMs = Date.now() - this.ranAt
    this.ranAt = Date.now()
    if (pausedMs > longestRestMs) useCall.setState(({ asleepMs }) => ({ asleepMs: asleepMs + pausedMs }))
  }

  private applyRoster(roster: CallParticipant[]): void {
    const others = roster.filter((entry) => peerKey(entry) !== this.selfKey)
    const known = this.state.participants
    // Whoever comes later is to know that they are recorded, too.
    if (this.recording.isRunning && others.some((entry) => !known.has(peerKey(entry)))) this.room?.announceRecording(true)
    useCall.setState(({ participants }) => ({ participants: withRoster(participants, others) }))
    if (this.state.connectedAt !== null && others.length === 0) return void this.end('normal')
    useCall.setState(({ participants }) => ({ participants: withoutUnheard(participants, others) }))
    this.lookAround()
  }

  /** A call that nobody else is in, nor called to, keeps no other from ringing. */
  private lookAround(): void {
    const { isAlone, status } = this.state
    const others = this.room?.getRoster().filter((entry) => peerKey(entry) !== this.selfKey) ?? []
    const isAloneNow = others.length === 0 && !this.state.pending.some((invite) => invite.status === 'calling')
    if (isAloneNow === isAlone || status === 'ended') return
    useCall.setState({ isAlone: isAloneNow })
    this.setActive(!isAloneNow)
  }

  private setLevel(key: string, level: number): void {
    useCall.setState(({ levels }) => ({ levels: { ...levels, [key]: level } }))
  }

  private async replaceLostMicrophone(): Promise<void> {
    const { input } = this.state
    try {
      const { inputs } = await listAudioDevices()
      if (!input || inputs.some(({ deviceId }) => deviceId === input)) return
      useCall.setState({ input: undefined })
      await this.room?.replaceMic(await openMicrophone())
    } catch {
      // Without any microphone left the call goes on for listening.
    }
  }

  private describe() {
    const { room_id, channel_slug, is_host } = this.parameters
    const peers = callPeers(new Map([...this.recorded, ...this.state.participants]), this.state.me)
    return {
      room_id,
      channel_slug,
      peer_tags: peers.map(({ user_tag }) => user_tag),
      peer_names: peers.map(({ display_name }) => display_name),
      direction: is_host ? ('outgoing' as const) : ('incoming' as const),
    }
  }
}

/** Until the user has taken note of every recording that was lost, or tries to save it again. */
function lossesMet(): Promise<void> {
  return new Promise((resolve) => {
    const stop = useCall.subscribe(({ lostRecordings }) => {
      if (lostRecordings.length > 0) return
      stop()
      resolve()
    })
  })
}

import { isPhoneShell, websocketUrl } from '~/platform/bridge/host'
import { type Fields, fieldsOf } from '~/platform/bridge/json-fields'
import { restGet } from '~/platform/rest'
import { adoptStoredDevice, getClientToken, initSession } from '~/platform/session/session'
import { getDeviceKey } from '../session/secure-store/device-key'
import { setWsState } from './connection-state'
import { closeCodePolicy, closedUnauthorized, firstBackoffMs, nextBackoff, reconnectDelay, restMs } from './reconnect-delay'

const pingIntervalMs = 25_000

/** The connection to the messenger server: greets it, keeps it alive and returns after a loss, until it is stopped. */
export class ServerSocket {
  private readonly receive: (frame: Fields) => void
  private socket: WebSocket | null = null
  /** The start that still waits for the session; a stop meanwhile makes it void. */
  private attempt: symbol | null = null
  private backoffMs = firstBackoffMs
  private retryTimer: ReturnType<typeof setTimeout> | undefined
  private pingTimer: ReturnType<typeof setInterval> | undefined
  /** Since when this hidden page stays away because the server asked for it. */
  private asleepSince: number | null = null
  /** Undefined until this server has answered a ping; from then on silence means that the connection is dead. */
  private pingAnswered: boolean | undefined

  constructor(receive: (frame: Fields) => void) {
    this.receive = receive
  }

  /** Answers false when nobody is signed in. */
  async start(): Promise<boolean> {
    if (this.attempt || this.isIn(WebSocket.CONNECTING, WebSocket.OPEN)) return true
    const attempt = Symbol('attempt')
    this.attempt = attempt
    setWsState('connecting')
    // Whoever started the session reports its failure; here it means that there is no token.
    await initSession().catch(() => {})
    if (this.attempt !== attempt) return true
    this.attempt = null

    const token = getClientToken()
    if (!token) {
      console.info('[web-ws] startWs: client_token 없음 → 연결 보류')
      setWsState('disconnected')
      return false
    }
    this.connect(token)
    return true
  }

  stop(): void {
    this.attempt = null
    clearTimeout(this.retryTimer)
    this.detachSocket()?.close()
    setWsState('disconnected')
  }

  /** Somebody looks at another window of the profile: returns as early as a visible page would have. */
  wake(): void {
    if (this.asleepSince === null) return
    const rested = Date.now() - this.asleepSince
    this.asleepSince = null
    this.retryTimer = setTimeout(() => void this.start(), Math.max(0, restMs - rested))
  }

  resetBackoff(): void {
    this.backoffMs = firstBackoffMs
  }

  /** Closes the current connection as if it had been lost; false when there is none. */
  drop(): boolean {
    this.socket?.close()
    return this.socket !== null
  }

  /** What is sent while the connection is down is lost. */
  send(frame: Fields): void {
    if (this.isIn(WebSocket.OPEN)) this.socket?.send(JSON.stringify(frame))
  }

  private isIn(...states: number[]): boolean {
    return this.socket !== null && states.includes(this.socket.readyState)
  }

  private connect(token: string): void {
    console.info('[web-ws] startWs: 연결 시도', websocketUrl)
    clearTimeout(this.retryTimer)
    this.detachSocket()
    let socket: WebSocket
    try {
      socket = new WebSocket(websocketUrl)
    } catch {
      this.scheduleReconnect()
      setWsState('disconnected')
      return
    }
    this.socket = socket
    socket.onopen = () => {
      console.info('[web-ws] open → hello 전송')
      this.send({ type: 'hello', token, device_key: getDeviceKey(), platform: isPhoneShell ? 'mobile' : 'web' })
    }
    socket.onmessage = ({ data }) => this.handleSocketMessage(parseFrame(data))
    socket.onclose = ({ code, reason }) => this.handleLoss(code, reason)
  }

  /** Forgets the current socket, so that nothing it still reports counts. */
  private detachSocket(): WebSocket | null {
    clearInterval(this.pingTimer)
    this.asleepSince = null
    const { socket } = this
    this.socket = null
    if (socket) socket.onopen = socket.onmessage = socket.onclose = null
    return socket
  }

  private handleSocketMessage(frame: Fields): void {
    if (frame.type === 'ping') {
      this.send({ type: 'pong', ts: frame.ts ?? Date.now() })
      return
    }
    if (frame.type === 'pong') {
      this.pingAnswered = true
      return
    }
    if (frame.type === 'welcome') {
      this.resetBackoff()
      this.keepAlive()
    }
    if (frame.type) this.receive(frame)
  }

  private keepAlive(): void {
    clearInterval(this.pingTimer)
    this.pingAnswered = undefined
    this.pingTimer = setInterval(() => this.ping(), pingIntervalMs)
  }

  private ping(): void {
    if (this.pingAnswered === false) {
      // After sleep or a change of network the browser may hold a dead connection for open for many minutes.
      this.detachSocket()?.close()
      this.handleLoss(0, 'ping unanswered')
      return
    }
    this.send({ type: 'ping', ts: Date.now() })
    if (this.pingAnswered) this.pingAnswered = false
  }

  private handleLoss(code: number, reason: string): void {
    console.info(`[web-ws] close code=${code} reason=${reason}`)
    this.detachSocket()
    if (code === closedUnauthorized) void checkSession()
    const backoffMs = closeCodePolicy(code, document.hidden, this.backoffMs)
    if (backoffMs === null) {
      this.asleepSince = Date.now()
    } else {
      this.backoffMs = backoffMs
      this.scheduleReconnect()
    }
    // Last, because a listener may stop the connection.
    setWsState('disconnected')
  }

  private scheduleReconnect(): void {
    clearTimeout(this.retryTimer)
    this.retryTimer = setTimeout(() => void this.start(), reconnectDelay(this.backoffMs))
    this.backoffMs = nextBackoff(this.backoffMs)
  }
}

/**
 * A refused token may only be stale, with a newer one stored by another window. Any request tells: when the server refuses
 * that one too, it ends the session, which an idle window would otherwise never learn.
 */
async function checkSession(): Promise<void> {
  await adoptStoredDevice()
  await restGet('/api/v1/sections').catch(() => {})
}

/** The message as a record; one without fields when it is no JSON text. */
function parseFrame(data: unknown): Fields {
  try {
    return typeof data === 'string' ? fieldsOf(JSON.parse(data)) : {}
  } catch {
    return {}
  }
}

import type { CallMishap, CallPattern, LoggedCall } from '../desktop/process/call-trouble'
import type { HostEventOrder } from './routes/hosts/desktop'
import type { PublishOrder } from './routes/hosts/releases'
import type { ConnectionOrder, PushOrder } from './trouble/control-routes'
import type { Plan } from './trouble/plans'
import type { Switch } from './trouble/switch'
import type { LoggedRequest, Mishap, RequestPattern } from './trouble/trouble'

interface CaughtRequest {
  /** Settles when a request has been caught. */
  caught(): Promise<void>
  /** Lets the held requests go on, and ends the trouble. */
  release(): Promise<void>
}

/** Requests are named like "POST /api/v1/messages", where "*" stands for one step of the path; "*" alone means all. This narrows them further. */
interface Which {
  /** Only those of one person. */
  person?: string
  /** Only the next few. */
  times?: number
}

export type SandboxControl = ReturnType<typeof controlSandbox>

/** The sandbox's switches for trouble, for tests: `const control = controlSandbox(sandbox.address)`. */
export function controlSandbox(address: string) {
  async function ask(method: string, path: string, body?: unknown) {
    const headers = body === undefined ? undefined : { 'content-type': 'application/json' }
    const answer = await fetch(`${address}/sandbox/${path}`, { method, headers, body: JSON.stringify(body) })
    if (!answer.ok) throw new Error(`${method} /sandbox/${path}: ${answer.status} ${await answer.text()}`)
    return answer.json()
  }

  async function planFor(
    subject: 'requests' | 'calls',
    plan: Plan<RequestPattern, Mishap> | Plan<CallPattern, CallMishap>,
  ): Promise<CaughtRequest> {
    const { id } = await ask('POST', `${subject}/trouble`, { plan })
    return {
      caught: () => ask('GET', `${subject}/trouble/${id}/caught`),
      release: () => ask('DELETE', `${subject}/trouble/${id}`),
    }
  }
  function plan(request: string, mishap: Mishap, { person, times }: Which = {}): Promise<CaughtRequest> {
    const [method, path] = request === '*' ? [] : request.split(' ')
    return planFor('requests', { pattern: { method, path, person }, mishap, times })
  }
  const planCall = (name: string, mishap: CallMishap, { person, times }: Which = {}) =>
    planFor('calls', { pattern: { name, person }, mishap, times })
  const order = (body: ConnectionOrder): Promise<void> => ask('POST', 'connections', body)

  return {
    /** The server does not do what it is asked and answers this; without a body, only the status. */
    refuse: (request: string, status: number, body?: unknown, which?: Which) =>
      plan(request, { at: 'arrival', kind: 'answer', status, body }, which),
    /** The server does what it is asked, but answers something else, or nothing. */
    answerInstead: (request: string, status: number, body?: unknown, which?: Which) =>
      plan(request, { at: 'answer', kind: 'answer', status, body }, which),
    /** The server starts only after a while. */
    delay: (request: string, ms: number, which?: Which) => plan(request, { at: 'arrival', kind: 'delay', ms }, which),
    /** The server acts at once, so its pushed events overtake the answer. */
    delayAnswer: (request: string, ms: number, which?: Which) => plan(request, { at: 'answer', kind: 'delay', ms }, which),
    /** The request waits unhandled until released. */
    hold: (request: string, which?: Which) => plan(request, { at: 'arrival', kind: 'hold' }, which),
    /** The server acts at once, its answer waits until released. */
    holdAnswer: (request: string, which?: Which) => plan(request, { at: 'answer', kind: 'hold' }, which),
    /** The connection breaks before the server has acted. */
    cut: (request: string, which?: Which) => plan(request, { at: 'arrival', kind: 'cut' }, which),
    /** The server acts, and the connection breaks before the answer. */
    cutAnswer: (request: string, which?: Which) => plan(request, { at: 'answer', kind: 'cut' }, which),
    /** Ends all of the above and lets go what waits. */
    clearTrouble: (): Promise<void> => ask('DELETE', 'requests/trouble'),

    /** Cuts the WebSocket connections of one person or of everybody; with a code they are closed properly. */
    closeConnections: (person?: string, code?: number, reason?: string) => order({ order: 'close', person, code, reason }),
    /** Connections stay open but silent; what is pushed meanwhile arrives on `releaseConnections`. */
    holdConnections: (person?: string) => order({ order: 'hold', person }),
    /** Every new connection is cut at once, until `releaseConnections`. */
    barConnections: (person?: string) => order({ order: 'bar', person }),
    releaseConnections: () => order({ order: 'release' }),
    /** Cuts somebody's devices off from the server, until the network is given back. */
    async takeNetwork(person: string): Promise<{ giveBack(): Promise<void> }> {
      const requests = await plan('*', { at: 'arrival', kind: 'cut' }, { person })
      await order({ order: 'bar', person })
      await order({ order: 'close', person })
      return {
        async giveBack() {
          await requests.release()
          await order({ order: 'release' })
        },
      }
    },
    /** Sends an event to people's devices, or to everybody's. */
    push: (frame: PushOrder['frame'], people?: string[]): Promise<void> => ask('POST', 'push', { people, frame } satisfies PushOrder),

    /** Sets the server's clock, which runs on from there, and waits for what fell due. A browser's clock is the test's own affair. */
    setClock: (time: number | string | Date): Promise<void> => ask('POST', 'clock', { to: new Date(time).getTime() }),
    advanceClock: (ms: number): Promise<void> => ask('POST', 'clock', { by: ms }),

    /** Turns a switch that a tool's family of routes exports. */
    async turn<Order, Result>(
      which: Switch<Order, Result>,
      ...[order]: undefined extends Order ? [Order?] : [NoInfer<Order>]
    ): Promise<Result> {
      return (await ask('POST', which.path, { order })).result
    },

    /** Has the maker publish newer screens or a newer app. */
    publish: (order: PublishOrder): Promise<void> => ask('POST', 'releases', order),

    /** The requests that came, the oldest first. */
    requests: (pattern: RequestPattern = {}): Promise<LoggedRequest[]> => ask('POST', 'requests/log', { pattern }),
    forgetRequests: (): Promise<void> => ask('DELETE', 'requests/log'),

    /** What windows ask of the desktop host's process. Calls are named like "ssh.open", "ssh.*" or "plugin:<plugin id>:<method>". */
    host: {
      /** The calls that came, the oldest first. */
      calls: (name?: string, person?: string): Promise<LoggedCall[]> => ask('POST', 'calls/log', { pattern: { name, person } }),
      forgetCalls: (): Promise<void> => ask('DELETE', 'calls/log'),
      /** The host does not do what it is asked and answers this. */
      answer: (name: string, result: unknown, which?: Which) => planCall(name, { kind: 'answer', result }, which),
      fail: (name: string, message: string, which?: Which) => planCall(name, { kind: 'fail', message }, which),
      delay: (name: string, ms: number, which?: Which) => planCall(name, { kind: 'delay', ms }, which),
      /** The call waits unhandled until released. */
      hold: (name: string, which?: Which) => planCall(name, { kind: 'hold' }, which),
      /** Sends "ssh.onData" or "plugin:<plugin id>:<event>" to the windows of one person, or of everybody. */
      push: (event: string, payload?: unknown, person?: string): Promise<void> =>
        ask('POST', 'host-event', { event, payload, person } satisfies HostEventOrder),
      clearTrouble: (): Promise<void> => ask('DELETE', 'calls/trouble'),
    },

    /** Without single sign-on the desktop application asks for the user's tag alone. */
    setSingleSignOn: (enabled: boolean): Promise<void> => ask('POST', 'single-sign-on', { enabled }),
    /** Makes the tokens of somebody's devices invalid. */
    expireSession: (person: string): Promise<void> => ask('POST', 'expire', { person }),
    /** Starts the world afresh: all sessions, messages and troubles are gone. */
    reset: (): Promise<void> => ask('POST', 'reset', {}),

    /** Acts as somebody without a browser: `ask` sends a request of the messenger's interface, with a path below "/api/v1". */
    async actAs(person: string) {
      const { client_token: token, device_id: deviceId } = await ask('POST', 'sign-in', { person })
      return {
        token,
        deviceId,
        async ask(method: string, path: string, body?: unknown) {
          const answer = await fetch(`${address}/api/v1${path}`, {
            method,
            headers: { 'x-client-token': token, ...(body === undefined ? {} : { 'content-type': 'application/json' }) },
            body: JSON.stringify(body),
          })
          const text = await answer.text()
          return { status: answer.status, body: text ? JSON.parse(text) : undefined }
        },
      }
    },
  }
}

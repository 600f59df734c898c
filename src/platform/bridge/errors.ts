/** The server answered a request with a refusal. The message is the server's own text where it gave one. */
export class ApiError extends Error {
  override name = 'ApiError'
  readonly status: number
  readonly body: unknown

  constructor(message: string, status: number, body?: unknown) {
    super(message)
    this.status = status
    this.body = body
  }
}

/** The current host does not offer the bridge member that was called. */
export class NotImplementedError extends Error {
  override name = 'NotImplementedError'
  readonly method: string

  constructor(method: string) {
    super(`[web] 아직 구현되지 않은 API: ${method} (docs/WEB_CLIENT_PLAN 참고)`)
    this.method = method
  }
}

/** The answer came when somebody else had signed in: what was to follow it must not happen in their name. */
export class UserChangedError extends Error {
  override name = 'UserChangedError'

  constructor() {
    super('로그인한 사용자가 바뀌어 중단했습니다.')
  }
}

/** The server did not answer within the time that was set for it. */
export class NoAnswerInTimeError extends Error {
  override name = 'NoAnswerInTimeError'

  /** What was to change something may have arrived all the same. */
  constructor({ mayHaveArrived }: { mayHaveArrived: boolean }) {
    const advice = mayHaveArrived
      ? inWindowLanguage(
          '이미 처리되었을 수 있으니 확인한 뒤 다시 시도해 주세요.',
          'It may have gone through all the same: check before you try again.',
        )
      : inWindowLanguage('잠시 후 다시 시도해 주세요.', 'Try again in a moment.')
    super(`${inWindowLanguage('서버가 제때 응답하지 않았습니다.', 'The server did not answer in time.')} ${advice}`)
  }
}

/** Whether what was asked for is not there any more. A desktop host's refusal is of a class of its own, or a text only. */
export const isGone = (failure: unknown): boolean =>
  failure instanceof Error && 'status' in failure ? failure.status === 404 : errorMessage(failure).includes('HTTP 404')

const hostPrefix = /^Error invoking remote method '[^']*':\s*(?:\w*Error:\s*)*/

/** How browsers and the desktop host word a request that got no answer. */
const noAnswer = [
  /^(?:failed to fetch|fetch failed|load failed)(?: \(.*\))?$/i,
  /^network ?error( when attempting to fetch resource)?\.?$/i,
  /^the (?:network connection was lost|internet connection appears to be offline)/i,
  /^could not connect to the server/i,
  /^(?:signal|the operation) timed out\.?$/i,
  /^(?:connect|read|write|getaddrinfo) E[A-Z_]+\b|^socket hang up$|^net::ERR_/,
]

export const inWindowLanguage = (korean: string, english: string): string =>
  typeof document !== 'undefined' && document.documentElement.lang === 'en' ? english : korean

/** True whether this device is offline or one server is away, which nobody can tell from here. */
const noAnswerText = () =>
  inWindowLanguage(
    '연결하지 못했습니다. 네트워크를 확인하거나 잠시 후 다시 시도해 주세요.',
    'Could not connect. Check your network, or try again in a moment.',
  )

/** The text to show for whatever was thrown; `otherwise` where it has no words of its own. */
export function errorMessage(failure: unknown, otherwise?: string): string {
  // Its own message is for developers. What a browser or phone lacks is there on the desktop.
  if (failure instanceof NotImplementedError) return '데스크톱 앱에서 쓸 수 있는 기능입니다.'
  // A refusal is an answer, whatever it says.
  if (failure instanceof Error && !(failure instanceof ApiError)) {
    const words = failure.message.replace(hostPrefix, '')
    if (noAnswer.some((wording) => wording.test(words))) return noAnswerText()
  }
  if (failure instanceof Error) return failure.message || otherwise || failure.name
  return otherwise ?? String(failure)
}

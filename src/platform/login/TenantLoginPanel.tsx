/*
 * Asks one server how it lets people sign in, then offers the matching way: a button for single
 * sign-on or a form for a user tag. Both go through run, which clears the alert, counts the
 * attempt, and reports either success through onDone or a failure through onAlert. On a phone
 * several attempts may overlap, so the attempt counter and the done flag decide whose outcome
 * still matters.
 */
import { ChevronLeft, TriangleAlert } from 'lucide-react'
import { type ReactNode, type SubmitEvent, useRef, useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { errorMessage } from '~/platform/bridge/errors'
import { isPhoneShell } from '~/platform/bridge/host'
import { FloatingLabelInput } from './FloatingLabelInput'
import { TenantBadge } from './TenantBadge'
import type { TenantEntry } from './tenants'

interface TenantLoginPanelProps {
  tenant: TenantEntry
  onBack(): void
  /** An empty text takes the alert away. */
  onAlert(text: string): void
  /**
   * Called at most once per mounted panel, however many attempts succeed.
   */
  onDone(): void
}

/** How the server lets people sign in; "unclear" when its answer does not say. */
async function askSignIn(serverUrl: string): Promise<'unclear' | 'single-sign-on' | 'user-tag'> {
  // A failed request is not caught here: it rejects, and useLoad's onFailure turns it into an
  // alert.
  const { sso_enabled } = await api.fetchAuthConfig(serverUrl)
  // Checked at run time, so that a missing field is not taken for false and does not bring up the
  // user tag form.
  if (typeof sso_enabled !== 'boolean') return 'unclear'
  return sso_enabled ? 'single-sign-on' : 'user-tag'
}

/** Signs in to one server. Mounted anew for each, since everything here belongs to that one. */
export function TenantLoginPanel({ tenant, onBack, onAlert, onDone }: TenantLoginPanelProps) {
  const [running, setRunning] = useState(false)
  // A ref, not state: an attempt that ends late must read the newest count, not the one from the
  // render it began in.
  const attempts = useRef(0)
  const isDone = useRef(false)
  const [userTag, setUserTag] = useState('')

  const { data, isLoading } = useLoad(tenant.url, askSignIn, {
    onFailure: (failure) => onAlert(failure instanceof Error ? `서버 연결 실패 — ${errorMessage(failure)}` : '서버 연결에 실패했습니다.'),
  })
  // An answer wins over the loading flag; "unreachable" is what remains when there is neither an
  // answer nor a load under way.
  const signIn = data ?? (isLoading ? 'checking' : 'unreachable')

  // Whoever closes the phone's sign-in page begins again: nothing tells the app that it is gone.
  const isWaiting = running && !isPhoneShell

  /** On success the panel stays busy until the screen goes away. */
  async function run(attempt: () => Promise<void>) {
    // With two attempts running, the first holds 1 and the counter stands at 2.
    const number = ++attempts.current
    onAlert('')
    setRunning(true)
    try {
      await attempt()
      // Of several attempts any may succeed, and those that were left end with it.
      if (isDone.current) return
      // Set before onDone, so a second attempt that succeeds later finds it and returns.
      isDone.current = true
      onDone()
    } catch (failure) {
      // Only the newest attempt may report its failure. If attempt 1 fails while 2 runs, 1 is not
      // 2, so no alert appears and the button state stays with attempt 2.
      if (number !== attempts.current) return
      onAlert(errorMessage(failure))
      setRunning(false)
    }
  }

  // Without preventDefault the browser would submit the form itself and reload the page. The tag
  // is trimmed here as in the button's disabled check, which also stops a tag of spaces that
  // "required" would let through.
  function register(event: SubmitEvent) {
    event.preventDefault()
    void run(() => api.registerDevice({ user_tag: userTag.trim(), server_url: tenant.url }))
  }

  return (
    <section>
      <button
        type="button"
        onClick={onBack}
        className="-ml-1 flex items-center gap-1 rounded-6 pr-1 font-medium text-small text-soft hover:text-ink"
      >
        <ChevronLeft size={14} strokeWidth={2} />
        다른 서버 선택
      </button>
      <div className="mt-2.5 flex h-14 items-center gap-3 rounded-8 border border-line bg-sheet px-3">
        <TenantBadge tenant={tenant} />
      </div>
      <div className="mt-4">
        {signIn === 'single-sign-on' && (
          <>
            <Button
              variant="primary"
              size="large"
              busy={isWaiting}
              className="w-full"
              onClick={() => void run(() => api.ssoLoginAndRegister(tenant.url))}
            >
              {isWaiting ? '로그인 진행 중…' : 'BVT 통합 로그인'}
            </Button>
            <Note>
              BVT 통합인증으로 로그인하면
              <br />이 기기가 자동으로 등록됩니다.
            </Note>
          </>
        )}
        {signIn === 'user-tag' && (
          <form onSubmit={register}>
            <FloatingLabelInput
              label="사용자 태그"
              required
              autoFocus
              value={userTag}
              onChange={(event) => setUserTag(event.target.value)}
            />
            <Button type="submit" variant="primary" size="large" busy={running} disabled={!userTag.trim()} className="mt-2 w-full">
              {running ? '등록 중…' : '시작하기'}
            </Button>
            <Note>
              이 서버는 통합인증이 비활성화되어 있어
              <br />
              user_tag 를 직접 입력해야 합니다.
            </Note>
          </form>
        )}
        {(signIn === 'checking' || signIn === 'unreachable') && (
          <button
            type="button"
            disabled
            className="flex h-11 w-full items-center justify-center gap-2 rounded-8 border border-slate-400 border-dashed text-soft"
          >
            {signIn === 'checking' ? (
              '서버 확인 중…'
            ) : (
              <>
                <TriangleAlert size={16} />
                서버에 연결할 수 없습니다
              </>
            )}
          </button>
        )}
      </div>
    </section>
  )
}

function Note({ children }: { children: ReactNode }) {
  return <p className="mt-4 text-center text-muted text-small">{children}</p>
}

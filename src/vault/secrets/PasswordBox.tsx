/*
 * Draws one password from the state and actions of the Secret it is given, and keeps no state of
 * its own. The secret holds text only while shown, so showing and hiding go through it, and the
 * view button gives way to the hide button as soon as text arrives. Copying needs no showing
 * first.
 */
import { Eye, EyeOff } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { CopiedMark } from '~/foundation/kit/marks/CopiedMark'
import { clipboardClearSeconds } from './clipboard'
import type { Secret } from './use-secret'

interface PasswordBoxProps {
  secret: Secret
  /** Further buttons. */
  children?: ReactNode
}

/** A password that is hidden until it is asked for. */
export function PasswordBox({ secret, children }: PasswordBoxProps) {
  const { password, isBusy, isCopied } = secret
  // Compared with undefined and not by truthiness: an empty password counts as shown and reads
  // '(비어 있음)', while undefined keeps the dots.
  const isShown = password !== undefined
  return (
    <section aria-label="비밀번호">
      <h3 className="mb-1 font-medium text-small text-soft">비밀번호</h3>
      <p
        className={classes(
          'min-h-10 break-all rounded-8 bg-sunken px-3 py-2.5 text-ink',
          isShown && password !== '' ? 'select-text whitespace-pre-wrap font-mono' : 'text-muted',
        )}
      >
        {isShown ? password || '(비어 있음)' : '••••••••••••'}
      </p>
      <div className="mt-2 flex flex-wrap gap-2">
        {isShown ? (
          <Button size="small" icon={<EyeOff size={14} />} onClick={secret.hide}>
            가리기
          </Button>
        ) : (
          <Button size="small" icon={<Eye size={14} />} busy={isBusy} onClick={secret.show}>
            보기
          </Button>
        )}
        <Button size="small" icon={<CopiedMark copied={isCopied} />} disabled={isBusy} onClick={secret.copy}>
          복사
        </Button>
        {children}
      </div>
      <p className="mt-2 text-muted text-small">복사 후 {clipboardClearSeconds}초 뒤 클립보드가 자동으로 비워집니다.</p>
    </section>
  )
}

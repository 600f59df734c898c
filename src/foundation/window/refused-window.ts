import { errorMessage } from '~/platform/bridge/errors'
import { toast } from '../toast/toast'

/** For a window that the host was asked for: when it refuses, the user reads why. */
export function reportRefusedWindow(opening: Promise<unknown> | undefined): void {
  opening?.catch((failure: unknown) => toast(`새 창을 열지 못했습니다: ${errorMessage(failure)}`, 'error'))
}

import { WindowErrorCard } from './WindowErrorCard'

/** For a window whose user is not signed in. */
export function SignedOutCard() {
  return <WindowErrorCard title="로그인이 필요합니다" text="메인 창에서 로그인한 뒤 다시 새 창으로 열어주세요." />
}

import { handBackDraft } from '~/foundation/drafts/hand-back'

export type MessageScope = `main:${string}` | `thread:${string}`

/** For whoever can write in a channel no more: their message, or their reply in a thread, can be copied from a notice. */
export const handBackMessage = (scope: MessageScope): void =>
  handBackDraft(`message:${scope}`, '이제 이 채널에 쓸 수 없습니다. 입력하던 내용을 복사해 두세요.')

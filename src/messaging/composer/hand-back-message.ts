import { handBackDraft } from '~/foundation/drafts/hand-back'

/** For whoever can write in a channel no more: their message can be copied from a notice. */
export const handBackMessage = (channelSlug: string): void =>
  handBackDraft(`message:main:${channelSlug}`, '이제 이 채널에 쓸 수 없습니다. 입력하던 내용을 복사해 두세요.')

import { toast } from '~/foundation/toast/toast'

/** The notice that leads back to a mail that was begun. Gives its id. */
export const offerToGoOn = (onClick: () => void): number =>
  toast('쓰던 메일이 있습니다.', 'info', { action: { label: '이어서 쓰기', onClick } })

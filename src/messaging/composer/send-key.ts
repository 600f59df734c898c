import { createLocalSetting } from '~/foundation/storage/local-setting'

/** Which key sends: Enter, or Enter with Cmd or Ctrl held. The other one breaks the line. */
export type SendKeyMode = 'enter' | 'mod-enter'

const setting = createLocalSetting(
  'parlora:send-key-mode',
  'parlora:send-key-mode-changed',
  (stored): SendKeyMode => (stored === 'mod-enter' ? 'mod-enter' : 'enter'),
)

export const useSendKeyMode = setting.useValue
export const setSendKeyMode = (mode: SendKeyMode): void => setting.store(mode)

/*
 * Offers buttons for the Android keys and a field for text, and sends either to the device of one
 * session. Everything is disabled while the session does not allow control. Enter is left out of
 * the key buttons.
 */
import { type FormEvent, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Fold } from '~/foundation/kit/panels/Fold'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { androidKeys } from '../../screen-share/viewer/android/android-keys'
import { type MirrorInput, type MirrorSession, mirrorService } from '../mirror-service'

interface InputTestProps {
  session: MirrorSession
  notify: PluginContext['notify']
}

/** Tries whether keys and texts reach the device. */
export function InputTest({ session: { id, controlEnabled }, notify }: InputTestProps) {
  const [text, setText] = useState('')
  // Sends may overlap, so keys pressed in quick succession need not wait for each other.
  const { run: send } = useAction((input: MirrorInput) => mirrorService.injectInput(id, input), {
    overlapping: true,
    onFailure: (failure) => notify(errorMessage(failure), 'error'),
  })
  const type = async (event: FormEvent) => {
    event.preventDefault()
    // Blank text is not sent, but other text goes out with its spaces, as they may be meant.
    if (!text.trim()) return
    setText('')
    // A failed text returns to the field only if that is still empty. If 'abc' fails after the
    // user has typed 'd', the 'd' stays.
    if (!(await send({ type: 'text', text }))) setText((typed) => typed || text)
  }
  return (
    <Fold title="입력 테스트">
      <form onSubmit={(event) => void type(event)} className="flex flex-wrap gap-2">
        {androidKeys
          .filter(({ key }) => key !== 'enter')
          .map(({ key, label, icon }) => (
            <Button key={key} icon={icon} disabled={!controlEnabled} onClick={() => void send({ type: 'key', key })}>
              {label}
            </Button>
          ))}
        <TextField
          aria-label="Android에 입력할 텍스트"
          placeholder="Android에 입력할 텍스트"
          className="grow basis-40"
          disabled={!controlEnabled}
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
        <Button type="submit" disabled={!controlEnabled || !text.trim()}>
          입력
        </Button>
      </form>
    </Fold>
  )
}

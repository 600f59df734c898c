import { useEffect } from 'react'
import { useT } from '~/foundation/i18n/provider'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import { handBackMessage, type MessageScope } from './hand-back-message'

/** In the place of the message field once the channel is archived. What was written there can be copied. */
export function ArchivedNotice({ scope }: { scope: MessageScope }) {
  const t = useT()
  useEffect(() => handBackMessage(scope), [scope])
  return (
    <p ref={keepClearOfCorner} className="mx-4 mb-4 rounded-12 border border-line bg-sunken px-4 py-3 text-center text-muted">
      {t('channelInfo.archivedComposerNotice')}
    </p>
  )
}

import { withoutToken } from '~/foundation/server/without-token'
import { relativizeUploadImages } from './upload-images'

export interface OutgoingCleaner {
  html(html: string): string
  text(text: string): string
}

/**
 * Takes the client token out of whatever leaves: the server takes it alone for the user's sign-in. It goes by the settings of
 * this moment, since those in the window's store may be older. Rejects while they can't be read, and then nothing may leave.
 */
export async function readOutgoingCleaner(): Promise<OutgoingCleaner> {
  const access = await api.getSettings()
  const { client_token } = access
  if (!client_token) throw new Error('로그인 정보를 읽을 수 없습니다')
  return {
    html: (html) => relativizeUploadImages(html, access),
    text: (text) => withoutToken(text, client_token),
  }
}

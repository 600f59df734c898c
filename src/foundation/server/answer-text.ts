import { inWindowLanguage } from '~/platform/bridge/errors'

/**
 * The text of a successful answer that is no file. No route answers a page: one comes from a gateway in front of the server,
 * as when the gateway's own login has ended, and what was asked for has not happened.
 */
export async function answerText(response: Response): Promise<string> {
  const text = await response.text()
  if (!text.trimStart().startsWith('<')) return text
  throw new Error(
    inWindowLanguage(
      '서버 대신 다른 페이지가 응답했습니다. 새로고침한 뒤 다시 시도해 주세요.',
      'Another page answered in place of the server. Reload and try again.',
    ),
  )
}

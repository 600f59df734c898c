/*
 * Filters names by `isRiskyAttachmentName`; "a.exe.zip" and "exe" drop out, because only a last
 * ending after a dot counts.
 */
import { expect, test } from 'vitest'
import { isRiskyAttachmentName } from './risky-names'

test('programs and macros are risky by the end of their name', () => {
  const names = ['정산.DOCM', ' setup.exe ', '견적서.bat. .', 'a.exe.zip', 'exe']
  expect(names.filter(isRiskyAttachmentName)).toEqual(['정산.DOCM', ' setup.exe ', '견적서.bat. .'])
})

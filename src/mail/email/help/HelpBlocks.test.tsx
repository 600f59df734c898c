/*
 * Renders marked text and compares the HTML with its strong tags written as square brackets, so
 * text left unbolded must keep its asterisks.
 */
import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { renderBoldMarkup } from './HelpBlocks'

test.each([
  ['**IMAP** 또는 **POP3**를', '[IMAP] 또는 [POP3]를'],
  ['*하나*와 **a*b**', '*하나*와 **a*b**'],
  ['**닫히지 않음', '**닫히지 않음'],
])('%s', (text, shown) => {
  const { container } = render(renderBoldMarkup(text))
  expect(container.innerHTML.replace(/<strong[^>]*>/g, '[').replaceAll('</strong>', ']')).toBe(shown)
})

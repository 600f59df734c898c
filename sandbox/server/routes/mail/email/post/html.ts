/*
 * Turns plain paragraphs into HTML, escaping before it adds line breaks.
 */
import { escapeHtml } from '../../../../plain-page'

export const paragraphsHtml = (paragraphs: string[]) =>
  paragraphs.map((text) => `<p>${escapeHtml(text).replaceAll('\n', '<br>')}</p>`).join('')

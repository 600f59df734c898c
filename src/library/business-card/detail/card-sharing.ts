/*
 * Turns a card into the forms in which it leaves this view: plain text for the clipboard, a
 * channel post, and a library item.
 */
import { copyText } from '~/foundation/actions/clipboard'
import type { LibrarySaveRequest } from '~/foundation/actions/save-to-library'
import type { PluginContext } from '~/foundation/plugins/context'
import type { PluginPost } from '~/platform/bridge/namespaces/plugins'
import { type BusinessCard, type CardRecord, nameOrCompany } from '../storage/card'

export const cardImageFile = { name: 'card.png', mime: 'image/png' }

/**
 * Each line is built only if its value is there, and the filter drops the rest. Company A with
 * department B and mobile 1 gives the two lines "A / B" and "M: 1".
 */
export function cardSummaryText({ name, name_en, company, department, title, mobile, phone, email, url, address }: CardRecord): string {
  const person = name && (name_en ? `${name} (${name_en})` : name)
  const employer = company && (department ? `${company} / ${department}` : company)
  return [person, employer, title, mobile && `M: ${mobile}`, phone && `T: ${phone}`, email, url, address].filter(Boolean).join('\n')
}

export async function copyCardSummary({ notify }: PluginContext, card: CardRecord): Promise<void> {
  // copyText reports failure through its result, so the notice depends on that answer.
  if (await copyText(cardSummaryText(card))) notify('연락처 정보 클립보드에 복사됨', 'success')
  else notify('클립보드에 복사하지 못했습니다', 'error')
}

/** The picture goes by its stored address: the one that is shown holds the user's token. */
export function channelPostOf(card: CardRecord, body: string): PluginPost {
  const picture = {
    ...cardImageFile,
    url: card.image_url,
    size: 0,
    width: card.image_width ?? undefined,
    height: card.image_height ?? undefined,
  }
  // An empty message is replaced by the summary. Without an image the spread adds nothing, so the
  // post has no attachments key at all.
  return {
    title: `[연락처] ${nameOrCompany(card)}`.trim(),
    body: body || cardSummaryText(card),
    priority: 'low',
    ...(card.image_url && { attachments: [picture] }),
  }
}

/**
 * The file is likewise left out for a text contact, and the mobile number stands in where phone is
 * null.
 */
export const libraryItemOf = (card: BusinessCard): LibrarySaveRequest => ({
  kind: 'contact',
  title: nameOrCompany(card) || '연락처',
  ...(card.image_url && { file: { url: card.image_url, mime: cardImageFile.mime, owned: false } }),
  metadata: { name: card.name, company: card.company, phone: card.phone ?? card.mobile, email: card.email },
  source: { plugin: 'business-card', ref_id: String(card.id) },
})

/*
 * Hands the built PDF out, either to a file on disk or to a messenger channel. Both ways first
 * await the session's document, which builds one if none is held. They mark that same object as
 * delivered only after the save or the publish has gone through, because the session clears its
 * pictures on leaving once the held document counts as delivered.
 */
import { formatUploadSize } from '~/foundation/format/bytes'
import { pdfFileName, pdfSendLimitBytes } from '~/foundation/images-to-pdf/pdf-rules'
import type { PluginContext } from '~/foundation/plugins/context'
import type { PdfSession } from './session'

export const pdfMime = 'application/pdf'

export async function downloadPdf(session: PdfSession, { notify }: PluginContext): Promise<void> {
  const pdf = await session.document()
  if (!pdf) return
  const { saved, path } = await api.saveFileAs({ name: pdfFileName(session.fileName()), mime: pdfMime, data: pdf.bytes })
  if (!saved) return
  // The very object is passed on, since leave() compares it with the held result by identity.
  session.markDelivered(pdf)
  const action = path ? { label: '폴더 열기', onClick: () => void api.showItemInFolder(path) } : undefined
  notify(`저장됨 · ${pdf.pageCount}페이지 · ${formatUploadSize(pdf.size)}`, 'success', { action })
}

/** Whether there is a document that a channel takes; the user is told why not. */
export async function prepareSending(session: PdfSession, { notify }: PluginContext): Promise<boolean> {
  const pdf = await session.document()
  if (!pdf) return false
  // A document of exactly the limit still passes.
  if (pdf.size <= pdfSendLimitBytes) return true
  notify(`PDF 가 너무 큽니다 (${formatUploadSize(pdf.size)}). '경량' 품질로 다시 시도하세요`, 'warn')
  return false
}

export async function sendPdf(session: PdfSession, ctx: PluginContext, slug: string, memo: string): Promise<void> {
  const pdf = await session.document()
  if (!pdf) throw new Error('PDF 생성 실패')
  if (!ctx.publish) throw new Error('메신저 발송 권한이 없습니다')
  const { url, name, mime, size } = await api.uploadFile({ data: pdf.bytes.buffer, name: pdfFileName(session.fileName()), mime: pdfMime })
  await ctx.publish(slug, {
    title: '[이미지 PDF]',
    body: memo || `${pdf.pageCount}개 이미지 · ${formatUploadSize(pdf.size)}`,
    priority: 'normal',
    attachments: [{ url, name, mime, size }],
  })
  // Comes after the publish, so that a failed upload or publish, which throws, marks nothing.
  session.markDelivered(pdf)
  ctx.notify(`${slug} 채널에 PDF 전송됨`, 'success', { action: { label: '채널 보기', onClick: () => ctx.navigation.openChannel(slug) } })
}

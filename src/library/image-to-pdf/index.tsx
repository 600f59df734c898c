/*
 * Describes the image-to-PDF plugin to the app, with the permission that sending to a channel
 * needs and a view whose code is imported only on demand.
 */
import { FileImage } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'image-to-pdf',
  name: '이미지 → PDF',
  description: '이미지를 모아 PDF 로 — 다운로드 · 채널 전송',
  version: '1.0.0',
  category: 'utility',
  icon: <FileImage size={14} />,
  permissions: ['messenger.publish'],
  view: onDemand(async () => (await import('./ImagesToPdfView')).ImagesToPdfView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}

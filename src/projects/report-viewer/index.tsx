/*
 * Registers the report viewer as a plugin and imports its view through onDemand, so the manifest
 * can be read without loading the viewer's code.
 */
import { FileChartColumn } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'report-viewer',
  name: '리포트 뷰어',
  description: 'report-portal 컴포넌트(차트·표·지표)를 메신저 안에서 인터랙티브하게 보기',
  version: '0.1.0',
  category: 'integration',
  icon: <FileChartColumn size={14} />,
  permissions: ['network.fetch'],
  view: onDemand(async () => (await import('./ReportViewerView')).ReportViewerView),
  apiVersion: '1.0',
  defaultEnabled: true,
  customHeader: true,
}

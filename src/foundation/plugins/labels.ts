export const pluginCategoryLabels = {
  work: '업무',
  network: '네트워크',
  security: '보안',
  utility: '유틸리티',
  integration: '연동',
  developer: '개발',
}

export type PluginCategory = keyof typeof pluginCategoryLabels

/** The order of the tabs in the tools list. */
export const CATEGORY_ORDER: readonly PluginCategory[] = ['work', 'utility', 'network', 'security', 'integration', 'developer']

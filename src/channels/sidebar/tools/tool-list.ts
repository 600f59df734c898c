import { CATEGORY_ORDER, type PluginCategory } from '~/foundation/plugins/labels'
import type { PluginEntry } from '~/foundation/plugins/manifest'

/** Mail has a way of its own at the top of the sidebar. */
const mailId = 'email'

/** The tools that the user may open. */
export function visibleTools(tools: readonly PluginEntry[], canSee: (permission: string | undefined) => boolean): PluginEntry[] {
  return tools.filter(({ id, hidden, requiredPermission }) => id !== mailId && !hidden && canSee(requiredPermission))
}

/** The categories that have a tool, and the one whose tools are shown. */
export function shownCategories(
  tools: readonly PluginEntry[],
  chosen: string,
): { categories: readonly PluginCategory[]; active: PluginCategory | undefined } {
  const categories = CATEGORY_ORDER.filter((category) => tools.some((tool) => tool.category === category))
  return { categories, active: categories.find((category) => category === chosen) ?? categories[0] }
}

import type { VaultFolder } from '~/platform/bridge/tool-records/passwords'

export interface FolderNode extends VaultFolder {
  children: FolderNode[]
}

/** In the order of the list. A folder whose parent is missing stands at the root, and so does one that would lie in itself. */
export function buildFolderTree(folders: readonly VaultFolder[]): FolderNode[] {
  const nodes = new Map(folders.map((folder): [string, FolderNode] => [folder._id, { ...folder, children: [] }]))
  const parentOf = (node: FolderNode) => (node.parentId === null ? undefined : nodes.get(node.parentId))

  function liesInItself(node: FolderNode): boolean {
    const seen = new Set<FolderNode>()
    for (let above = parentOf(node); above && !seen.has(above); above = parentOf(above)) {
      if (above === node) return true
      seen.add(above)
    }
    return false
  }
  const roots: FolderNode[] = []
  for (const node of nodes.values()) {
    const parent = liesInItself(node) ? undefined : parentOf(node)
    ;(parent?.children ?? roots).push(node)
  }
  return roots
}

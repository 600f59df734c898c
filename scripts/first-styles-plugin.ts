import type { Plugin } from 'vite'
import { divideStyles } from './first-styles.ts'

/**
 * The page starts with the styles that its first script can use. The sheet of all screens waits until the
 * first piece of code is loaded on demand (`src/foundation/on-demand/all-styles.ts`).
 */
export function firstStyles(): Plugin {
  return {
    name: 'first-styles',
    apply: 'build',
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        const files = Object.values(bundle)
        const entry = files.find((file) => file.type === 'chunk' && file.isEntry)
        const page = bundle['index.html']
        const link = /<link rel="stylesheet"[^>]* href="\.\/([^"]+)">/
        if (entry?.type !== 'chunk' || page?.type !== 'asset') return this.error('The page or its script is missing')
        const name = link.exec(String(page.source))?.[1]
        const sheet = name ? bundle[name] : undefined
        if (sheet?.type !== 'asset') return this.error('The page has no style sheet')

        const { first, all } = divideStyles(String(sheet.source), entry.code + String(page.source))
        sheet.source = all
        const reference = this.emitFile({ type: 'asset', name: 'first.css', source: first })
        const firstLink = `<link rel="stylesheet" crossorigin href="./${this.getFileName(reference)}">`
        page.source = String(page.source).replace(link, (allLink) => `${firstLink}\n    ${allLink.replace('"stylesheet"', '"all-styles"')}`)
      },
    },
  }
}

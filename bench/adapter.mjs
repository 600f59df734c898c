import { tsImport } from 'tsx/esm/api'

// The bench that compares clients runs in plain Node, which reads no TypeScript.
export default (await tsImport('./chat/adapter.ts', import.meta.url)).adapter

import { readdirSync } from 'node:fs'
import type { SandboxOptions } from '../sandbox/server/start'
import type { Stage } from './stage/stage'

/** What a file in `scenes/` exports as `scene`; the file's name is the scene's. */
export interface Scene {
  /** Another company than the usual one. */
  company?: SandboxOptions['company']
  /** Also measured with the processor so many times slower. Aims hold at full speed. */
  slowdown?: number
  /** For one run at full speed; usually five minutes. */
  timeoutMs?: number
  /** One run, in a new browser and a fresh sandbox: seeds, steps and figures. */
  play(stage: Stage): Promise<void>
}

export const sceneNames = (): string[] =>
  readdirSync(new URL('scenes', import.meta.url))
    .filter((file) => file.endsWith('.ts'))
    .map((file) => file.slice(0, -'.ts'.length))

export async function loadScene(name: string): Promise<Scene> {
  const module: { scene: Scene } = await import(`./scenes/${name}.ts`)
  return module.scene
}

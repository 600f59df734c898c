import { fork } from 'node:child_process'
import { fileURLToPath } from 'node:url'
import { controlSandbox, type SandboxControl } from '../../sandbox/server/control'
import { runTool } from '../../scripts/packages.mjs'

export interface RunningSandbox {
  address: string
  control: SandboxControl
  stop(): void
}

/** Builds the client for production into the folder, which it answers. */
export async function buildPage(folder: string): Promise<string> {
  await runTool('vite', 'build', '--outDir', folder, '--emptyOutDir', '--logLevel', 'warn')
  return folder
}

/** The sandbox with a scene's company, in a process of its own so that its work does not hold up the scene's steps. */
export async function forkSandbox(scene: string, page: string, port = 0): Promise<RunningSandbox> {
  const child = fork(fileURLToPath(new URL('sandbox-process.ts', import.meta.url)), [scene, page, String(port)], {
    cwd: fileURLToPath(new URL('../..', import.meta.url)),
    execArgv: ['--import', 'tsx'],
  })
  const address = await new Promise<string>((resolve, reject) => {
    child.once('message', (message) => resolve(String(message)))
    child.once('exit', (code) => reject(new Error(`The sandbox ended with code ${code}.`)))
  })
  return { address, control: controlSandbox(address), stop: () => void child.kill() }
}

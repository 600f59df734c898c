import { fileURLToPath } from 'node:url'
import { parseArgs } from 'node:util'
import { createCompany } from './people/company'
import type { Company } from './people/types'
import { type Sandbox, startSandbox } from './server/start'

export interface PersonToSignInAs {
  tag: string
  name: string
  role: string
  team: string
  kind: 'internal' | 'external'
}

export interface RunningSandbox extends Sandbox {
  people: PersonToSignInAs[]
}

export function peopleToSignInAs(company: Company): PersonToSignInAs[] {
  return company.people.filter((person) => !person.departed).map(({ tag, name, role, team, kind }) => ({ tag, name, role, team, kind }))
}

const builtPages = {
  page: fileURLToPath(new URL('../dist', import.meta.url)),
  kit: fileURLToPath(new URL('../dist-kit', import.meta.url)),
}

/** Runs the sandbox with the built pages. Rejects with the code "EADDRINUSE" when the port is taken. */
export async function runSandbox(port: number): Promise<RunningSandbox> {
  const now = Date.now()
  const sandbox = await startSandbox({ port, now, ...builtPages })
  return { ...sandbox, people: peopleToSignInAs(createCompany(now)) }
}

/** As a process of its own (`--port 4000`) it prints nothing, but tells the process that started it where it runs, or why it does not. */
if (process.argv[1] === fileURLToPath(import.meta.url)) {
  process.once('disconnect', () => process.exit())
  const { values } = parseArgs({ options: { port: { type: 'string', default: '4000' } } })
  try {
    const { address, people } = await runSandbox(Number(values.port))
    process.send?.({ address, people })
  } catch (failure) {
    const code = failure instanceof Error && 'code' in failure ? failure.code : undefined
    if (code !== 'EADDRINUSE' || !process.send) throw failure
    process.send({ failure: code })
    process.exitCode = 1
  }
}

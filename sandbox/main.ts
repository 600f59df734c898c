import { fileURLToPath } from 'node:url'
import { parseArgs } from 'node:util'
import { endWithStarter } from './server/own-process'
import { startSandbox } from './server/start'

// The sandbox with the built pages (with `--live` without them), as a process of its own (`--port 4000`); with `--grown` in a
// company with years behind it. It prints nothing, but tells the process that started it where it runs, or that the port is taken.

const builtPages = {
  page: fileURLToPath(new URL('../dist', import.meta.url)),
  kit: fileURLToPath(new URL('../dist-kit', import.meta.url)),
}

endWithStarter()
const { values } = parseArgs({
  options: { port: { type: 'string', default: '4000' }, live: { type: 'boolean' }, grown: { type: 'boolean' } },
})
try {
  const { address } = await startSandbox({ port: Number(values.port), grown: values.grown, ...(values.live ? {} : builtPages) })
  process.send?.({ address })
} catch (failure) {
  const code = failure instanceof Error && 'code' in failure ? failure.code : undefined
  if (code !== 'EADDRINUSE' || !process.send) throw failure
  process.send({ failure: code }, () => process.exit(1))
}

import { startSandbox } from '../sandbox/server/start'
import { benchCompany } from './company'
import { makeData } from './data.mjs'

/** Serves the bench's company and the page built for it, in a process of its own: `server.ts PORT FOLDER`. */
const [port, page] = process.argv.slice(2)
const { address } = await startSandbox({ port: Number(port), page, company: (now) => benchCompany(makeData(), now) })
process.send?.(address)
// Also when the bench fails, the port is free for the next run.
process.once('disconnect', () => process.exit())

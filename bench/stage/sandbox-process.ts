import { endWithStarter } from '../../sandbox/server/own-process'
import { startSandbox } from '../../sandbox/server/start'
import { loadScene } from '../scene'

const [scene = '', page, port] = process.argv.slice(2)
const { company } = await loadScene(scene)
const { address } = await startSandbox({ port: Number(port), page, company })
process.send?.(address)
// Also when the bench fails, the port is free for the next run.
endWithStarter()

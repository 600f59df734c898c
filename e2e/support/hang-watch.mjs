import { writeSync } from 'node:fs'
import { Session } from 'node:inspector'
import { parentPort } from 'node:worker_threads'

/** Longer than any test takes. */
const limitMs = 10 * 60_000

let limit

parentPort.on('message', (title) => {
  clearTimeout(limit)
  limit = setTimeout(() => endProcess(title), limitMs)
})

/** Says first what the process was at. */
function endProcess(title) {
  const end = () => process.kill(process.pid, 'SIGKILL')
  const session = new Session()
  session.connectToMainThread()
  const files = new Map()
  session.on('Debugger.scriptParsed', ({ params }) => files.set(params.scriptId, params.url))
  session.on('Debugger.paused', ({ params }) => {
    const places = params.callFrames.map(
      ({ functionName, location }) => `    at ${functionName} (${files.get(location.scriptId)}:${location.lineNumber + 1})`,
    )
    writeSync(2, [`"${title}" hangs`, ...places, ''].join('\n'))
    end()
  })
  session.post('Debugger.enable')
  session.post('Debugger.pause')
  // A process that only waits may run nothing to pause at.
  setTimeout(end, 10_000)
}

// A program that knows nothing but a connect URL and a PIN. It posts each line of its input, and prints the answer's status.
import { createInterface } from 'node:readline'

const [url, pin] = process.argv.slice(2)

const call = ({ method, url }, body, headers) =>
  fetch(url, { method, headers: { 'content-type': 'application/json', ...headers }, body: JSON.stringify(body) })

const { exchange, write } = await (await fetch(url)).json()
const { token } = await (await call(exchange, { pin, label: '작업용 노트북' })).json()
const authorization = write.headers.authorization.replace('<token>', token)

for await (const today of createInterface({ input: process.stdin })) {
  const { status } = await call(write, { today }, { authorization })
  process.stdout.write(`${status}\n`)
}

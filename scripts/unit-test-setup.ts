import { afterEach } from 'vitest'

if ('document' in globalThis) {
  const { cleanup, configure } = await import('@testing-library/react')
  afterEach(cleanup)
  // Code that is loaded on demand can take its time on a busy machine.
  configure({ asyncUtilTimeout: 10_000 })
  // Without a layout nothing lies over anything.
  document.elementsFromPoint ??= () => []
  // What the page reads from a file is made outside the test's context, by another ArrayBuffer.
  Object.defineProperty(ArrayBuffer, Symbol.hasInstance, {
    configurable: true,
    value: (value: unknown) => Object.prototype.toString.call(value) === '[object ArrayBuffer]',
  })
} else {
  // Storage and an address are all that most stores want of a page, and cost next to nothing.
  const { default: Storage } = await import('happy-dom/lib/storage/Storage.js')
  Object.assign(globalThis, { localStorage: new Storage(), sessionStorage: new Storage(), location: new URL('http://localhost:3000/') })
}

const onePixel = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg=='

export const onePixelPngFile = (name: string): File =>
  new File([Uint8Array.from(atob(onePixel), (character) => character.charCodeAt(0))], name, { type: 'image/png' })

/**
 * A letter out of each part of the font that nearly every Korean screen shows. Asked for before there is any text, the
 * parts are there for the first layout, which otherwise stands in for them with the system's font and is done again.
 */
const commonLetters = 'a간감각걸갑갤값겪'

document.fonts.load('1em "Pretendard Variable"', commonLetters).catch(() => undefined)

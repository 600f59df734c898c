/*
 * Pins down how typed tags become a list and which files are refused as a photo, with sizes on
 * both sides of the limit: 15 × 1024 × 1024 = 15,728,640 bytes still pass.
 */
import { expect, test } from 'vitest'
import { bodyOf, formOf, photoRefusal } from './pick-form'

test.each([
  ['#주차가능, 아이와함께,, #', ['주차가능', '아이와함께']],
  ['1,2,3,4,5,6,7,8,9', [...'12345678']],
])('the tags of "%s"', (tags, kept) => {
  expect(bodyOf({ ...formOf(null), tags, link: ' ' })).toMatchObject({ tags: kept, link: null, image_url: null })
})

test.each([
  ['image/png', 15_728_640, undefined],
  ['image/png', 15_728_641, '사진이 너무 커요 (최대 15MB).'],
  ['application/pdf', 1, '이미지 파일만 첨부할 수 있어요.'],
])('a photo of type %s and %i bytes', (type, size, refusal) => {
  expect(photoRefusal({ type, size })).toBe(refusal)
})

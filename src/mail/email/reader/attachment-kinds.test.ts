/*
 * Checks by tables how a picture reference in a mail body finds its part, and which attachments
 * count as images.
 */
import { expect, test } from 'vitest'
import { findInlineImagePart, isImageAttachment } from './attachment-kinds'

/**
 * Content id and type default to empty, so a row names just what it tests.
 */
const part = (partId: string, filename: string, contentId = '', mime = '') => ({ partId, filename, contentId, mime, disposition: 'inline' })
/**
 * The first part has no `partId`, so it must never be found, though its content id and its name
 * both occur in the table below.
 */
const parts = [part('', 'lost.png', '<logo@firm>'), part('1', '', 'logo@firm'), part('2', 'site photo.png'), part('3', 'image001.png')]

// `%5C` is an encoded backslash and `+` stands for a space, so the second name comes down to "site
// photo.png". "100%" is a broken escape and must give no match instead of throwing.
test.each([
  ['<Logo@Firm>', null, '1'],
  [null, 'C:%5CPhotos%5CSITE+Photo.PNG', '2'],
  ['image001.png', 'other.png', '3'],
  ['image001.png', null, undefined],
  [null, 'lost.png', undefined],
  [null, '100%', undefined],
])('the picture with content id %s and name %s is part %s', (cid, name, partId) => {
  expect(findInlineImagePart(parts, { cid, name })?.partId).toBe(partId)
})

// Either the name or the type is enough: "a.JPG" passes in spite of its general type, "scan" by
// its type alone.
test.each([
  ['a.JPG', 'application/octet-stream', true],
  ['scan', 'IMAGE/TIFF', true],
  ['a.svg', 'image/svg+xml', false],
  ['a.html', 'text/html', false],
])('%s of type %s opens in the image viewer: %s', (filename, mime, isImage) => {
  expect(isImageAttachment(part('1', filename, '', mime))).toBe(isImage)
})

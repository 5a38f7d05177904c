/*
 * Runs a table of picture sizes through choosePreview with a square request and compares the
 * result. A choice is compared by its id, while the full-image marker and null are compared as
 * they are.
 */
import { expect, it } from 'vitest'
import { choosePreview, REQUEST_FULL_IMAGE } from './previews'

const picture = {
  md: { ImageWidth: 4000, ImageHeight: 3000 },
  tb: { a: { w: 200, h: 150 }, b: { w: 400, h: 300 } },
}

// In "a long one" the picture is 1000 by 150: its short side of 150 is no more than the 200 asked
// for, so the whole file serves. With "fit" the lookup goes to pv, which this picture lacks.
it.each([
  ['an exact thumbnail', picture, 200, 'crop', 'a'],
  ['the smallest larger one', picture, 300, 'crop', 'b'],
  [
    'the last exact one',
    { tb: { a: { w: 200, h: 150 }, b: { w: 200, h: 200 } } },
    200,
    'crop',
    'b',
  ],
  ['a list with holes, as the database gives it', { tb: [null, { w: 9, h: 9 }] }, 9, 'crop', '1'],
  ['a thumbnail that is still to be made', { md: picture.md }, 200, 'crop', null],
  ['thumbnails that are all too small', picture, 500, 'crop', null],
  ['no preview at all', picture, 200, 'fit', REQUEST_FULL_IMAGE],
  [
    'a small picture',
    { md: { ImageWidth: 150, ImageHeight: 100 } },
    200,
    'crop',
    REQUEST_FULL_IMAGE,
  ],
  ['a long one', { md: { ImageWidth: 1000, ImageHeight: 150 } }, 200, 'crop', REQUEST_FULL_IMAGE],
])('chooses between previews: %s', (_, sizes, size, type, expected) => {
  const choice = choosePreview(sizes, { targetWidth: size, targetHeight: size, type })
  expect(typeof choice === 'object' && choice ? choice.id : choice).toBe(expected)
})

/*
 * Checks how files are told to be pictures, and how an id is found in the forms a file can take.
 */
import { expect, it } from 'vitest'
import { fileIsImage, getFileId, isImageFile } from './file-kinds'

// The two flags are for isImageFile and fileIsImage, in that order. They differ only for
// "scan.pdf", whose mimeType the second one also considers.
it.each([
  [{ type: 'application/octet-stream', name: 'IMG_1.JPG' }, true, true],
  [{ type: 'video/mp4', name: 'a.jpg' }, false, false],
  [{ type: 'application/pdf', name: 'a.png' }, false, false],
  [{ fileUri: 'file:///a/b.tiff' }, true, true],
  [{ name: 'png' }, true, true],
  [{ mimeType: 'image/png', name: 'scan.pdf' }, false, true],
  [{}, false, false],
  [null, false, false],
])('tells whether %j is a picture', (file, asFile, asRecord) => {
  expect(isImageFile(file)).toBe(asFile)
  expect(fileIsImage(file)).toBe(asRecord)
})

it('finds the id of a file in all its forms', () => {
  expect(['abc', { fileId: 'f1', $id: 'x' }, { $id: 'x' }].map(getFileId)).toEqual([
    'abc',
    'f1',
    'x',
  ])
  // A plain id property doesn't count, and an empty $id is refused like a missing one.
  for (const invalid of [{ id: 'x' }, { $id: '' }, null, 5])
    expect(() => getFileId(invalid)).toThrow('FileDomain.getFileId passed an invalid object!')
})

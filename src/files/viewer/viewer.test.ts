/*
 * Checks how the pictures are lined up around a chosen file, and when a slide loses its failed
 * mark. The order is tested as a table over one pure function; the controller is built directly
 * with stub services, so no dialog is opened.
 */
import { expect, it } from 'vitest'
import { orderImages, type ViewedFile } from './image-order'
import { ImageZoomDialogController } from './photo-zoom-controller'

const stored = ['a', 'b', 'c'].map((id): ViewedFile => ({ id, url: `/${id}` }))

it.each<[string, ViewedFile, ViewedFile[] | undefined, (string | null)[]]>([
  ['alone', { id: 'a', url: '/a' }, undefined, ['/a']],
  ['from its place in the list on', { id: 'b', url: '/b' }, stored, ['/b', '/c', '/a']],
  ['before a list without it', { id: 'x', url: '/x' }, stored, ['/x', '/a', '/b', '/c']],
  [
    'as a file on its way, known by its key',
    { key: 4, fileUri: 'file:///4' },
    [...stored, { key: 4, fileUri: 'file:///4' }, { key: 5 }],
    ['file:///4', null, '/a', '/b', '/c'],
  ],
])('pictures are shown %s', (_how, file, files, urls) => {
  expect(orderImages(file, files)).toEqual(urls)
})

it('tries a picture anew that could not be loaded, once its member comes back to it', () => {
  const $scope = { $on() {}, $evalAsync() {} }
  const open = (...urls: string[]) =>
    new ImageZoomDialogController($scope as never, {} as never, {} as never, {} as never, urls, 0)
  const fail = (viewer: ImageZoomDialogController) => {
    // `shown` hands out the slide object that the controller itself keeps, so this mark is what
    // its next turns find. With two pictures the index goes 0, 1, 0, and the return clears it.
    Object.assign(viewer.shown[0] ?? {}, { marker: 'image-failed' })
    viewer.showNext()
    viewer.showPrevious()
    return viewer.shown[0]?.marker
  }
  expect(fail(open('blob:a', 'blob:b'))).toBeUndefined()
  // The only one stays where it is.
  expect(fail(open('blob:a'))).toBe('image-failed')
})

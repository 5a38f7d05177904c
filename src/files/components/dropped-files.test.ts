/*
 * Tests how pages take, refuse and read dropped files, and how an avatar answers a click. The
 * directives run in a real AngularJS page beside the module that refuses stray drops, so an event
 * passes through both as it bubbles. The toast is one shared mock, cleared after each test
 * together with the page.
 */
import angular from 'angular'
import { afterEach, expect, it, vi } from 'vitest'
import { startLegacy } from '~/core-components/test-legacy'
import { getDataTransferFiles } from '~/files/data-transfer-files'
import type { Services } from '~/platform/services'
import { filePicturesModule } from '.'
import type { FileDropController } from './on-file-drop'
import { refuseStrayDrops } from './refuse-stray-drops'

const showMessage = vi.fn()
/**
 * Empty objects stand in for services that these tests need by name alone.
 */
const services = Object.fromEntries(
  ['FileDomain', 'FileUrlCache', '$ngRedux'].map((name) => [name, {}]),
) as Partial<Services>
const dropsModule = angular.module('test.drops', []).run(refuseStrayDrops).name
const { draw } = startLegacy([filePicturesModule, dropsModule], {
  ...services,
  $toast: { showMessage } as unknown as Services['$toast'],
})

afterEach(() => {
  document.body.replaceChildren()
  showMessage.mockClear()
})

const files = [new File([''], 'a.jpg')]

/**
 * A plain Event has no dataTransfer, so one is attached before dispatch. It must be cancelable, or
 * preventDefault would do nothing and the returned flag would always be false.
 */
function drag(target: Element, type: string, types = ['Files']) {
  const dataTransfer = { files, types, dropEffect: 'copy' }
  const event = new Event(type, { bubbles: true, cancelable: true })
  target.dispatchEvent(Object.assign(event, { dataTransfer }))
  return event.defaultPrevented
}

it('a target takes what is dropped on it, and shows that it would', () => {
  const take = vi.fn()
  const page = draw('<p on-file-drop="take($files)" on-file-drag-over-class="over">', { take })
  const target = page.querySelector('p') as HTMLElement
  expect([drag(target, 'dragenter'), target.className.includes('over')]).toEqual([true, true])
  // No relatedTarget is given, so the pointer counts as having left the element and the class
  // goes.
  drag(target, 'dragleave')
  expect(target.className).not.toContain('over')
  drag(target, 'dragover')
  expect([drag(target, 'drop'), target.className.includes('over')]).toEqual([true, false])
  expect(take).toHaveBeenCalledExactlyOnceWith(files)

  // A handler set through the controller takes the place of the attribute's expression: the second
  // drop reaches other, and take stays at one call.
  const other = vi.fn()
  const controller = angular.element(target).controller('onFileDrop') as FileDropController
  controller.setFileHandler(other)
  drag(target, 'drop')
  expect(other).toHaveBeenCalledExactlyOnceWith(files)
  expect(take).toHaveBeenCalledOnce()
})

it('a file dropped beside every target does not replace the app', () => {
  const page = draw('<p></p><input type="file"><b on-file-drop></b>')
  const [text, input, target] = page.children as unknown as [Element, Element, Element]
  // A cancelled event means that the browser will not open the file. Dragged text and a file input
  // keep the browser's own handling, hence false in the next two checks.
  expect([drag(text, 'dragover'), drag(text, 'drop')]).toEqual([true, true])
  expect(drag(text, 'drop', ['text/plain'])).toBe(false)
  expect(drag(input, 'drop')).toBe(false)
  expect(drag(target, 'drop')).toBe(true)
})

it('a picture of the page is no file to drop', () => {
  const page = draw('<img alt=""><p draggable="true"></p>')
  const [picture, text] = page.children as unknown as [Element, Element]
  // The image's drag is cancelled at its start, while an element made draggable on purpose may
  // still be dragged.
  expect([drag(picture, 'dragstart'), drag(text, 'dragstart')]).toEqual([true, false])
})

it('what a computer keeps in a folder for itself is not among its files', async () => {
  const entryOf = (name: string, entries?: object[]) => ({
    name,
    isFile: !entries,
    isDirectory: Boolean(entries),
    file: (resolve: (file: File) => void) => resolve(new File(['x'], name)),
    createReader: () => ({
      // Taking the entries out with splice gives all of them on the first call and an empty list
      // on the next, which is how a directory reader tells that it has reached the end.
      readEntries: (resolve: (part?: object[]) => void) => resolve(entries?.splice(0)),
    }),
  })
  const folder = entryOf(
    'Site',
    ['.DS_Store', 'a.jpg', 'Thumbs.db'].map((name) => entryOf(name)),
  )
  // The folder comes through items while files is empty, so the one name found must have been read
  // from the entries.
  const items = [{ webkitGetAsEntry: () => folder }]
  const found = await getDataTransferFiles({ dataTransfer: { files: [], items } as never })
  expect(found.map(({ name }) => name)).toEqual(['a.jpg'])
})

it('a click on a picture that is being edited says that it cannot be replaced', () => {
  const page = draw('<i avatar-upload="{{ isEditing }}" on-file-drop></i>', { isEditing: true })
  const click = () => page.querySelector('i')?.click()
  click()
  expect(showMessage).toHaveBeenCalledExactlyOnceWith(
    'Uploading avatars is temporarily disabled',
    null,
    'warning',
  )
  draw('', { isEditing: false })
  // The click goes to the element of the first draw again; a count still at one shows that it no
  // longer answers.
  click()
  expect(showMessage).toHaveBeenCalledOnce()
})

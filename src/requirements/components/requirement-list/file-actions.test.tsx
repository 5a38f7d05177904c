import { expect, it } from 'vitest'
import { openPage } from '~/core-components/test-components'
import { getFileActions, getSwipeoutRight } from './file-actions'

const { draw } = openPage()

it('tells an iPhone’s four ways to hand in files apart where a row is swiped', async () => {
  const actions = getFileActions({} as never, {
    showUploadButton: true,
    showIOSUpButton: true,
    showCameraButton: true,
    showVideoButton: true,
  })
  await draw(getSwipeoutRight(actions, () => {}).map(({ icon, text }) => <p key={icon}>{text}</p>))
  expect([...document.querySelectorAll('p')].map((name) => name.textContent)).toEqual([
    'Upload files',
    'Upload iOS photos',
    'Open camera',
    'Open video camera',
  ])
})

/*
 * Checks which of picture, initials or placeholder an avatar shows while files are looked up,
 * change or fail. The file service is a mock whose promises stay open until a test settles them,
 * so answers can come in any order. The image components are set on the shared pictures object by
 * the tests that need them. The last test pins the colours by index.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { find, openPage, settle } from '~/core-components/test-components'
import { Avatar, AvatarColors, AvatarImage, getGradientColor, pictures, RecordAvatar } from '.'

const { draw } = openPage()
/**
 * Holds the open lookups by id. A file is answered with its own id, so the drawn text tells whose
 * picture it is.
 */
const answers = new Map<string, { resolve(file: unknown): void; reject(): void }>()
const $get = vi.fn(
  (id: string) => new Promise((resolve, reject) => void answers.set(id, { resolve, reject })),
)
Avatar.dependencies = { FileDomain: { $get } as never }
const answer = (id: string) => settle(() => answers.get(id)?.resolve(id))

const person = (picture?: string) => ({
  name: 'Ann',
  avatar: picture ? { id: picture, collection: 'file-metadata' } : undefined,
  getAvatarInitials: () => 'A',
  getAvatarColor: () => AvatarColors.getColor(10),
  getAvatarFontColor: () => AvatarColors.getFontColor(10),
})
const shown = () => find('.Avatar').textContent

afterEach(() => {
  $get.mockClear()
  // The pictures object is shared by the whole module, so a component left on it would change the
  // next test.
  for (const name of ['Image', 'DomainImage'] as const) delete pictures[name]
})

it('shows the picture that a record has now, else its initials', async () => {
  pictures.DomainImage = ({ file }) => `picture ${file}`
  await draw(<Avatar model={person()} />)
  expect([shown(), find('.Avatar__icon').title]).toEqual(['A', 'Ann'])
  await draw(<Avatar model={person('old')} />)
  await draw(<Avatar model={person('new')} />)
  await answer('new')
  // This answer comes last, but the lookup for it was dropped when the model changed, so it can't
  // replace the new picture.
  await answer('old')
  expect(shown()).toBe('picture new')
  // Nobody is shown with the face of another.
  await draw(<Avatar model={person('lost')} />)
  // The file found last is kept with its id, which doesn't match this one, so the initials show
  // until the answer comes.
  expect(shown()).toBe('A')
  // A failed lookup is swallowed and leaves the initials in place.
  await settle(() => answers.get('lost')?.reject())
  expect(shown()).toBe('A')
  await draw(<Avatar model={person()} />)
  expect(shown()).toBe('A')
})

it('looks no picture up when it was told not to at first', async () => {
  await draw(<Avatar model={person('p')} init={false} />)
  // The same avatar is drawn again, and it keeps the init it was first given.
  await draw(<Avatar model={person('q')} init />)
  expect($get).not.toHaveBeenCalled()
  await draw(<Avatar />)
  expect(shown()).toBe('-')
})

it('loads a plain address itself, and leaves those of the server to the files', async () => {
  const show = (url: string) => draw(<AvatarImage avatarInitials="B" url={url} targetWidth={40} />)
  await show('/files/b')
  // With no pictures.Image set, this address is not loaded and the initials stand in.
  expect(shown()).toBe('B')
  await show('//images.example.com/b.png')
  expect(find('img').getAttribute('src')).toBe('//images.example.com/b.png')
  pictures.Image = ({ url, crop, targetWidth }) => `${url} ${crop} ${targetWidth}`
  await show('/files/b')
  expect(shown()).toBe('/files/b true 40')
})

it('shows the picture of a plain record by its address, or by the link to it', async () => {
  pictures.Image = ({ url }) => url
  pictures.DomainImage = ({ file }) => `picture ${file}`
  const link = { id: 'face', collection: 'file-metadata' }
  await draw(
    <RecordAvatar size={40} model={{ name: 'Ann', avatar: { ...link, url: '/files/a' } }} />,
  )
  expect(shown()).toBe('/files/a')
  await draw(<RecordAvatar size={40} model={{ name: 'Ann', avatar: link }} />)
  // Without an address the link has to be looked up first, and the initials show meanwhile.
  expect(shown()).toBe('A')
  await answer('face')
  expect(shown()).toBe('picture face')
})

it('has a colour for every index, and one for none', () => {
  // The functions are handed to map without their object, so they must work without this.
  expect([10, undefined].map(AvatarColors.getColor)).toEqual(['#f5e559', '#eee'])
  expect([10, 0, null].map(AvatarColors.getFontColor)).toEqual(['#565339', '#fff', '#222'])
  // Both gradients have the same two colours, in opposite order.
  expect([undefined, 8].map(getGradientColor)).toEqual([
    ['#CD4091', '#69467E'],
    ['#69467E', '#CD4091'],
  ])
})

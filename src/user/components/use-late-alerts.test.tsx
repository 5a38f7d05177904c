/*
 * Checks when newly arrived ids are held back, using a button whose text shows the placed ids and
 * the late count. Each step redraws the same component, so its outcome depends on the steps
 * before.
 */
import { expect, it } from 'vitest'
import { click, find, openPage, settle } from '~/core-components/test-components'
import { ComingAndGoing, PresenceContext } from '~/platform/pages/page-presence'
import { useLateAlerts } from './use-late-alerts'

const { draw } = openPage()

const Home = ({ isShown, ids }: { isShown: boolean; ids: string[] }) => {
  const { placed, lateCount, placeAlerts } = useLateAlerts(isShown, ids)
  return (
    <button type="button" onClick={placeAlerts}>
      {`${placed ?? 'all'}, ${lateCount} late`}
    </button>
  )
}

it('alerts that come while the home is looked at wait until they are asked for or it is opened anew', async () => {
  const page = new ComingAndGoing()
  const show = async (isShown: boolean, ...ids: string[]) => {
    await draw(
      <PresenceContext value={page}>
        <Home isShown={isShown} ids={ids} />
      </PresenceContext>,
    )
    return find('button').textContent
  }
  expect(await show(false, 'a')).toBe('all, 0 late')
  expect(await show(true, 'a')).toBe('a, 0 late')
  expect(await show(true, 'a', 'b')).toBe('a, 1 late')
  await click('button')
  // The click placed b, so of a, b and c only c is late.
  expect(await show(true, 'a', 'b', 'c')).toBe('a,b, 1 late')
  await settle(() => page.show(false))
  // Leaving the screen clears what was placed, although isShown stays true.
  expect(await show(true, 'a', 'b', 'c')).toBe('all, 0 late')
  await settle(() => page.show(true))
  expect(await show(true, 'a', 'b', 'c')).toBe('a,b,c, 0 late')
})

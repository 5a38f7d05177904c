/*
 * Checks removal in three rounds: declined, confirmed and carried out, confirmed but refused. The
 * list stays out of play, as the scope stub subscribes to nothing.
 */
import { EMPTY } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { TeamTypesManageController } from './team-types-manage-controller'

it('deletes a type when the member confirms it, and tells when the server refuses', async () => {
  const [confirm, showI18nMessage, $delete] = [vi.fn(), vi.fn(), vi.fn()]
  const page = new TeamTypesManageController(
    { $subscribeOnScope: vi.fn() } as never,
    { state$: EMPTY } as never,
    {} as never,
    {} as never,
    { confirm } as never,
    { text: String, instant: String } as never,
    { showI18nMessage } as never,
  )
  const crew = { name: 'Crew', $delete } as never
  confirm.mockResolvedValueOnce(false).mockResolvedValue(true)
  $delete.mockResolvedValueOnce({}).mockRejectedValueOnce({ statusCode: 401 })
  // The calls of $delete expected after each round: the declined one adds none, and the confirmed
  // ones bring the total to 1 and then 2.
  for (const deletions of [0, 1, 2]) {
    await page.remove(crew)
    expect($delete).toHaveBeenCalledTimes(deletions)
  }
  expect(showI18nMessage).toHaveBeenCalledExactlyOnceWith({
    messageId: 'delete.permission.denied.message',
    messageParams: { label: 'Crew' },
    type: 'error',
  })
})

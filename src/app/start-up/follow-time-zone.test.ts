/*
 * Replaces `location.reload` and the zone that `Intl` reports, then plays a member's returns to
 * the page through `visibilitychange` events.
 */
import { expect, it, vi } from 'vitest'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { followTimeZone } from './follow-time-zone'

it('loads the page anew for a member who comes back in another zone, unless they are at work', () => {
  const reload = vi.fn()
  vi.stubGlobal('location', { reload })
  const zone = vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions')
  const comeBackIn = (timeZone: string) => {
    zone.mockReturnValue({ timeZone } as Intl.ResolvedDateTimeFormatOptions)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  // The zone has to be set before `followTimeZone` is called, which reads it once to compare with
  // later.
  comeBackIn('Europe/London')
  followTimeZone()
  comeBackIn('Europe/London')
  // While this work place reports work, a return in another zone loads nothing; after `endWork`
  // the same return does.
  const endWork = addWorkPlace(() => true)
  comeBackIn('Asia/Tokyo')
  expect(reload).not.toHaveBeenCalled()
  endWork()
  comeBackIn('Asia/Tokyo')
  expect(reload).toHaveBeenCalledOnce()
})

import { beforeAll, describe, expect, it, vi } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'

let app: SampleApp

beforeAll(async () => {
  app = await startSampleApp()
  return app.stop
})

const getProfile = (organization: string) =>
  app.get('PersonDomain').getOrganizationProfile(app.userId, organization)

describe("a user's profile in an organization", () => {
  it('is found among the aliases, and shows the name of the user', async () => {
    const profile = await getProfile(app.idOf('organizations', 'Calder Valley Field Services'))
    await profile?.$loaded()
    expect(String(profile)).toBe('Ines Okafor')
    expect(profile?.isUser()).toBe(true)
    expect(profile?.role).toBe('Operations manager')
    expect(profile?.getDelegatePerson()?.$id).toBe(app.userId)
  })

  it('is null where the user has none', async () => {
    expect(await getProfile('elsewhere')).toBeNull()
    expect(await app.get('PersonDomain').getOrganizationProfile('nobody', 'elsewhere')).toBeNull()
  })

  it('is the person itself where that belongs to the organization', async () => {
    const contact = app.idOf('personnel', 'Marguerite Lowe')
    const organization = app.idOf('organizations', 'Calder Valley Field Services')
    const found = await app.get('PersonDomain').getOrganizationProfile(contact, organization)
    expect([found?.$id, found?.isUser()]).toEqual([contact, false])
  })
})

it('a contact without a display name is called by the others', async () => {
  const contact = app.get('PersonDomain').$factory.create()
  const send = vi.spyOn(contact, '$create').mockResolvedValue(null)
  contact.$setLink('organization', { id: 'o1', collection: 'organizations' })
  Object.assign(contact, { name: '   ', firstName: 'Zelda', lastName: 'Quill' })
  await contact.create()
  expect(send).toHaveBeenCalledWith(expect.objectContaining({ name: 'Zelda Quill' }))
})

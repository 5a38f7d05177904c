/*
 * Shows people and teams as a grouped list, as a list to choose from, and as single items in a
 * line. The records are made when the module loads and shared by the samples. They range from a
 * team to a person without a user account, so that the different shapes of a record appear
 * together.
 */
import { PeopleItem } from '~/personnel/components/people-item'
import { PeopleList } from '~/personnel/components/people-list'
import { groupByType } from '~/personnel/people-order'
import type { PeopleRecord } from '~/personnel/people-record'
import type { Section } from '../section'

/**
 * One hour in milliseconds, the unit of Date.now().
 */
const HOUR = 3_600_000
/**
 * The last two arguments are ages, not times: HOUR and 0 mean last online an hour ago and last
 * seen just now. They are subtracted once, at load, so the ages grow while the page stays open.
 */
const user = (name: string, avc: number, active: number, seen: number): PeopleRecord => ({
  id: name,
  collection: 'personnel',
  name,
  role: 'Site supervisor',
  avc,
  user: { id: name, collection: 'users' },
  lastOnline: Date.now() - active,
  lastSeen: Date.now() - seen,
})

const online = user('Ines Okafor', 11, 0, 0)
const people: PeopleRecord[] = [
  {
    id: 'crew',
    collection: 'teams',
    name: 'Bearings and anchors, northern <b>approach</b>',
    avc: 3,
    type: { name: 'Crew', namePlural: 'Crews' },
  },
  online,
  user('Aleksandra Wiśniewska-Kowalczyk', 2, HOUR, 0),
  user('Bao Nguyen', 5, HOUR, HOUR),
  { id: 'contact', collection: 'personnel', name: 'Hansen Scaffolding, office', avc: 7 },
]

export const section: Section = {
  name: 'People',
  group: 'Components',
  // slice(1, 3) takes the records at 1 and 2, both people, and leaves out the team at 0. The last
  // PeopleItem gets no model and shows the case of nobody.
  render: () => (
    <>
      <PeopleList list={groupByType(people)} mode="success" useTypeHeaders useColumns />
      <h3 className="Showcase__caption">To choose from, nobody being the present choice</h3>
      <PeopleList
        list={people.slice(1, 3)}
        mode="success"
        useSelection
        nullable
        nullLabel="personnel.select.null.label"
        selected={null}
        onClickItem={() => {}}
        onClickNullItem={() => {}}
      />
      <h3 className="Showcase__caption">In a line, with the name at either side, and nobody</h3>
      <div className="Showcase__row">
        <PeopleItem model={online} isSimple />
        <PeopleItem model={online} isSimple rtl isSelected />
        <PeopleItem isSimple avatarImageWidth={20} nullLabel="personnel.select.null.label" />
      </div>
    </>
  ),
}

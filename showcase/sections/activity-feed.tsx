/*
 * Shows the feed's rows with made-up entries, one for each kind of icon and tag that the list
 * covers. The same entries are drawn twice: first as rows that can be selected, then as a record's
 * own feed, where no handler is passed. Nothing is loaded, as each entry is complete when the
 * module is read.
 */
import { FeedItem } from '~/activity-feed/components/feed-item'
import type { ShownEntry } from '~/activity-feed/feed-entry'
import { getStatusIcon } from '~/tasks/status-icons'
import type { Section } from '../section'

/**
 * The message doubles as the id, and the id as the React key, so no two entries may have the same
 * message. Months count from 0: the date is 5 March 2026, 09:47 UTC.
 */
const entry = (icon: string, tagName: string, message: string): ShownEntry => ({
  id: message,
  type: icon,
  msg: '',
  date: Date.UTC(2026, 2, 5, 9, 47),
  icon,
  tagName,
  message,
})

const ENTRIES = [
  entry('file_upload', 'req', 'Photos of every anchor: file bolt-07.jpg uploaded by Ann Lee'),
  entry(getStatusIcon('overdue', true), 'task', 'Drill and set the anchor bolts is now overdue'),
  entry('task_assignment', 'person', 'You have been assigned to task Grout the plates by Ann Lee'),
  entry(
    getStatusIcon('has_rejection', true),
    'task',
    'Cut out the old joint status changed to Has Rejection from Submitted by Ines Okafor.\n"comment: The east kerb still shows rust under the plate."',
  ),
  entry('create_child', 'project', 'Maya Lindqvist added task Hang the cable trays to Wing B'),
  entry('schedule_add', 'task', 'Grout the bearing plates scheduled for Mar 10, 2026 by Ann Lee'),
  entry('update_instance', 'project', 'Ines Okafor changed the description to 640 m of iron pipe'),
  entry('delete_child', 'project', 'Ines Okafor deleted task Site office'),
]

const Feed = ({ isOwn = false }) => (
  <div className="FeedList list list-framed">
    {ENTRIES.map((item) => (
      <FeedItem key={item.id} entry={item} onSelect={isOwn ? undefined : () => {}} />
    ))}
  </div>
)

export const section: Section = {
  name: 'Activity feed',
  group: 'Components',
  render: () => (
    <>
      <Feed />
      <h3 className="Showcase__caption">A record's own</h3>
      <Feed isOwn />
    </>
  ),
}

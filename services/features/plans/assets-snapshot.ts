/*
 * Builds a CSV file with one row for each asset of a project: where it is, its status, how many
 * tasks are submitted or approved, and the day of the last change. The caller must be able to read
 * the project and also hold the export permission. Links are followed from the project to its
 * asset-projects, and from there to the asset and the tasks.
 */
import { type GeoPoint, getLatLong } from '../../../src/core-utilities/location/coordinates'
import {
  type Branch,
  type Command,
  type Context,
  demand,
  demandPermission,
  type Input,
  isTime,
  type Link,
  linkIn,
  linksIn,
  linkTo,
  readData,
  readId,
  readLinked,
} from '../../model'
import { toCsv } from '../../model/lists/report'
import { readPattern } from '../shared/report-dates'

const MINUTE = 60_000

/** A day where the caller is, in a pattern such as "M/d/yy" or "dd.MM.yyyy". */
function showDay(date: number, { timezoneOffset, dateFormat }: Input) {
  // The shifted time is read as UTC below, which gives the caller's day: 23:30 UTC with an offset
  // of 120 becomes 01:30 of the next day.
  const local = Number(date) + Number(timezoneOffset || 0) * MINUTE
  // toISOString throws on an invalid date, so such a value leaves the cell empty.
  if (!isTime(local)) return ''
  const [year = '', month = '', day = ''] = new Date(local).toISOString().split(/[-T]/)
  const parts: Record<string, string> = {
    yy: year.slice(2),
    M: `${+month}`,
    MM: month,
    d: `${+day}`,
    dd: day,
  }
  // For 5 March 2024, "M/d/yy" gives "3/5/24" and "dd.MM.yyyy" gives "05.03.2024"; yyyy is not
  // among the parts and falls back to the full year.
  return readPattern(dateFormat, 'yyyy-MM-dd').replace(/y+|M+|d+/g, (part) => parts[part] ?? year)
}

function placeOf({ geo }: Branch) {
  const place: GeoPoint | null = typeof geo === 'string' ? JSON.parse(geo) : null
  const { lat, lon } = getLatLong(place) ?? {}
  return { Address: place?.properties?.address, Latitude: lat, Longitude: lon }
}

function toRow(context: Context, link: Link, input: Input) {
  const assetProject = readLinked(context, link)
  const asset = readLinked(context, linkIn(assetProject, 'asset'))
  // An empty array disappears in the caller's flatMap, so a broken link costs one row and not the
  // whole file.
  if (!assetProject || !asset) return []
  const tasks = linksIn(context.store, link, 'asset-tasks')
    .map((task) => readLinked(context, task))
    .filter((task) => task !== null)
  const count = (...statuses: string[]) =>
    tasks.filter(({ status }) => statuses.includes(String(status))).length
  // A change to a task counts as a change to the asset. Records without a time count as 0 and so
  // never win over a dated one.
  const changes = [assetProject, ...tasks].map(({ lastUpdated }) => Number(lastUpdated) || 0)
  return {
    Name: asset.name,
    'ID Code': asset.identifier,
    ...placeOf(asset),
    Status: assetProject.status,
    Tasks: tasks.length - count('cancelled'),
    'Tasks Submitted': count('submitted'),
    'Tasks Approved': count('approved'),
    'Last Updated': showDay(Math.max(...changes), input),
  }
}

/** How far every asset of a project is, as a file. */
export const exportAssets: Command = (context, { data }) => {
  const input = readData(data)
  const project = linkTo('projects', readId(input.projectId))
  demand(context, project, 'read')
  demandPermission(context, 'project_assets_export', project)
  const list = linksIn(context.store, project, 'asset-projects').flatMap((link) =>
    toRow(context, link, input),
  )
  // toRow gives all rows the same keys, so the first can supply the headers.
  const [first] = list
  if (!first) return { statusCode: 204, messageId: 'project.export.no.assets.message' }
  return { file: toCsv({ headers: Object.keys(first), list }) }
}

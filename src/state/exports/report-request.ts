/*
 * Turns the request for a report into a GET call and judges the answer. The URL carries the list's
 * filter, the browser's time zone, the form of dates and the export's own parameters. The format
 * decides whether the answer is read as a blob or as JSON, and `getResponseStatus` then tells a
 * report from an empty answer.
 */
import { idPath } from '~/core-utilities/id-path'
import type { HttpResponse } from '~/platform/http-client'
import { HttpMethod, RequestStatus } from '~/state/enums'
import {
  type FilterSettings,
  getPageFilterParams,
  serializeFilterOptions,
  serializeSortOptions,
} from '~/state/lists/filter-data'
import { buildRestFactory, type RestOptions } from '~/state/syncing/rest-factory'
import { ReportFormat, type ReportRequest } from './export-state'

export interface ReportOptions<Request, FilterOptions = object>
  extends RestOptions,
    FilterSettings<FilterOptions> {
  /** Under the API's address; of the record that the report is about. */
  reportPath: string | ((parentId: string) => string)
  /** Further query text, without an outer "&". */
  getParams?: (request: Request) => string
}

const DATE_FORMAT = `dateFormat=${encodeURIComponent("yyyy-MM-dd'T'HH:mm:ssZ")}`

/** The zone's name as it is, but "+" would arrive as a blank. */
const getTimeZone = () =>
  Intl.DateTimeFormat().resolvedOptions().timeZone.replaceAll('+', encodeURIComponent('+'))

export const getReportUrl =
  <Request extends ReportRequest<FilterOptions>, FilterOptions>(
    options: ReportOptions<Request, FilterOptions>,
  ) =>
  (request: Request) => {
    const { baseApiUrl, reportPath, getParams } = options
    const { filterData = {}, parentId = '' } = request
    const filter = getPageFilterParams(
      { ...options, serializeFilterOptions, serializeSortOptions },
      { filterData },
    )
    const extra = getParams?.(request) ?? ''
    // An export that brings `dateFormat` or `dateTimeFormat` itself replaces the usual one.
    const hasFormat = /date(Time)?Format/.test(extra)
    // `slice(1)` takes off the separator that the filter text begins with. Parts that are empty or
    // false are filtered out below, so with no filter the query starts at `tz=` and has no stray
    // "&".
    const params = [filter.slice(1), `tz=${getTimeZone()}`, !hasFormat && DATE_FORMAT, extra]
    const path = typeof reportPath === 'function' ? reportPath(idPath(parentId)) : reportPath
    return `${baseApiUrl}/${path}?${params.filter(Boolean).join('&')}`
  }

export const buildReportFactory = <Request extends ReportRequest<FilterOptions>, FilterOptions>(
  options: ReportOptions<Request, FilterOptions>,
) =>
  buildRestFactory<Request>(options, HttpMethod.GET, getReportUrl(options), {
    responseType: ({ format }) => (format === ReportFormat.CSV ? 'blob' : 'json'),
    modifyHeaders: (headers, { format }) =>
      format === ReportFormat.CSV ? { ...headers, Accept: 'text/csv' } : headers,
  })

export function getResponseStatus(
  { format }: ReportRequest<unknown>,
  { status, response }: Pick<HttpResponse, 'status' | 'response'>,
) {
  // `Object` turns null into an empty object, so the null body of a 204 can be taken apart.
  const { list } = Object(response) as { list?: unknown }
  // Rows are counted for a workbook only; a CSV arrives as a blob, whose content is not looked at.
  // A status other than 200 counts as no results, even with a body.
  const isEmpty = format === ReportFormat.XLSX && Array.isArray(list) && list.length === 0
  return status === 200 && response && !isEmpty ? RequestStatus.SUCCESS : RequestStatus.NO_RESULTS
}
